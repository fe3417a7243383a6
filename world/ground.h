#pragma once
#include "world/movable.h"

/// Carries what falls. A thing let go inside its collider stays at that height, one from above lands on the upper edge; so the
/// street is one box as deep as it is drawn.
class Ground : public Component {
public:
    COMPONENT(Ground, Component, front)
    /// What falls from above comes down that far before the upper edge; a pond's own counts before the street's.
    float front = 0;
    void enabled() override;
    void disabled() override;
    std::string mistakeInScene() const override;

    struct Landing {
        Ref<Ground> ground;
        Vec2 place;
    };
    /// Where a foot comes to rest on its way; none if it goes on falling. What was let go above a ground comes down at `height`.
    static Landing on(Vec2 from, Vec2 to, std::optional<float> height);
    /// The smallest one that holds the place, as a pond lies in the street.
    static Ref<Ground> at(Vec2 place);
    /// The nearest place to stand on.
    static Vec2 nearest(Vec2 place);
    /// The upper edge of a floor that a foot is a little below: the hand that carries somebody hides his feet.
    static std::optional<float> rightAbove(Vec2 foot);
    /// Into the pond below the finger, for a foot a little before it.
    static Vec2 intoWater(Vec2 foot, Vec2 finger);
    /// The lower edge of all ground there; none where there is none.
    static std::optional<float> lowest(float x);
    /// The height at which something comes down right before what stands there.
    static float before(Vec2 foot);
    /// What is seen at the feet of whoever stands here; where there is none it is his shadow.
    virtual Picture waveAtFeet() const { return {}; }
    /// Where something comes to rest that has landed here: in front of what would hide it or what it carries.
    Vec2 openPlace(const Movable& thing, Vec2 place) const;
    Rect area() const;

protected:
    friend class Movable;
    /// Something has landed.
    virtual void caught(Movable&);
};

/// Splashes, and swallows what the world can spare.
class Water : public Ground {
public:
    COMPONENT(Water, Ground, effect, sound, wave)
    Ref<Object> effect;
    Picture wave;  ///< in which feet are wet
    AudioClip sound = "splash";
    void splash(Vec2 at) const;
    Picture waveAtFeet() const override { return wave; }

protected:
    void caught(Movable& thing) override;
};

/// Scenery that stands on the street: whoever is further down goes past in front of it.
class Stands : public Component {
public:
    COMPONENT(Stands, Component)
    void created() override;
};
