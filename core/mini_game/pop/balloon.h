#pragma once
#include "engine/audio.h"
#include "engine/event.h"
#include "engine/game.h"

/// Counts as popped when its object goes away, whatever the reason, or has risen out of the picture.
class CountsAsPopped : public Component {
public:
    COMPONENT(CountsAsPopped, Component, destroyTime)
    static constexpr int all = 15;
    static inline int gone = 0;       ///< since the pop game has begun
    static inline Event<> onAllGone;  ///< which completes it
    float destroyTime = 2;            ///< seconds until it goes away by itself

    void started() override;
    void frame() override;
    void destroyed() override;

private:
    void count();
    bool isCounted = false;
};

/// What the child pops: a balloon, a bubble, an egg. Every pop plays the next note of a little tune.
class Balloon : public Component {
public:
    COMPONENT(Balloon, Component, burst, sound)
    Ref<Object> burst;  ///< a copy of it takes its place; a child `Inside` shows what the balloon has held
    AudioClip sound;
    static inline Event<Vec2> onPop;  ///< where
    static inline int popped = 0;     ///< notes of the tune so far; a game begins it anew

    void created() override;
    void pressed() override;

private:
    void playNote() const;
    void pushOthers() const;
};

/// A friend who watches the balloons and is happy with the child.
class Fan : public Component {
public:
    COMPONENT(Fan, Component, laugh)
    AudioClip laugh;

    void created() override;
    void pressed() override { cheer(); }

private:
    void watch(Vec2 pop);
    void cheer();
};
