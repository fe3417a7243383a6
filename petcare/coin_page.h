#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/text.h"

/// The page on which a finished room pays a smiley into the piggy bank.
class CoinPageController : public Manager {
public:
    MANAGER(CoinPageController, Manager, piggyAnimator, PiggyBankObj, glow, piggyCollider, txtCoint, coinPanel, closer, coinsound)
    OPERATIONS(CoinPageController, AnimatePiggyClick)
    Ref<Animator> piggyAnimator;
    Ref<Object> PiggyBankObj, glow, piggyCollider;
    Ref<Text> txtCoint;
    Ref<Object> coinPanel;  ///< the coin, while it drops
    Ref<Object> closer;     ///< for who only looks
    AudioClip coinsound;

    /// Counts a smiley. It is the child's at once, even if the child leaves before it has dropped.
    static void CollectCoin();
    /// Shows how it drops.
    void dropCoin();
    /// Shows how many smileys there are, until the child closes it.
    void lookInside();
    void AnimatePiggyClick();
    void enabled() override;
    void disabled() override;

private:
    Routine pay();
    Routine lookAround();
    void showCount();
};
