#pragma once
#include "engine/animator.h"
#include "engine/collider.h"
#include "games/arcade/party/party_manager.h"

namespace feeding_animal {

class FeedingAnimalFood;

/// A side's animal. It eats what arrives while its mouth is open; from a closed one all bounces off.
class FeedingAnimalPlayerControl : public Component {
public:
    COMPONENT(FeedingAnimalPlayerControl, Component, characterId, playerCollider)
    int characterId = 0;           ///< the side
    Ref<Collider> playerCollider;  ///< the mouth
    Ref<Animator> thisAnimator;
    bool isDown = false;  ///< a finger holds the mouth open
    bool canInteractWithChar = true;

    void started() override { thisAnimator = get<Animator>(); }
    void MouseEnter();
    void MouseExit();
    void meet(Ref<FeedingAnimalFood> item);

private:
    Routine DoEatingAnim(Ref<FeedingAnimalFood> item);
    Routine DoSpicyAnim(Ref<FeedingAnimalFood> item);
    void rest() { thisAnimator->play(isDown ? "Mopen" : "idle"); }
};

/// Notices every finger that comes onto an animal or leaves it, wherever it came down.
class FeedAnimalTouchManager : public Component {
public:
    COMPONENT(FeedAnimalTouchManager, Component)
    bool isOnMouseDown = false;

    void pressed() override;
    void frame() override;

private:
    bool isFingerHere() const;
};

/// Food, or a chilli, on its way to one of the animals.
class FeedingAnimalFood : public Component {
public:
    COMPONENT(FeedingAnimalFood, Component, isBomb)
    bool isBomb = false;  ///< a chilli
    int targetCharacterId = 0;

    void MoveItem(Vec2 target);
    void contactBegan(Collider& other) override;
    void flyInto(Vec2 mouth);
    /// Off a closed mouth, into the water.
    void DoDropWork();

private:
    void stopFlight();
    void sink();
};

/// The computer opens the mouth of its animal now and then.
class FeedAnimalAi : public Component {
public:
    COMPONENT(FeedAnimalAi, Component, tapSpeed, computer)
    float tapSpeed = 2;  ///< seconds with an open mouth, and with a closed one
    Ref<FeedingAnimalPlayerControl> computer;

    void started() override { run(openNowAndThen()); }

private:
    Routine openNowAndThen();
};

/// Food flies towards two animals. Who holds a finger on an animal opens its mouth; the first one that is full wins.
class FeedingAnimalSceneManager : public PartyManager {
public:
    MANAGER(FeedingAnimalSceneManager, PartyManager, allFoodSprites, foodItem, bombItem, spawnPoses, targetPoses, allCharacters,
            aiSensor, highestScore, bounceSound, cheerSound, chilliSound, eatingSound)
    std::vector<Picture> allFoodSprites;
    Ref<Object> foodItem, bombItem;
    std::vector<Vec2> spawnPoses, targetPoses;                   ///< one a side
    std::vector<Ref<FeedingAnimalPlayerControl>> allCharacters;  ///< one a side
    Ref<Object> aiSensor;
    int highestScore = 16;
    bool isTapOn = false;
    AudioClip bounceSound, cheerSound, chilliSound, eatingSound;

protected:
    int goal() const override { return highestScore; }
    void playersChosen() override;
    void getReady() override;
    void beginPlay() override;
    void endPlay() override;

private:
    Routine InstantiateFlyingItem();
    void throwTo(int side, bool isChilli);
    Routine PlayYay(Ref<FeedingAnimalPlayerControl> winner);
    RoutineHandle flyingItemSpawn;
};

}  // namespace feeding_animal
