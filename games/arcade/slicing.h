#pragma once
#include "engine/audio.h"
#include "engine/collider.h"
#include "engine/line_drawing.h"
#include "engine/sprite.h"

/// A fruit that can be sliced: whole, and its right half, which flipped is the left one.
struct FruitKind {
    RECORD(FruitKind, whole, half, juice)
    Picture whole, half;
    Colour juice;
};

/// Something that is thrown up and comes down again, for a blade to meet: a fruit, or what should rather be left alone.
class Sliceable : public Component {
public:
    COMPONENT(Sliceable, Component, kinds, whole, face, faces, halves, burst, stain, isBomb)
    std::vector<FruitKind> kinds;  ///< one of them is drawn
    Ref<Object> whole;             ///< what is there until it is cut
    Ref<Sprite> face;              ///< one of the `faces`
    std::vector<Picture> faces;
    std::vector<Ref<Sprite>> halves;  ///< the left and the right one
    Ref<Object> burst, stain;         ///< what squirts, and what stays on the wall for a while
    bool isBomb = false;

    int side = 0;             ///< the side that it counts for
    bool isTouchable = true;  ///< for fingers
    bool isWhole = true;      ///< it can still be cut
    int kind = 0;

    /// Whoever cuts it, once.
    static inline Event<Ref<Sliceable>> onSliced;

    void created() override;
    void frame() override;
    void fly(Vec2 withSpeed, float withGravity);
    bool isRising() const { return speed.y > 0; }
    /// By a blade that goes that way.
    void beCut(Vec2 way = {0, 1});

private:
    Routine fallApart();
    Vec2 speed;
    float gravity = 0;
    float age = 0;
};

/// Throws one after another from below the view, upwards and towards the middle of a field. Every so many-th is a bomb.
class FruitThrower : public Component {
public:
    COMPONENT(FruitThrower, Component, fruit, bomb, leastSpeed, mostSpeed, gravity, bombEvery)
    Ref<Object> fruit, bomb;
    float leastSpeed = 10, mostSpeed = 15;
    float gravity = 11;
    int bombEvery = 7;
    int count = 0;

    Ref<Sliceable> throwFruit(Rect field, Ref<Object> holder);
};

/// A blade for each finger that plays. It cuts all that lies on the finger's way, however quick that is.
class Blades : public Component {
public:
    COMPONENT(Blades, Component, trail, swipeSound)
    Ref<Object> trail;  ///< follows the finger
    AudioClip swipeSound;

    void enabled() override { areNew = true; }
    void frame() override;
    void disabled() override;

protected:
    /// Whether a finger that comes down there has a blade to be seen.
    virtual bool isDrawnAt(Vec2) const { return true; }

private:
    struct Blade {
        int finger;
        Vec2 last;
        Ref<Object> trail;
    };
    void begin(int finger, Vec2 place);
    void dropLost();
    void cutAlong(Vec2 from, Vec2 to);
    std::vector<Blade> blades;
    bool areNew = false;  ///< whoever already wipes gets one, too
};

/// The blade's trail stays for a moment when the finger has gone.
void destroyTrail(Ref<Object> trail);
