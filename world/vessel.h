#pragma once
#include "engine/particles.h"
#include "engine/sprite.h"
#include "world/spot.h"

/// Holds something to drink, to paint or to water with. It stands beside what is carried, or beside a barrel.
class Vessel : public Component {
public:
    COMPONENT(Vessel, Component, content, colour, level, size, mouth, isBottle)
    Ref<Sprite> content;  ///< is filled as far as there is something in it
    Colour colour;
    float level = 0;        ///< up to `full`
    float size = 1;         ///< how many buckets go into it
    Vec2 mouth{0, 1.2f};    ///< where it pours from
    bool isBottle = false;  ///< gone once it is empty

    static constexpr float full = 10;

    /// Ten fill a bucket. As much as there is room for; all of it takes on the new colour.
    void fill(const Colour& with, float amount);
    /// As much as there is, at the most.
    float pour(float amount);
    /// A few drops do not count.
    bool isEmpty() const { return level * size < 0.5f; }
    /// But for what was lost in rounding.
    bool isFull() const { return level >= full - 0.01f; }
    /// Tips over to its left, pours all out, into another one or away, and stands up again. `flows` is told when it begins.
    Routine tip(
        Ref<Vessel> into, std::function<void()> flows = [] {});
    void started() override { show(); }

private:
    void show();
};

/// The vessel that a place has got moves to `from`, tips over the place, and is handed back; a bottle is gone then.
Routine pourOut(
    Ref<Movable> thing, Vec2 from, Ref<Vessel> into, std::function<void()> flows = [] {});

/// A place into which vessels are emptied: a fire, a barrel, a flower bed. They are handed back.
class PouringPlace : public Spot {
public:
    COMPONENT(PouringPlace, Spot, from, holds)
    Vec2 from{1.3f, 1.5f};  ///< where a vessel tips over
    Ref<Vessel> holds;      ///< keeps what is poured in until it is full; without it all runs away
    PouringPlace();
    bool wants(const Movable& thing) const override;

protected:
    void came(Movable& thing) override;
    void refused(Movable& thing) override;
};

/// A tap: what stands below it takes on its colour, and is filled as long as it runs. A `Tint` above it is the colour of its
/// water. One with `seconds` shuts by itself, and runs on for as long again at each further tap.
class Faucet : public Spot {
public:
    COMPONENT(Faucet, Spot, stream, splash, colour, source, seconds, sound)
    OPERATIONS(Faucet, turn)
    Ref<Particles> stream;
    Ref<Particles> splash;  ///< where it meets the ground, as long as nothing stands below
    Colour colour;          ///< of its water
    Ref<Vessel> source;     ///< the barrel that it empties; without one it never ends
    float seconds = 0;      ///< how long it runs for a tap; else until the next one
    AudioClip sound = "water";
    Faucet();
    void turn();
    bool isRunning() const { return runs; }
    void frame() override;

protected:
    void came(Movable& thing) override;
    Colour water() const;

private:
    Ref<Movable> below() const;
    void setRunning(bool toRun);
    void flow(const Ref<Particles>& drops, bool flows) const;
    bool runs = false;
    double shutsAt = 0;
};
