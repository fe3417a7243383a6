#pragma once
#include "engine/audio.h"
#include "engine/object.h"

/// A cake for all who have helped or were helped, at the end: `co_await cake->feed(guests)` lets slices hop into their mouths
/// until nothing is left. With a collider it answers touches: each lets them bite at once. They need figures, or have one below
/// them.
class SharedCake : public Component {
public:
    COMPONENT(SharedCake, Component, slice, slices, rest, bite, patience)
    Ref<Object> slice;
    int slices = 3;  ///< for each guest
    float rest = 0;  ///< so much of it is too much even for them
    AudioClip bite;
    float patience = 0.6f;  ///< seconds between two bites that nobody touches it for

    Routine feed(std::vector<Ref<Object>> guests);
    void pressed() override;

private:
    bool isTouched = false;
};
