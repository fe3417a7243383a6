/*
 * Shows the child's smileys beside a piggy bank, either to look at or while a coin drops. Counting
 * is kept apart from showing: collectCoin() raises and saves the total, and dropCoin() takes for
 * granted that this has happened. enabled() sets the page up afresh, and disabled() clears what a
 * routine left half done.
 */
#include "petcare/coin_page.h"

#include "core/back/back_key.h"
#include "core/game_manager/game_manager.h"
#include "core/player/arrivals.h"
#include "core/sound_manager/sound_manager.h"

constexpr Vec2 startPlace{-0.1f, -1.8f}, below{-0.1f, -11.22f};

void CoinPage::enabled() {
    piggy->play("shut");
    piggyBank->setLocalPosition(startPlace);
    showCount();
    arrivals::onRecord.listen(this, &CoinPage::showCount);
    turnBy(glow, 360, 5).ease(Ease::linear).loops(0);
}

void CoinPage::disabled() {
    arrivals::onRecord.forget(this);
    closer->hide();
    coinPanel->hide();
    // pay() leaves it hidden and lookAround() may be cut off before it shows it, so it comes back
    // here.
    piggyCollider->show();
    motion::stopAll(glow);
    hush(coinSound);
}

void CoinPage::showCount() { coinText->text = std::to_string(GameManager::instance->gameData.TotalSmiley); }

void CoinPage::collectCoin() {
    GameManager::instance->gameData.TotalSmiley++;
    GameManager::instance->saveGameData();
}

void CoinPage::dropCoin() {
    // With a total of 8 the text says 7 until pay() calls showCount().
    coinText->text = std::to_string(GameManager::instance->gameData.TotalSmiley - 1);
    run(pay());
}

Routine CoinPage::pay() {
    piggyBank->setLocalPosition(below);
    piggyCollider->hide();
    co_await moveLocal(piggyBank, startPlace, 1);
    coinPanel->show();
    piggy->play("take_coin");
    play(coinSound, {.delay = 1});
    co_await realSeconds(3);
    showCount();
    co_await seconds(1);
    co_await moveLocal(piggyBank, below, 1).ease(Ease::quadIn);
    hide();
}

void CoinPage::lookInside() {
    get<PopUp>()->open();
    closer->show();
}

void CoinPage::tapPiggy() {
    play(coinSound);
    run(lookAround());
}

Routine CoinPage::lookAround() {
    piggy->play("look_up");
    piggyCollider->hide();
    co_await realSeconds(6);
    piggyCollider->show();
}
