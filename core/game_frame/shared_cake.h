#pragma once
#include "engine/audio.h"
#include "engine/object.h"

/// A cake for all who have helped or were helped, at the end: `co_await cake->feed(guests)` lets slices hop into their mouths
/// until nothing is left. They need figures, or have one below them.
class SharedCake : public Component {
public:
    COMPONENT(SharedCake, Component, slice, slices, rest, bite)
    Ref<Object> slice;
    int slices = 3;  ///< for each guest
    float rest = 0;  ///< so much of it is too much even for them
    AudioClip bite;

    Routine feed(std::vector<Ref<Object>> guests);
};
