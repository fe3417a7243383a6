#include "petcare/coin_page.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"

constexpr Vec2 defaultPos{-0.1f, -1.8f}, below{-0.1f, -11.22f};

void CoinPageController::enabled() {
    piggyAnimator->play("New State");
    PiggyBankObj->setLocalPosition(defaultPos);
    showCount();
    turnBy(glow, 360, 5).ease(Ease::linear).loops(0);
}

void CoinPageController::disabled() {
    closer->hide();
    piggyCollider->show();
    motion::stopAll(glow);
    hush(coinsound);
}

void CoinPageController::showCount() { txtCoint->text = std::to_string(GameManager::instance->gameData.TotalSmiley); }

void CoinPageController::CollectCoin() {
    GameManager::instance->gameData.TotalSmiley++;
    GameManager::instance->SaveGameData();
}

void CoinPageController::dropCoin() {
    txtCoint->text = std::to_string(GameManager::instance->gameData.TotalSmiley - 1);
    run(pay());
}

Routine CoinPageController::pay() {
    PiggyBankObj->setLocalPosition(below);
    piggyCollider->hide();
    co_await moveLocal(PiggyBankObj, defaultPos, 1);
    coinPanel->show();
    piggyAnimator->play("coin_in_piggy");
    play(coinsound, {.delay = 1});
    co_await realSeconds(3);
    showCount();
    co_await seconds(1);
    coinPanel->hide();
    co_await moveLocal(PiggyBankObj, below, 0.7f).ease(Ease::quadIn);
    hide();
}

void CoinPageController::lookInside() {
    show();
    closer->show();
    AnimatePiggyClick();
    play(coinsound);
}

void CoinPageController::AnimatePiggyClick() { run(lookAround()); }

Routine CoinPageController::lookAround() {
    piggyAnimator->play("piggybank_lookup");
    piggyCollider->hide();
    co_await realSeconds(6);
    piggyCollider->show();
}
