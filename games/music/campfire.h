#pragma once
#include "engine/animator.h"
#include "engine/audio.h"

/// Friends at a fire. Each song calls another one up the hill, and all who are there dance to it. And each
/// song lets the evening grow more wonderful.
class Campfire : public Component {
public:
    COMPONENT(Campfire, Component, friends, present, steps, fire, sparks, wonders)
    std::vector<Ref<Animator>> friends;
    int present = 1;  ///< so many are there from the start, the others wait behind the hill
    AudioClip steps;
    Ref<Object> fire;                  ///< grows with the company
    Ref<Object> sparks;                ///< fly while there is music
    std::vector<Ref<Object>> wonders;  ///< hidden; each song brings the next one, and it stays

    void started() override;
    void dance();
    void listen();
    /// The child plays by itself: one after the other claps.
    void hear();

private:
    void stoke();
    size_t nextToClap = 0, nextWonder = 0;
    bool isDancing = false;
};
