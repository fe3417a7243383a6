#pragma once
#include "world/spot.h"

/// It lies on the street or in a pile there: no place holds it, and nobody has it in his hand or on his head.
bool liesAbout(const Movable& thing);
/// The lowest thing of what the child has built there, if it is part of that: a tower, or what somebody stands on. It stays or
/// goes as a whole.
Ref<const Movable> towerOf(const Movable& thing);

/// What a machine, a tree or a bin has made, and what became of it, so that it never piles up: the oldest that lies about, or in
/// a pile, and is out of view goes; once there is twice as much, also one that is seen. With `most` 0 all of it stays.
class Litter {
public:
    explicit Litter(size_t most) : most(most) {}
    /// Copies a template and adds that. Whatever is made in a world can be spared again.
    Ref<Movable> make(Ref<Object> original, Vec2 place);
    void add(Ref<Movable> thing);
    size_t most;

private:
    int number = ++count;
    static inline int count = 0;
};

/// A branch, a nest, a heap: something grows here, and again some time after it was taken.
class Grower : public Spot {
public:
    COMPONENT(Grower, Spot, grows, every, growth, beginsBare)
    OPERATIONS(Grower, grow)
    std::vector<Ref<Object>> grows;  ///< one of these
    Vec2 every{25, 40};              ///< seconds, from and to
    float growth = 0.5f;             ///< seconds until it has its size
    bool beginsBare = false;         ///< nothing is there until the scene calls `grow`

    /// Now, if there is nothing and it is not busy.
    void grow();
    void started() override;
    std::string mistakeInScene() const override;
    bool wants(const Movable&) const override { return false; }
    bool keepsMade() const override { return false; }

protected:
    void left(Movable&) override;
    /// What comes next; one of `grows`.
    virtual Ref<Object> next() { return randomOf(grows); }

private:
    Litter grown{10};
};

/// A box, an egg: a tap opens it, and out comes what it hides.
class Surprise : public Movable {
public:
    COMPONENT(Surprise, Movable, hides, effect, sound, most)
    std::vector<Ref<Object>> hides;  ///< one of these
    Ref<Object> effect;
    AudioClip sound = "gift";
    int most = 12;  ///< of what came out of all boxes that may lie about; 0 for any number

protected:
    void tapped() override;
};

/// Gives things when it is tapped, or hands them to the finger that presses it; one that was only tapped out flies aside. On a
/// card of the screen it drops them into the middle of the view, and a `CardRow` hands them to the finger that pulls at it.
class Giver : public Component {
public:
    COMPONENT(Giver, Component, gives, push, from, intoFinger, busy, most, does, sound)
    std::vector<Ref<Object>> gives;
    Vec2 push{8, 10};  ///< to either side, unless `from` lies on one
    Vec2 from{0, 1};   ///< where they come out, as seen from its own place
    bool intoFinger = false;
    float busy = 1;    ///< seconds until it gives the next one
    int most = 10;     ///< of what it has given that may lie about; 0 for any number
    std::string does;  ///< a state of its animator
    AudioClip sound = "pop";

    void give();
    /// Puts the next thing into the finger, if it has one.
    void hand();
    std::string mistakeInScene() const override;
    void pressed() override;
    void released() override;

protected:
    /// What comes next; one of `gives`.
    virtual Ref<Object> next();
    virtual void gave(Movable&) {}

private:
    Ref<Movable> make();
    void toss(Movable& thing);
    Routine tossIfTapped(Ref<Movable> thing);
    bool isOnScreen() const { return object().wholeGroup() == "UI"; }
    Litter given{0};
    double readyAt = 0;
};
