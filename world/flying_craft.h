#pragma once
#include "world/movable.h"

/// Carried about, it flies home in a bow when it is let go, with whoever sits in it. That takes its time.
class FlyingCraft : public Movable {
public:
    COMPONENT(FlyingCraft, Movable, motor)
    AudioClip motor;  ///< as long as a finger is on it or it is away
    FlyingCraft() { missed = Missed::fliesHome; }
    void started() override;
    void pressed() override;
    void released() override;

protected:
    void moved() override;
    Routine missing(Vec2 speed) override;
    static constexpr float pace = 3;
    Vec2 pad;  ///< where it stands

private:
    bool isRunning = false;
};
