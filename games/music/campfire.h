#pragma once
#include <set>

#include "core/hint_hand/standstill.h"
#include "core/motion/places.h"
#include "engine/animator.h"
#include "engine/audio.h"

/// Friends at a fire. Each song calls another one up the hill, and all who are there dance to it, around what the song
/// tells of. Once every song was heard, all that they tell of comes back at once and leaps to what the child plays.
class Campfire : public Component {
public:
    COMPONENT(Campfire, Component, friends, present, steps, fire, sparks, stage, songs, grounds, festival, rocket, cheer)
    std::vector<Ref<Animator>> friends;
    int present = 1;  ///< so many are there from the start, the others wait behind the hill
    AudioClip steps;
    Ref<Object> fire;                ///< grows with the company, and makes room for what a song tells of
    Ref<Object> sparks;              ///< fly while there is music
    Ref<Animator> stage;             ///< what songs tell of
    std::vector<std::string> songs;  ///< their states there
    Ref<Places> grounds;             ///< of the songs, and that of the festival
    Ref<Object> festival;            ///< with all of them
    Ref<Object> rocket;              ///< for each note that the child plays then
    AudioClip cheer;

    void started() override;
    void dance(int song);
    void listen();
    /// The child plays by itself: one after the other claps, or what the song tells of leaps.
    void hear();
    bool isComplete() const { return sung.size() == songs.size(); }
    /// Lasts until the child has played enough, or no longer plays.
    Routine celebrate();

private:
    void leap();
    std::set<int> sung;  ///< since the last festival
    int heard = 0;       ///< notes at the festival
    Standstill standstill;
    void stoke();
    size_t nextToClap = 0;
    bool isDancing = false;
};
