#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/text.h"

/// The page on which a finished room pays a smiley into the piggy bank.
class CoinPageController : public Manager {
public:
    MANAGER(CoinPageController, Manager, piggyAnimator, PiggyBankObj, glow, piggyCollider, txtCoint, coinPanel, coinsound)
    OPERATIONS(CoinPageController, AnimatePiggyClick)
    Ref<Animator> piggyAnimator;
    Ref<Object> PiggyBankObj, glow, piggyCollider;
    Ref<Text> txtCoint;
    Ref<Object> coinPanel;  ///< the coin, while it drops
    AudioClip coinsound;

    void CollectCoin();
    /// Shows it, for a smiley that is counted already.
    void dropCoin();
    void AnimatePiggyClick();
    void enabled() override;
    void disabled() override;

private:
    Routine pay();
    Routine lookAround();
    void showCount();
};
