#pragma once
#include "engine/animator.h"
#include "engine/audio.h"

/// Friends at a fire. Each song calls another one up the hill, and all who are there dance to it, around what the song
/// tells of.
class Campfire : public Component {
public:
    COMPONENT(Campfire, Component, friends, present, steps, fire, sparks, stage, songs)
    std::vector<Ref<Animator>> friends;
    int present = 1;  ///< so many are there from the start, the others wait behind the hill
    AudioClip steps;
    Ref<Object> fire;                ///< grows with the company, and makes room for what a song tells of
    Ref<Object> sparks;              ///< fly while there is music
    Ref<Animator> stage;             ///< what songs tell of
    std::vector<std::string> songs;  ///< their states there

    void started() override;
    void dance(int song);
    void listen();
    /// The child plays by itself: one after the other claps, or what the song tells of leaps.
    void hear();

private:
    void stoke();
    size_t nextToClap = 0;
    bool isDancing = false;
};
