#pragma once
#include "core/mini_game/pop/pop_game.h"

/// In the country: a mouse calls an apple car that is shy at first.
class AppleGame : public PopGame {
public:
    MANAGER(AppleGame, PopGame, appleCar, bubble, bubblePictures)
    Ref<Object> appleCar, bubble;
    std::vector<Picture> bubblePictures;

    /// Drives to a place of its lane.
    Tween drive(float x, float seconds, float delay = 0);
    void setOut() override;
};

class AppleMouse : public PopGameTap {
public:
    COMPONENT(AppleMouse, PopGameTap, mouse, chariot)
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
