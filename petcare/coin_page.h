#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/text.h"

/// The page on which a finished room pays a smiley into the piggy bank.
class CoinPage : public Manager {
public:
    MANAGER(CoinPage, Manager, piggy, piggyBank, glow, piggyCollider, coinText, coinPanel, closer, coinSound)
    OPERATIONS(CoinPage, lookInside, tapPiggy)
    Ref<Animator> piggy;
    Ref<Object> piggyBank, glow, piggyCollider;
    Ref<Text> coinText;
    Ref<Object> coinPanel;  ///< the coin, while it drops
    Ref<Object> closer;     ///< for who only looks
    AudioClip coinSound;

    /// Counts a smiley. It is the child's at once, even if the child leaves before it has dropped.
    static void collectCoin();
    /// Shows how it drops.
    void dropCoin();
    /// Shows how many smileys there are, until the child closes it.
    void lookInside();
    void tapPiggy();
    void enabled() override;
    void disabled() override;

private:
    Routine pay();
    Routine lookAround();
    void showCount();
};
