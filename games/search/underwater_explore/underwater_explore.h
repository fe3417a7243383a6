#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/collider.h"
#include "engine/sprite.h"

namespace underwater_explore {

/// A fish in its hiding place. It is found when the child taps it in the light.
class HiddenFish : public Component {
public:
    COMPONENT(HiddenFish, Component)
    void pressed() override;
    static constexpr Vec2 wayIn{25, 0};  ///< from beyond the edge of the longest phone
    /// In from the left, or on and out to the right.
    Tween swim() { return moveBy(this, wayIn, 1.2f); }
    /// In the dark nothing else is seen of it.
    void letEyesShine(bool isDark);
    void dance();

private:
    void blink();
    Routine swimIntoSubmarine();
    Routine flee();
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
    bool wasHeld = false;      ///< the child knows how to move it

    void created() override;
    void started() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    void frame() override;
    void bob();
    /// It stays where it is for its guest, whoever still holds it.
    void waitForGuest();
    /// Its lamp is lit and it can be moved, or neither.
    void setReady(bool isReady);
    /// Where it waits at the left, with its tower beside the back button.
    Vec2 harbour() const;

private:
    void stopBobbing();
    float withinReach(float x) const;
    Routine bubbleSpawn();
    Routine measureSpeed();
    RoutineHandle spawning, measuring;
    Vec2 previousPlace;
    bool isFollowing = false;  ///< the finger that holds it
};

/// A bubble of the submarine. It rises until a finger bursts it, but not as far as the back button, where a finger that hunts it
/// would leave the game.
class BubbleTap : public Component {
public:
    COMPONENT(BubbleTap, Component)
    void started() override;
    void frame() override;
    void pressed() override;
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
    int bubbles = 5;              ///< at most
    float bubbleSpeedMax = 12;
    AudioClip submarineSound, matchSound, wrongSound, fleeSound, magnifierSound, correctSound;
    std::vector<AudioClip> fishSounds;
    Ref<Object> lightGoal;  ///< where the hint takes the submarine to

    void started() override;
    /// The sought fish is in the submarine: all others leave, and the next one is sought.
    void found();
    /// Takes a fish out of the game until its turn comes.
    void putAway(Ref<HiddenFish> fish);
    /// Who has waited longest swims to that hiding place.
    void enterNext(Ref<Object> place);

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
