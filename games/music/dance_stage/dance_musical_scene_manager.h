#pragma once
#include "engine/animator.h"
#include "games/music/dance_stage/bubbles.h"

namespace dance_stage {

/// The fox dances on a stage. Bubbles rise, and whatever the child pops is what it wears or dances next.
class DanceMusicalSceneManager : public Manager {
public:
    MANAGER(DanceMusicalSceneManager, Manager, otherObjects, dressObjects, danceObject, bodyObjectRef, gameObjectBodyRef,
            foxDress, danceMusics, exprectionSound, frogClip, podiem, leftLit, rightLit, diskLit1, diskLit2, frog, fox, hole,
            particalEffect, podiom, podiomSp1, podiomSp2, foxAnimation, bubbleMoveSpeed, bubbleSpawnSpeed, lightMoveSpeed,
            podiomLightBlinkDuraction)

    // ---- Bubbles, which come from three lists in turn
    std::vector<Ref<Object>> otherObjects, dressObjects, danceObject;
    int countOtherObj = 0, countDressObject = 0, countDanceObj = 0;
    int allObjects = 0;                               ///< in a pass
    bool randomDress = false;                         ///< from the second pass on, garments come in any order
    float bubbleMoveSpeed = 0, bubbleSpawnSpeed = 0;  ///< in seconds
    std::vector<AudioClip> exprectionSound;           ///< of popped bubbles, in turn
    int countSound = 0;

    // ---- The fox
    Ref<Object> fox;
    Ref<Animator> foxAnimation;
    std::vector<Ref<DanceMusicalsBodyObject>> bodyObjectRef;
    std::vector<Ref<DanceMusicalsBodyObject>> gameObjectBodyRef;  ///< in the order of a dress
    std::vector<DanceMusicalsDressChange> foxDress;
    Ref<Object> particalEffect;

    // ---- The stage
    std::vector<AudioClip> danceMusics;
    int rand = 0;  ///< the one that plays
    AudioClip podiem;
    Ref<Object> leftLit, rightLit, diskLit1, diskLit2;
    Ref<Object> hole;  ///< covers the stage until the fox is there
    Ref<Sprite> podiom;
    Picture podiomSp1, podiomSp2;
    float lightMoveSpeed = 0, podiomLightBlinkDuraction = 0;  ///< in seconds
    Ref<Object> frog;
    std::vector<AudioClip> frogClip;

    void created() override;
    void started() override { run(DiskLite()); }

    void spritChange(int id, const Garment& sp);
    /// In the beat of the music.
    void dance(const std::string& name);
    void FrogEnterLeftSide() { callFrog(FrogEnters(-15, -3.8f)); }
    void FrogEnterRightSide() { callFrog(FrogEnters(15, 3.9f)); }
    void ChangeBGMusic() { playMusic(rand == 0 ? 1 : 0); }

private:
    Routine DiskLite();
    Routine InstanceObject();
    void sendBubble(int number);
    void PathDefinig(Ref<Object> go);
    Routine FocousLightBlinking();
    Routine sweep();
    Routine PodiomBlink();
    void callFrog(Routine visit);
    Routine FrogEnters(float from, float to);
    void playMusic(int track);

    double musicStart = 0;
    RoutineHandle frogVisit;
};

}  // namespace dance_stage
