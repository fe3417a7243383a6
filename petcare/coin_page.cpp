#include "petcare/coin_page.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"

constexpr Vec2 defaultPos{-0.1f, -1.8f}, below{-0.1f, -11.22f};

void CoinPageController::enabled() {
    piggyAnimator->play("New State");
    piggyBankObject->setLocalPosition(defaultPos);
    showCount();
    turnBy(glow, 360, 5).ease(Ease::linear).loops(0);
}

void CoinPageController::disabled() {
    closer->hide();
    piggyCollider->show();
    motion::stopAll(glow);
    hush(coinSound);
}

void CoinPageController::showCount() { coinText->text = std::to_string(GameManager::instance->gameData.TotalSmiley); }

void CoinPageController::collectCoin() {
    GameManager::instance->gameData.TotalSmiley++;
    GameManager::instance->saveGameData();
}

void CoinPageController::dropCoin() {
    coinText->text = std::to_string(GameManager::instance->gameData.TotalSmiley - 1);
    run(pay());
}

Routine CoinPageController::pay() {
    piggyBankObject->setLocalPosition(below);
    piggyCollider->hide();
    co_await moveLocal(piggyBankObject, defaultPos, 1);
    coinPanel->show();
    piggyAnimator->play("coin_in_piggy");
    play(coinSound, {.delay = 1});
    co_await realSeconds(3);
    showCount();
    co_await seconds(1);
    coinPanel->hide();
    co_await moveLocal(piggyBankObject, below, 0.7f).ease(Ease::quadIn);
    hide();
}

void CoinPageController::lookInside() {
    show();
    closer->show();
    animatePiggyClick();
    play(coinSound);
}

void CoinPageController::animatePiggyClick() { run(lookAround()); }

Routine CoinPageController::lookAround() {
    piggyAnimator->play("piggybank_lookup");
    piggyCollider->hide();
    co_await realSeconds(6);
    piggyCollider->show();
}
