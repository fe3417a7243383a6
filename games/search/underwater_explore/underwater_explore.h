#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/collider.h"
#include "engine/sprite.h"

namespace underwater_explore {

/// A fish in its hiding place. It is found when the child taps it in the light.
class HiddenFish : public Component {
public:
    COMPONENT(HiddenFish, Component)
    void enabled() override;
    void pressed() override;
    /// In from the left, or on and out to the right.
    Tween fishMove() { return moveBy(this, {25, 0}, 1.2f); }
    /// In the dark nothing else is seen of it.
    void letEyesShine(bool isDark);
    void dance();

private:
    bool isInLight() const;
    void blink();
    Routine swimIntoSubmarine();
    Routine flee();
    Ref<Object> hidingPlace;  ///< its hiding place
};

/// The submarine, which the child draws along. Its lamp shines down.
class Submarine : public Component {
public:
    COMPONENT(Submarine, Component, lightObj, porthole, propeller, bubble, bubbleParent, bubbleSpawnDelay, dragSpeed)
    Ref<Object> lightObj;  ///< the light, with all it shows
    Ref<Object> porthole;  ///< where found fish look out
    Ref<Object> propeller, bubble, bubbleParent;
    float bubbleSpawnDelay = 2;  ///< seconds
    float dragSpeed = 0;
    float subOffset = 0;  ///< how much farther it goes on a wide screen

    void created() override;
    void started() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    void frame() override;
    void submarineAnimation();
    void submarineAnimationStop();
    /// Its lamp is lit and it can be moved, or neither.
    void setReady(bool isReady);
    /// Where it waits at the left, as far out as the screen lets it be seen.
    Vec2 harbour() const;

private:
    void propellerRotateSpeedControl();
    Routine bubbleSpawn();
    Routine measureSpeed();
    RoutineHandle spawning, measuring;
    Vec2 previousPlace;
};

/// A bubble of the submarine. It rises, or bursts under the finger.
class BubbleTap : public Component {
public:
    COMPONENT(BubbleTap, Component)
    void started() override;
    void pressed() override;

private:
    void end();
};

/// The dark sea, where five fish are to be found with a lamp.
class UnderwaterExploreGame : public MiniGameManager {
public:
    MANAGER(UnderwaterExploreGame, MiniGameManager, fishList, fishImages, fishPlaces, correctTick, magnifyGlass, fillBar,
            submarinePos, magnifyGlassPlace, fishParent, gradient, bigMask, bubbleBurst, bubbles, bubbleSpeedMax, submarineSound,
            matchSound, wrongSound, fishFleeSound, magnifyMoveSound, correctSound, fishRandomSound, lightGoal)
    std::vector<Ref<HiddenFish>> fishList;
    std::vector<Ref<Object>> fishImages;  ///< their pictures in the magnifier, in the same order
    std::vector<Ref<Object>> fishPlaces;
    std::vector<Ref<HiddenFish>> activeFish, inactiveFish;
    Ref<HiddenFish> selectFish;
    Ref<Object> selectFishImage, correctTick, magnifyGlass;
    Ref<Sprite> fillBar;
    Ref<Submarine> submarinePos;
    Ref<Object> magnifyGlassPlace, fishParent;
    Vec2 magnifyDefaultPlace;
    int fishCount = 0;
    bool firstCorrect = false;
    Ref<Sprite> gradient;  ///< the dark
    Ref<Object> bigMask;   ///< keeps it away at first
    bool isBigMaskOff = false, isGameComplete = false;
    Ref<Object> bubbleBurst;
    bool isClicked = false;  ///< a tapped fish is on its way
    float rotateSpeed = 2;   ///< of the propeller, in degrees each frame
    int bubbles = 5, bubbleCount = 0;
    float bubbleSpeedMax = 12;
    AudioClip submarineSound, matchSound, wrongSound, fishFleeSound, magnifyMoveSound, correctSound;
    std::vector<AudioClip> fishRandomSound;
    Ref<Object> lightGoal;  ///< where the hint takes the submarine to

    void started() override;
    /// The sought fish is in the submarine: all others leave, and the next one is sought.
    void found(Ref<HiddenFish> fish);
    /// Takes a fish out of the game until its turn comes.
    void putAway(Ref<HiddenFish> fish);
    void enter(Ref<HiddenFish> fish, Ref<Object> place);

protected:
    HelpingHand::Move nextMove() override;

private:
    void fishShuffle();
    void fishSpawn();
    Routine firstAnimation();
    Routine useMagnifyGlass();
    Routine spriteChangeDelay();
    Routine celebrate();
    Routine gameObjectDelay(Ref<HiddenFish> fish);
};

}  // namespace underwater_explore
