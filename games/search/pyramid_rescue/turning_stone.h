#pragma once
#include <functional>

#include "engine/audio.h"
#include "engine/object.h"
#include "engine/sprite.h"

namespace pyramid_rescue {

/// A block in a wall with a picture on each side. A tap turns it, and so does a push to the left or to the right.
class TurningStone : public Component {
public:
    COMPONENT(TurningStone, Component, sides, rim, grinding, signPlace, width)
    std::vector<Ref<Sprite>> sides;  ///< the one in front and the one that comes round, each with its picture below it
    Ref<Object> rim;                 ///< shines while the stone is right
    AudioClip grinding;
    float width = 3;
    Vec2 signPlace;  ///< of the pictures, as seen from the middle of the stone

    bool isLocked = true;
    std::function<void()> onRest;

    void carve(const Picture& stone, std::vector<Picture> signs);
    const Picture& shown() const { return signs.at(at); }
    bool isTurning() const { return isGoing; }
    /// So many sides on; to the other side if it is less than none.
    void turn(int sidesOn);

    void pressed() override;
    void dragged() override;
    void released() override;

private:
    Routine go();
    int beside(int way) const;
    void showSide(int side, int sign, float share, float middle);

    std::vector<Picture> signs;
    size_t at = 0;
    int steps = 0;  ///< still to go; a push back takes one away while it turns
    bool isGoing = false;
    float pressedAt = 0;
    bool wasPushed = false;  ///< by the finger that is on it
};

}  // namespace pyramid_rescue
