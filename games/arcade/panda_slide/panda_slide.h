#pragma once
#include "core/game_frame/counting_basket.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/motion/journey.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/sprite.h"

namespace panda_slide {

class PandaSlidePandaCharacter;
class PandaSlideBambooStickMovement;

/// Something on the bamboo that the panda can run into.
class IPandaSlideObstacle : public Component {
public:
    virtual void Oncollision(PandaSlidePandaCharacter& panda) = 0;
};

/// The panda stays in its place while the bamboo glides past. Each tap sends it to the other side.
class PandaSlidePandaCharacter : public Component {
public:
    COMPONENT(PandaSlidePandaCharacter, Component, pandaSlideBambooStickMovement, anim, animationSpeed, mouthPos, tapSound,
              sleepSound)
    Ref<PandaSlideBambooStickMovement> pandaSlideBambooStickMovement;
    Ref<Animator> anim;
    float animationSpeed = 1.5f;
    bool stopMove = false;  ///< taps count
    Ref<Object> mouthPos;
    float characterSize = 0.8f;
    int appleCount = 0, orangeCount = 0;
    AudioClip tapSound, sleepSound;

    void frame() override;
    void contactBegan(Collider& other) override;
    void FilpCharacter();
    void IncreaseSize();
    void DecreaseSize();
    void CharacterMove(float endPos, float time);
    /// Waits for a tap.
    void PuaseCharcter();
    void PuaseGameAfterCollisionObstacle();
    void PlayGameAfterCollisionObstacle();
    void Complete();

private:
    void changeSide();
    void SetCharacterSize(float size);
    void setSpeed(float speed);
};

/// Endless scenery or bamboo: the piece that has gone out on the left comes in again on the right.
class PandaSlideBambooStickMovement : public Component {
public:
    COMPONENT(PandaSlideBambooStickMovement, Component, moveSpeed)
    float moveSpeed = 1.5f;
    bool stopMove = true;

    void started() override;
    void frame() override;

private:
    float stickLength = 0;
};

/// A piece of bamboo with what sits on it.
class PandaSlideBamboo : public Component {
public:
    enum Kind { empty, first, second, random };
    COMPONENT(PandaSlideBamboo, Component, allBambooLeaf, allObstaclePrefab, allFoodPrefab, allUpperSpawnPos, allDownSpawnPos,
              layout)
    std::vector<Ref<Object>> allBambooLeaf;
    std::vector<Ref<Object>> allObstaclePrefab;  ///< for the upper and for the lower side
    std::vector<Ref<Object>> allFoodPrefab;
    std::vector<Ref<Object>> allUpperSpawnPos, allDownSpawnPos;
    Kind layout = empty;            ///< the first ones teach
    int obstacleSpawn_TrackId = 1;  ///< so much food comes before the next obstacle

    void started() override;
    void ResetBamboo();

private:
    void SetRandomLeaf();
    void FirstTimeSetObstacle();
    void FoodSpwanFirsttime(const std::vector<Ref<Object>>& points);
    void SpawnFoodAndObstacle();
    Ref<Object> spawn(Ref<Object> what, Ref<Object> point);

    std::vector<Ref<Object>> allObstacle;
};

/// Leaves the bamboo when the game is over.
class Sitter : public IPandaSlideObstacle {
public:
    void started() override;

protected:
    virtual void DestroyOut() = 0;
};

class PandaSlideFood : public Sitter {
public:
    COMPONENT(PandaSlideFood, Component, isApple, eatSound)
    bool isApple = false;
    AudioClip eatSound;

    void Oncollision(PandaSlidePandaCharacter& panda) override;

protected:
    void DestroyOut() override;
};

/// An animal that is in the way, and as startled as the panda when they meet.
class Animal : public Sitter {
public:
    COMPONENT(Animal, Component, anim, Sound)
    Ref<Animator> anim;
    AudioClip Sound;

    void Oncollision(PandaSlidePandaCharacter& panda) override;

protected:
    void DestroyOut() override;
    virtual void leave() = 0;
    virtual float secondsToLeave() const = 0;
    virtual std::string pandasFace() const = 0;
};

/// A caterpillar, which slips away behind the panda.
class PandaSlideGreenwhoom : public Animal {
public:
    COMPONENT(PandaSlideGreenwhoom, Animal)

protected:
    void leave() override;
    float secondsToLeave() const override { return 2; }
    std::string pandasFace() const override { return "panda_hit_expression"; }
};

/// A snail, which lets go.
class PandaSlideSnail : public Animal {
public:
    COMPONENT(PandaSlideSnail, Animal)

protected:
    void leave() override;
    float secondsToLeave() const override { return 3.5f; }
    std::string pandasFace() const override { return "Panda_hit_expression2"; }
};

/// Before an animal: it sees the panda coming.
class PandaSlideSurprisedElement : public IPandaSlideObstacle {
public:
    COMPONENT(PandaSlideSurprisedElement, Component, anim)
    Ref<Animator> anim;
    void Oncollision(PandaSlidePandaCharacter& panda) override;
};

/// Before the first things on the bamboo: the panda waits there until the child has tapped.
class PandaPauseElement : public IPandaSlideObstacle {
public:
    COMPONENT(PandaPauseElement, Component)
    bool pauseBool = false;
    void Oncollision(PandaSlidePandaCharacter& panda) override;
};

/// The bar fills while the panda is on its way. Then it has eaten enough.
class SceneManagerPandaSlide : public MiniGameManager {
public:
    MANAGER(SceneManagerPandaSlide, MiniGameManager, allScene, pandaSlideBambooStickMovements, pandaSlidePandaCharacter, tapHand,
            fillbar, bar, transitTime, total_time, lastPopUp, appleCountTxt, orangeCountTxt, leafParticle, entrySound,
            perticleSound, journey)
    std::vector<Ref<Object>> allScene;  ///< the greeting and the slide
    std::vector<Ref<PandaSlideBambooStickMovement>> pandaSlideBambooStickMovements;
    Ref<PandaSlidePandaCharacter> pandaSlidePandaCharacter;
    Ref<Object> tapHand;
    Ref<Sprite> fillbar;
    Ref<Object> bar;
    float transitTime = 2, total_time = 40;
    Ref<Object> lastPopUp;
    Ref<CountingBasket> appleCountTxt, orangeCountTxt;
    Ref<Object> leafParticle;
    AudioClip entrySound, perticleSound;
    Ref<Journey> journey;
    bool isFirstFill = false;  ///< the bar has begun to fill
    bool isFull = false;
    Event<> destroyEvent;

    void started() override;
    void PlayGame();
    void PauseGame(bool isHandShow);
    void SetOrthographicSize(float step);
    void ResetOrthographicSIze();

private:
    void TransitScene();
    void StopMovement(bool enable);
    void OnGameEnd();
    void AfterGameComplete();
    Routine popUp();

    void zoomTo(float size, float seconds);

    Tween filling, zoom;
    float defSize = 5, temp = 5;  ///< half the height of the view: at first, and as asked for last
};

}  // namespace panda_slide
