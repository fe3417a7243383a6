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
    Tween swim() { return moveBy(this, {25, 0}, 1.2f); }
    /// In the dark nothing else is seen of it.
    void letEyesShine(bool isDark);
    void dance();

private:
    void blink();
    Routine swimIntoSubmarine();
    Routine flee();
    Ref<Object> hidingPlace;
};

/// Where the lamp shines.
class LampLight : public Component {
public:
    COMPONENT(LampLight, Component)
};

/// The submarine, which the child draws along. Its lamp shines down.
class Submarine : public Component {
public:
    COMPONENT(Submarine, Component, light, porthole, propeller, bubble, bubbleParent)
    Ref<Object> light;     ///< the light, with all it shows
    Ref<Object> porthole;  ///< where found fish look out
    Ref<Object> propeller, bubble, bubbleParent;
    float bubbleSpawnDelay = 2;  ///< seconds
    float dragSpeed = 0;
    float propellerSpeed = 2;  ///< degrees each frame

    void created() override;
    void started() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    void frame() override;
    void bob();
    void stopBobbing();
    /// Its lamp is lit and it can be moved, or neither.
    void setReady(bool isReady);
    /// Where it waits at the left, as far out as the screen lets it be seen.
    Vec2 harbour() const;

private:
    float withinReach(float x) const;
    Routine bubbleSpawn();
    Routine measureSpeed();
    RoutineHandle spawning, measuring;
    Vec2 previousPlace;
    int holder = -1;  ///< the finger that it follows
};

/// A bubble of the submarine. It rises, or bursts under the finger; and at the back button, where a finger that hunts it would
/// leave the game.
class BubbleTap : public Component {
public:
    COMPONENT(BubbleTap, Component)
    void started() override;
    void frame() override;
    void pressed() override;

private:
    void burst();
    void end();
};

/// The dark sea, where five fish are to be found with a lamp.
class UnderwaterExploreGame : public MiniGameManager {
public:
    MANAGER(UnderwaterExploreGame, MiniGameManager, allFish, fishPictures, places, tick, magnifier, bar, submarine,
            magnifierPlace, school, night, daylight, bubbleBurst, submarineSound, matchSound, wrongSound, fleeSound,
            magnifierSound, correctSound, fishSounds, lightGoal)
    std::vector<Ref<HiddenFish>> allFish;
    std::vector<Ref<Object>> fishPictures;  ///< their pictures in the magnifier, in the same order
    std::vector<Ref<Object>> places;
    std::vector<Ref<HiddenFish>> swimming, waiting;
    Ref<HiddenFish> sought;
    Ref<Object> soughtPicture, tick, magnifier;
    Ref<Sprite> bar;
    Ref<Submarine> submarine;
    Ref<Object> magnifierPlace, school;
    int foundCount = 0;
    Ref<Sprite> night;     ///< the dark
    Ref<Object> daylight;  ///< keeps it away at first
    bool isNight = false, isDone = false;
    Ref<Object> bubbleBurst;
    bool isFishOnItsWay = false;  ///< a tapped fish is on its way
    int bubbles = 5, bubbleCount = 0;
    float bubbleSpeedMax = 12;
    AudioClip submarineSound, matchSound, wrongSound, fleeSound, magnifierSound, correctSound;
    std::vector<AudioClip> fishSounds;
    Ref<Object> lightGoal;  ///< where the hint takes the submarine to

    void started() override;
    /// The sought fish is in the submarine: all others leave, and the next one is sought.
    void found();
    /// Takes a fish out of the game until its turn comes.
    void putAway(Ref<HiddenFish> fish);
    void enter(Ref<HiddenFish> fish, Ref<Object> place);

protected:
    HelpingHand::Move nextMove() override;

private:
    void seekNext();
    void enterAll();
    Routine nightfall();
    Routine showSought();
    Routine changePicture();
    Routine celebrate();
};

}  // namespace underwater_explore
