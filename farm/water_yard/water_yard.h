#pragma once
#include "engine/text.h"
#include "farm/farm.h"
#include "world/grower.h"
#include "world/places.h"
#include "world/vessel.h"

namespace water_yard {

/// A rope, or anything else that is drawn 1 long, from its place down to another one.
class Cord : public Component {
public:
    COMPONENT(Cord, Component, to)
    Ref<Object> to;
    void lateFrame() override;
};

// ---- Water

/// As it comes out of the ground. It makes white clouds.
Colour plainWater();

/// Its crank lets the bucket down in two turns and brings it up again in two, with water and with what was thrown in last.
class BucketWell : public Component {
public:
    COMPONENT(BucketWell, Component, rope, shaft, crank)
    OPERATIONS(BucketWell, turnCrank)
    Ref<Spot> rope;
    Ref<Well> shaft;
    Ref<Object> crank;
    void turnCrank();
    void started() override { top = rope->object().localPosition(); }

private:
    void dip();
    void empty();
    int turns = 0;
    Vec2 top;
};

// ---- Weighing

/// Tells how heavy all is that lies on it.
class ScalePan : public Spot {
public:
    COMPONENT(ScalePan, Spot, weightText)
    Ref<Text> weightText;
    ScalePan();
    /// Also what comes onto a thing that lies here counts.
    void frame() override;

private:
    float shown = -1;
};

/// At an end of a balance. Whatever comes here takes the place of what was there, with all that stands on it.
SPOT(BalancePan, Spot, pile = Pile::stays, size = 0.8f, pose = Pose::sit);

/// Two pans on one rope over a wheel: as far as it turns, the left one sinks and the right one rises.
class Pulley : public Component {
public:
    COMPONENT(Pulley, Component, wheel, left, right, radius)
    Ref<Object> wheel, left, right;
    float radius = 0.6f;
    void started() override;
    void frame() override;

private:
    float leftHeight = 0, rightHeight = 0;
};

// ---- Clouds

/// Floats the lower, the heavier its rider is. While the finger holds it, it rains its colour, shrinks, and after five seconds
/// in all it bursts.
/// Its `Tint` is that of its water.
class WhiteCloud : public Movable {
public:
    COMPONENT(WhiteCloud, Movable, seat, body, rain, ripples, puddle, poof, shade, lasts)
    Ref<Spot> seat;
    std::vector<Ref<Sprite>> body;
    Ref<Particles> rain, ripples;  ///< the rain, and where it falls
    Ref<Object> puddle, poof;
    Ref<Object> shade;  ///< on the street below it
    float lasts = 5;
    WhiteCloud() { missed = Missed::rises; }

    Colour water() const;
    /// Into a mouth right below it.
    void rainInto();

    void started() override;
    void frame() override;
    void lateFrame() override;
    void pressed() override;
    void dragged() override;
    void released() override;

protected:
    bool fits(const Spot& spot) const override;  ///< into cloud makers alone
    Routine missing(Vec2 speed) override;
    void moved() override;
    void loadChanged() override;

private:
    void letRain(bool rains);
    void rainOn();
    void burst();
    float riderWeight() const;
    float restHeight() const;
    float held = 0, wet = 0;
    bool isHeld = false;
};

/// In the middle of a cloud, up to the knees.
class CloudSeat : public Top {
public:
    COMPONENT(CloudSeat, Top)
    CloudSeat();
    bool wants(const Movable& thing) const override;

protected:
    void refused(Movable&) override {}
    bool isLast(const Movable&) const override { return false; }
};

/// Drinks water out of buckets, clouds and food, up to five times, and at each tap makes a cloud of the colour that it drank
/// last.
class CloudMaker : public Spot {
public:
    COMPONENT(CloudMaker, Spot, animator, tank, lamps, wish, cloud, hole)
    OPERATIONS(CloudMaker, makeCloud)
    Ref<Animator> animator;
    Ref<Vessel> tank;
    std::vector<Ref<Sprite>> lamps;  ///< one for each drink
    Ref<Object> wish;                ///< what it asks for when it is empty
    Ref<Object> cloud, hole;
    CloudMaker();

    int drinks() const { return static_cast<int>(tank->level / perDrink + 0.5f); }
    void makeCloud();
    void frame() override;
    bool wants(const Movable& thing) const override;

protected:
    void came(Movable& thing) override;
    void refused(Movable&) override;
    bool isBusy() const override { return isAtWork; }

private:
    static constexpr float perDrink = 2;
    Colour waterIn(const Movable& thing) const;
    Routine drink(Ref<Movable> thing);
    Routine blow();
    /// From its hole to where no other cloud is in the way.
    float wayOut() const;
    void setAtWork(bool works);
    void showLevel();
    bool isAtWork = false, isHungry = false;
    int shown = -1;  ///< drinks, by its lamps
    Litter clouds{5};
};

}  // namespace water_yard
