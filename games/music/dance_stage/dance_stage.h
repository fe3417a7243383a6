#pragma once
#include "engine/animator.h"
#include "games/music/dance_stage/bubbles.h"

namespace dance_stage {

/// The fox dances on a stage. Bubbles rise, and whatever the child pops is what it wears or dances next.
class DanceStageGame : public Manager {
public:
    MANAGER(DanceStageGame, Manager, otherObjects, dressObjects, danceObject, bodyObjectRef, gameObjectBodyRef, foxDress,
            danceMusics, expressionSound, frogSounds, podiumSound, leftLit, rightLit, diskLit1, diskLit2, frog, fox, hole,
            particleEffect, podium, podiumSprite1, podiumSprite2, foxAnimation, bubbleMoveSpeed, bubbleSpawnSpeed, lightMoveSpeed,
            podiumLightBlinkDuration)

    // ---- Bubbles, which come from three lists in turn
    std::vector<Ref<Object>> otherObjects, dressObjects, danceObject;
    int countOtherObj = 0, countDressObject = 0, countDanceObj = 0;
    int allObjects = 0;                               ///< in a pass
    bool randomDress = false;                         ///< from the second pass on, garments come in any order
    float bubbleMoveSpeed = 0, bubbleSpawnSpeed = 0;  ///< in seconds
    std::vector<AudioClip> expressionSound;           ///< of popped bubbles, in turn
    int countSound = 0;

    // ---- The fox
    Ref<Object> fox;
    Ref<Animator> foxAnimation;
    std::vector<Ref<FoxPart>> bodyObjectRef;
    std::vector<Ref<FoxPart>> gameObjectBodyRef;  ///< in the order of a dress
    std::vector<FoxDress> foxDress;
    Ref<Object> particleEffect;

    // ---- The stage
    std::vector<AudioClip> danceMusics;
    int currentMusic = 0;  ///< the one that plays
    AudioClip podiumSound;
    Ref<Object> leftLit, rightLit, diskLit1, diskLit2;
    Ref<Object> hole;  ///< covers the stage until the fox is there
    Ref<Sprite> podium;
    Picture podiumSprite1, podiumSprite2;
    float lightMoveSpeed = 0, podiumLightBlinkDuration = 0;  ///< in seconds
    Ref<Object> frog;
    std::vector<AudioClip> frogSounds;

    void created() override;
    void started() override { run(discLight()); }

    void spriteChange(int id, const Garment& sp);
    /// In the beat of the music.
    void dance(const std::string& name);
    void frogEnterLeftSide() { callFrog(frogEnters(-15, -3.8f)); }
    void frogEnterRightSide() { callFrog(frogEnters(15, 3.9f)); }
    void changeBGMusic() { playMusic(currentMusic == 0 ? 1 : 0); }

private:
    Routine discLight();
    Routine instanceObject();
    void sendBubble(int number);
    void pathDefining(Ref<Object> go);
    Routine focusLightBlinking();
    Routine sweep();
    Routine podiumBlink();
    void callFrog(Routine visit);
    Routine frogEnters(float from, float to);
    void playMusic(int track);

    double musicStart = 0;
    RoutineHandle frogVisit;
};

}  // namespace dance_stage
