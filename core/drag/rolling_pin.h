#pragma once
#include "engine/object.h"

/// Goes up and down with the finger over what lies there. Say in `rolled` what that does.
class RollingPin : public Component {
public:
    COMPONENT(RollingPin, Component, way, stroke)
    float way = 4;        ///< so far up from its place
    float stroke = 0.2f;  ///< each of this length counts
    Vec2 startPlace;
    /// Where a hand leads that shows how to roll: away from where it lies.
    Vec2 otherEnd() const { return startPlace + Vec2{0, position().y > startPlace.y + way / 2 ? 0 : way}; }

    void created() override { startPlace = position(); }
    void pressed() override;
    void dragged() override;
    void released() override;
    void disabled() override { released(); }

protected:
    virtual void rolled(int strokes) = 0;
    /// The finger is gone.
    virtual void rest() {}
    void stop();

private:
    bool isHeld = false;
    float grip = 0, countedAt = 0;
};
