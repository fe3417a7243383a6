#pragma once
#include "core/game_frame/counting_basket.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/motion/journey.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/sprite.h"

namespace panda_slide {

class Panda;
class PassingStrip;

/// Something on the bamboo that the panda can run into.
class Encounter : public Component {
public:
    virtual void onCollision(Panda& panda) = 0;
};

/// The panda stays in its place while the bamboo glides past. Each tap sends it to the other side.
class Panda : public Component {
public:
    COMPONENT(Panda, Component, track, anim, animationSpeed, mouthPlace, tapSound, sleepSound)
    Ref<PassingStrip> track;
    Ref<Animator> anim;
    float animationSpeed = 1.5f;
    bool canTap = false;
    Ref<Object> mouthPlace;
    float characterSize = 0.8f;
    int appleCount = 0, orangeCount = 0;
    AudioClip tapSound, sleepSound;

    void frame() override;
    void contactBegan(Collider& other) override;
    void flipCharacter();
    void increaseSize();
    void decreaseSize();
    void characterMove(float endPlace, float time);
    /// Waits for a tap.
    void pauseCharacter();
    void pauseGameAfterCollisionObstacle();
    void playGameAfterCollisionObstacle();
    void complete();

private:
    void changeSide();
    void setCharacterSize(float size);
    void setSpeed(float speed);
};

/// Endless scenery or bamboo: the piece that has gone out on the left comes in again on the right.
class PassingStrip : public Component {
public:
    COMPONENT(PassingStrip, Component, moveSpeed)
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
    COMPONENT(PandaSlideBamboo, Component, bambooLeaves, obstacleTemplates, foodTemplates, upperSpawnPlaces, downSpawnPlaces,
              layout)
    std::vector<Ref<Object>> bambooLeaves;
    std::vector<Ref<Object>> obstacleTemplates;  ///< for the upper and for the lower side
    std::vector<Ref<Object>> foodTemplates;
    std::vector<Ref<Object>> upperSpawnPlaces, downSpawnPlaces;
    Kind layout = empty;           ///< the first ones teach
    int obstacleSpawnTrackId = 1;  ///< so much food comes before the next obstacle

    void started() override;
    void resetBamboo();

private:
    void setRandomLeaf();
    void firstTimeSetObstacle();
    void foodSpawnFirstTime(const std::vector<Ref<Object>>& points);
    void spawnFoodAndObstacle();
    Ref<Object> spawn(Ref<Object> what, Ref<Object> point);

    std::vector<Ref<Object>> obstacles;
};

/// Leaves the bamboo when the game is over.
class Sitter : public Encounter {
public:
    void started() override;

protected:
    virtual void destroyOut() = 0;
};

class PandaSlideFood : public Sitter {
public:
    COMPONENT(PandaSlideFood, Component, isApple, eatSound)
    bool isApple = false;
    AudioClip eatSound;

    void onCollision(Panda& panda) override;

protected:
    void destroyOut() override;
};

/// An animal that is in the way, and as startled as the panda when they meet.
class Animal : public Sitter {
public:
    COMPONENT(Animal, Component, anim, Sound)
    Ref<Animator> anim;
    AudioClip Sound;

    void onCollision(Panda& panda) override;

protected:
    void destroyOut() override;
    virtual void leave() = 0;
    virtual float secondsToLeave() const = 0;
    virtual std::string pandasFace() const = 0;
};

/// A caterpillar, which slips away behind the panda.
class PandaSlideGreenWorm : public Animal {
public:
    COMPONENT(PandaSlideGreenWorm, Animal)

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
class SurprisePoint : public Encounter {
public:
    COMPONENT(SurprisePoint, Component, anim)
    Ref<Animator> anim;
    void onCollision(Panda& panda) override;
};

/// Before the first things on the bamboo: the panda waits there until the child has tapped.
class PausePoint : public Encounter {
public:
    COMPONENT(PausePoint, Component)
    bool pauseBool = false;
    void onCollision(Panda& panda) override;
};

/// The bar fills while the panda is on its way. Then it has eaten enough.
class PandaSlideGame : public MiniGameManager {
public:
    MANAGER(PandaSlideGame, MiniGameManager, scenes, strips, panda, tapHand, fillBar, bar, transitTime, totalTime, lastPopUp,
            appleCountText, orangeCountText, leafParticle, entrySound, particleSound, journey)
    std::vector<Ref<Object>> scenes;  ///< the greeting and the slide
    std::vector<Ref<PassingStrip>> strips;
    Ref<Panda> panda;
    Ref<Object> tapHand;
    Ref<Sprite> fillBar;
    Ref<Object> bar;
    float transitTime = 2, totalTime = 40;
    Ref<Object> lastPopUp;
    Ref<CountingBasket> appleCountText, orangeCountText;
    Ref<Object> leafParticle;
    AudioClip entrySound, particleSound;
    Ref<Journey> journey;
    bool isFirstFill = false;  ///< the bar has begun to fill
    bool isFull = false;
    Event<> destroyEvent;

    void started() override;
    void playGame();
    void pauseGame(bool isHandShow);
    void setOrthographicSize(float step);
    void resetOrthographicSize();

private:
    void transitScene();
    void stopMovement(bool enable);
    void onGameEnd();
    void afterGameComplete();
    Routine popUp();

    void zoomTo(float size, float seconds);

    Tween filling, zoom;
    float defaultSize = 5, askedSize = 5;  ///< half the height of the view: at first, and as asked for last
};

}  // namespace panda_slide
