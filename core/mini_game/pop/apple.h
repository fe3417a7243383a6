#pragma once
#include "core/mini_game/pop/pop_game.h"

/// In the country: a mouse calls an apple car that is shy at first.
class AppleMiniGameController : public PopGame {
public:
    COMPONENT(AppleMiniGameController, PopGame, appleCar, bubble, allBubbleSprite)
    static inline Ref<AppleMiniGameController> instence;
    Ref<Object> appleCar, bubble;
    std::vector<Picture> allBubbleSprite;

    void created() override;
    /// Drives to a place of its lane.
    Tween drive(float x, float seconds, float delay = 0);
    void CreateBubble();
};

class AppleMiniGameRat : public PopGameTap {
public:
    COMPONENT(AppleMiniGameRat, PopGameTap, mouse, chariot)
    AudioClip mouse, chariot;
    int clickCount = 0;

    void started() override;

protected:
    void tapped() override;

private:
    void jump();
    void callCar(float x);
    void runAway();
};

class AppleMiniGameApple : public PopGameTap {
public:
    COMPONENT(AppleMiniGameApple, PopGameTap)

protected:
    void tapped() override;
};
