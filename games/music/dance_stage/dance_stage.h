#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "games/music/dance_stage/bubbles.h"

namespace dance_stage {

/// The fox dances on a stage. Bubbles rise, and whatever the child pops is what it wears or dances next.
class DanceStageGame : public Manager {
public:
    MANAGER(DanceStageGame, Manager, garments, costumes, dances, dressSounds, fox, newCostume, songs, lightsOn, leftLamp,
            rightLamp, mirrorBalls, night, floor, floorPictures, frog, frogSounds)

    // ---- Bubbles, which come from three lists in turn
    std::vector<Ref<Object>> garments, costumes, dances;
    bool mixesGarments = false;          ///< from the second pass on, garments come in any order
    std::vector<AudioClip> dressSounds;  ///< in turn

    // ---- The fox
    Ref<Animator> fox;
    Ref<Object> newCostume;  ///< sparkles around it

    // ---- The stage
    std::vector<AudioClip> songs;
    int song = 0;  ///< the one that plays
    AudioClip lightsOn;
    Ref<Object> leftLamp, rightLamp;
    std::vector<Ref<Object>> mirrorBalls;
    Ref<Object> night;  ///< covers the stage until the fox is there
    Ref<Sprite> floor;
    std::vector<Picture> floorPictures;
    Ref<Object> frog;
    std::vector<AudioClip> frogSounds;

    void started() override { run(open()); }
    void frame() override;

    void dressPart(const std::string& part, const Garment& garment);
    void dressAll(const std::vector<Garment>& costume);
    /// In the beat of the music.
    void dance(const std::string& name);
    /// Called again, it comes anew.
    void callFrog(bool isFromLeft);
    void changeMusic() { playSong(1 - song); }

private:
    Routine open();
    Routine sendBubbles();
    void sendBubble(int number);
    void playDressSound();
    Routine moveLamps();
    Routine sweep();
    Routine lightFloor();
    Routine visit(float side);
    void playSong(int number);

    double musicStart = 0;  ///< by what has been played; 0 while there is none
    RoutineHandle frogVisit;
};

}  // namespace dance_stage
