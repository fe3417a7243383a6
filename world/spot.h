#pragma once
#include "world/movable.h"

enum class WhenFull { pushesOut, refuses };
/// What happens to what stands on a thing that comes here: it falls off, stays, or the thing is refused.
enum class Pile { falls, stays, refused };
enum class Pose { stand, sit };

/// A place for things: a seat, a shelf, a hand, the top of another thing, the inside of a machine. What it holds is below it in
/// the tree, with its foot on it. The finger finds it by the collider on its object or above it. One to an object.
class Spot : public Component {
public:
    COMPONENT(Spot, Component, takes, refuses, room, whenFull, isOpen, pile, pose, does, size, isWide, isBoard, hangs, hides,
              push, onCame, onLeft)
    Kinds takes, refuses;  ///< `takes` nothing named: all
    int room = 1;
    WhenFull whenFull = WhenFull::pushesOut;
    bool isOpen = true;  ///< shut, it takes nothing and its content cannot be touched
    Pile pile = Pile::falls;
    Pose pose = Pose::stand;
    std::string does;  ///< what people and animals do here
    float size = 1;
    bool isWide = false;   ///< a table or a wall: things stay where they were let go
    bool isBoard = false;  ///< wide, and all stand at its own height; so it can be found as high as things are
    bool hangs = false;    ///< a peg or a hook: things hang here by their upper edge
    bool hides = false;
    Vec2 push{8, 10};       ///< of what is pushed out, to the side where it stays in view
    Action onCame, onLeft;  ///< for scenes; code overrides `came` and `left`

    std::vector<Ref<Movable>> content() const;
    Ref<Movable> first() const;
    bool isFull() const { return static_cast<int>(content().size()) >= room; }
    /// The thing whose spot it is; none for places that stand in the world.
    Ref<Movable> holder() const;
    virtual bool wants(const Movable& thing) const;
    /// Whether it takes things of this kind, free or not.
    bool isFor(const Movable& thing) const;
    /// Whether it takes that also when it falls there; all others take what a finger lets go over them.
    virtual bool catches(const Movable&) const { return false; }
    /// How large things are here, of their own size.
    virtual float sizeOf(const Movable&) const { return size; }
    /// Whether what was made in play is still here at the next visit.
    virtual bool keepsMade() const { return true; }
    void open(bool isOpen);
    /// What it does with a thing of its own that is tapped. False if the thing answers by itself.
    virtual bool tapped(Movable&) { return false; }
    void pushOut(Movable& thing);

    void started() override;
    std::string mistakeInScene() const override;

protected:
    virtual void came(Movable&) {}
    virtual void left(Movable&) {}
    virtual void refused(Movable&) {}  ///< shows it: a shut oven rattles, people shake their heads
    virtual void opened() {}           ///< or shut
    /// It works on what it holds: open or not, nothing comes or goes.
    virtual bool isBusy() const { return false; }
    /// Whether it asks after all others, as places to stand on do.
    virtual bool isLast(const Movable&) const { return false; }

private:
    friend class Movable;
    void tellLeft(Movable& thing);
};

/// `SPOT(Chair, Spot, pose = Pose::sit);`: a kind of spot, by what differs.
#define SPOT(Type, Base, ...)   \
    class Type : public Base {  \
    public:                     \
        COMPONENT(Type, Base)   \
        Type() { __VA_ARGS__; } \
    }

// ---- Everyone's own

/// On top of a thing; piles are made of these, up to 12 high. Without a place of its own it is the upper edge of the picture.
class Top : public Spot {
public:
    COMPONENT(Top, Spot)
    Top();
    void created() override;
    bool wants(const Movable& thing) const override;
    /// On a pile, but not on a single thing.
    bool catches(const Movable& thing) const override;
    static constexpr int highest = 12;

protected:
    /// Too high: it tumbles down beside the pile.
    void refused(Movable& thing) override;
    bool isLast(const Movable& thing) const override;

private:
    /// The lowest thing of the pile; none where nothing can be piled.
    Ref<Movable> bottom() const;
};

/// Holds tools and toys with nothing on them.
class Hand : public Spot {
public:
    COMPONENT(Hand, Spot)
    Hand();
    /// It does not let go of what has a place of its own, as a fishing rod has.
    bool wants(const Movable& thing) const override;
};

/// A mouth, a bin, a slot: what is put there is gone. Nobody eats what something stands on.
class Gulp : public Spot {
public:
    COMPONENT(Gulp, Spot, seconds)
    float seconds = 0.35f;  ///< in which it disappears
    Gulp();
    bool wants(const Movable& thing) const override;
    bool keepsMade() const override { return false; }

protected:
    void came(Movable& thing) override;
    void refused(Movable& thing) override;
    /// A creature chews by itself.
    virtual void swallowed(Movable& thing);

private:
    Routine swallow(Ref<Movable> thing);
};
