#pragma once
#include "engine/animator.h"
#include "engine/audio.h"

/// Friends at a fire. At each song another one hops up from behind the guitar, and all who are there dance to it.
class Campfire : public Component {
public:
    COMPONENT(Campfire, Component, friends, present, steps)
    std::vector<Ref<Animator>> friends;
    int present = 1;  ///< so many are there from the start, the others are not seen yet
    AudioClip steps;

    void started() override;
    void dance();
    void listen();

private:
    bool isDancing = false;
};
