#pragma once

#include "engine/test_folder.h"
#include "engine/touch.h"

/// A child that plays a scene through real touches, without a window and with the clock sped up. It begins as a new child,
/// with the same luck each time. What it cannot do ends the test with the reason, and what the game logs as a mistake fails it.
class Play {
public:
    /// Where a test calls, for what is said when it waits in vain.
    struct Here {
        const char* file;
        int line;
        static constexpr Here current(const char* file = __builtin_FILE(), int line = __builtin_LINE()) { return {file, line}; }
    };

    /// `before` can lay down what the child has done earlier.
    explicit Play(const std::string& scene, const std::function<void()>& before = {}, Here here = Here::current());
    ~Play();
    Play(const Play&) = delete;

    /// Where the finger goes: to a thing, at a spot where it can be touched, or to a place in the world.
    class Target {
    public:
        Target(Vec2 place) : place(place) {}
        template <class T>
        Target(const Ref<T>& thing) : thing(thing), isThing(true) {}

    private:
        friend class Play;
        Ref<Object> thing;
        Vec2 place;
        bool isThing = false;
    };
    void tap(const Target& at, Here here = Here::current());
    void drag(const Target& thing, const Target& to, Here here = Here::current());
    void press(const Target& at, Here here = Here::current());
    void moveTo(const Target& to, Here here = Here::current());
    void lift();

    void wait(float seconds);
    /// Until a scene is open or a condition is met, for so many seconds of game time at most.
    void waitFor(const std::string& scene, float most = 60, Here here = Here::current());
    void waitFor(const std::function<bool()>& condition, float most = 60, Here here = Here::current());

    template <class T>
    Ref<T> first() const {
        return findFirst<T>();
    }
    template <class T>
    std::vector<Ref<T>> all() const {
        return findAll<T>();
    }

private:
    Vec2 touchableSpot(const Target& target, Here here) const;
    Vec2 spotOf(const Target& target, Here here) const;
    TestFolder folder;
};

/// A child that taps and drags at random for so many seconds of game time, wherever that leads. The test fails if the game
/// logs a mistake, hangs, or leaves the child for a minute with nothing to touch.
void childPlays(const std::string& scene, float seconds, uint64_t seed = 1);
