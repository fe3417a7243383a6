#pragma once
#include "engine/animator.h"
#include "engine/audio.h"

/// Friends at a fire. Each song calls another one up the hill, and all who are there dance to it.
class Campfire : public Component {
public:
    COMPONENT(Campfire, Component, friends, present, steps)
    std::vector<Ref<Animator>> friends;
    int present = 1;  ///< so many are there from the start, the others wait behind the hill
    AudioClip steps;

    void started() override;
    void dance();
    void listen();

private:
    bool isDancing = false;
};
