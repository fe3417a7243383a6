#pragma once
#include "core/game_frame/counting_basket.h"
#include "core/game_frame/meal.h"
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

/// The panda stays in its place while the bamboo glides past. Each tap sends it to the other side, and those who follow it.
class Panda : public Component {
public:
    COMPONENT(Panda, Component, track, anim, friends, boards, animationSpeed, mouthPos, tapSound, sleepSound)
    Ref<PassingStrip> track;
    Ref<Animator> anim;
    std::vector<Ref<Animator>> friends;  ///< hop on behind it, the first one soon
    std::vector<Ref<Object>> boards;     ///< what they all roll on where it goes downhill
    float animationSpeed = 1.5f;
    bool stopMove = false;  ///< taps count
    Ref<Object> mouthPos;
    float characterSize = 0.8f;
    int appleCount = 0, orangeCount = 0;
    AudioClip tapSound, sleepSound;

    void frame() override;
    void contactBegan(Collider& other) override;
    void flipCharacter();
    void changeSide();
    void somersault();
    void increaseSize();
    void decreaseSize();
    void characterMove(float endPos, float time);
    /// Waits for a tap.
    void pauseCharacter();
    void goOn();
    /// With all who follow it.
    void perform(const std::string& movement);
    void bite() { anim->play(isRolling ? "panda_bite" : "panda_munch"); }
    void welcome(size_t next);
    void roll();
    void pauseGameAfterCollisionObstacle();
    void playGameAfterCollisionObstacle();
    void complete();

private:
    void setCharacterSize(float size);
    void setSpeed(float speed);
    float goal = 0;         ///< where it is on its way to
    bool isHeldUp = false;  ///< before it has got there
    bool isRolling = false;
};

/// Endless scenery or bamboo: the piece that has gone out on the left comes in again on the right.
class PassingStrip : public Component {
public:
    COMPONENT(PassingStrip, Component, moveSpeed)
    float moveSpeed = 1.5f;
    float hurry = 1;  ///< so many times as fast, for a while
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
    COMPONENT(PandaSlideBamboo, Component, pole, allBambooLeaf, allObstaclePrefab, allFoodPrefab, allUpperSpawnPos,
              allDownSpawnPos, layout)
    Ref<Sprite> pole;
    std::vector<Ref<Object>> allBambooLeaf;
    std::vector<Ref<Object>> allObstaclePrefab;  ///< for the upper and for the lower side, two for each place of the journey
    std::vector<Ref<Object>> allFoodPrefab;
    std::vector<Ref<Object>> allUpperSpawnPos, allDownSpawnPos;
    Kind layout = empty;           ///< the first ones teach
    int obstacleSpawnTrackId = 1;  ///< so much food comes before the next obstacle

    void started() override;
    void resetBamboo();
    /// In its middle, with room around it.
    void carry(Ref<Object> trick);

private:
    void setRandomLeaf();
    void firstTimeSetObstacle();
    void foodSpawnFirstTime(const std::vector<Ref<Object>>& points);
    void spawnFoodAndObstacle();
    Ref<Object> spawn(Ref<Object> what, Ref<Object> point);

    std::vector<Ref<Object>> allObstacle;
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
    COMPONENT(SurprisePoint, Component)
    void onCollision(Panda& panda) override;
};

/// Sits on the pole, one in each place of the journey. All stop there until the child touches it, and then something great
/// happens to them.
class Trick : public Encounter {
public:
    COMPONENT(Trick, Component, sound)
    AudioClip sound;
    bool isWaiting = false;

    void started() override;
    void onCollision(Panda& panda) override;
    void frame() override;

protected:
    virtual Routine happen(Ref<Panda> panda) = 0;

private:
    Routine setOff();
};

/// Pulls them along, faster than anything else.
class PullingRocket : public Trick {
public:
    COMPONENT(PullingRocket, Trick, jet)
    Ref<Object> jet;

protected:
    Routine happen(Ref<Panda> panda) override;
};

/// Before the first things on the bamboo: the panda waits there until the child has tapped.
class PausePoint : public Encounter {
public:
    COMPONENT(PausePoint, Component)
    bool pauseBool = false;
    void onCollision(Panda& panda) override;
};

/// A place in the sky where they all play with something huge, until every star there is awake.
class Ride : public Component {
public:
    COMPONENT(Ride, Component, train, stars, inSky, chime, patience)
    Ref<Object> train;
    std::vector<Ref<Object>> stars;  ///< each lights up what is below it
    Ref<Object> inSky;               ///< the same thing far away, until they are there
    AudioClip chime;
    float patience = 4;  ///< seconds until they go on by themselves

    bool areAllLit() const;

protected:
    static bool isLit(const Ref<Object>& star) { return star->child(0)->isShown(); }
    void light(Ref<Object> star);
    /// Once a frame: nobody has touched it for long. The hand comes back before.
    bool isOutOfPatience();
    /// Those near the train, which has turned about the middle. `zero` is the direction in which it began.
    void lightPassed(float zero);
    float waited = 0;
};

/// They slide round the sun with the finger. A tap gives them a push.
class SunRide : public Ride {
public:
    COMPONENT(SunRide, Ride)
    void pressed() override;
    void dragged() override;
    void released() override;
    void frame() override;

private:
    float fingerAngle() const;
    void slide(float degrees);
    float before = 0, speed = 0;  ///< degrees, and degrees a second
    bool isHeld = false;
};

/// They bounce on a giant fruit, each time up to the sleeper that is nearest to the finger.
class FruitRide : public Ride {
public:
    COMPONENT(FruitRide, Ride, fruit, juice, bounce)
    Ref<Object> fruit, juice;
    AudioClip bounce;
    void pressed() override;
    void frame() override;

private:
    void chooseNear(Vec2 place);
    Routine leap();
    Ref<Object> next;  ///< where they leap now, or as soon as they are back
    bool isUp = false;
};

/// They swing from the moon, higher with every touch.
class MoonRide : public Ride {
public:
    COMPONENT(MoonRide, Ride, swish)
    AudioClip swish;
    void pressed() override;
    void frame() override;

private:
    void push();
    float speed = 0;  ///< degrees a second
};

/// The bar fills while the panda is on its way. Then it has eaten enough.
class SceneManagerPandaSlide : public MiniGameManager {
public:
    MANAGER(SceneManagerPandaSlide, MiniGameManager, allScene, strips, panda, tapHand, fillBar, bar, transitTime, totalTime,
            lastPopUp, appleCountText, orangeCountText, leafParticle, entrySound, particleSound, journey, meal, poles, tilts,
            rocket, rides)
    std::vector<Ref<Object>> allScene;  ///< the greeting and the slide
    std::vector<Ref<PassingStrip>> strips;
    Ref<Panda> panda;
    Ref<Object> tapHand;
    Ref<Sprite> fillBar;
    Ref<Object> bar;
    float transitTime = 2, totalTime = 40;
    Ref<Object> lastPopUp;
    Ref<CountingBasket> appleCountText, orangeCountText;
    Ref<Meal> meal;
    Ref<Object> leafParticle;
    AudioClip entrySound, particleSound;
    Ref<Journey> journey;
    std::vector<Ref<Ride>> rides;  ///< one in each place of the journey
    std::vector<Picture> poles;    ///< what the panda is on, in each place of the journey,
    std::vector<float> tilts;      ///< and how steep it is: down to the right, in degrees
    Ref<Object> rocket;            ///< waits for the child in the last one
    bool isFirstFill = false;      ///< the bar has begun to fill
    bool isFull = false;
    Event<> destroyEvent;

    void started() override;
    void playGame();
    void pauseGame(bool isHandShow);
    void setOrthographicSize(float step);
    void resetOrthographicSize();
    size_t placeOfJourney() const { return place; }
    /// All rushes by, so many times as fast as usual; with 1 it stops again.
    void hurry(float times);

private:
    void transitScene();
    void stopMovement(bool enable);
    void travel(float share);
    void layOutTrick();
    void onGameEnd();
    void afterGameComplete();
    Routine enjoy(Ref<Ride> ride);
    Routine rideOnTheWay(Ref<Ride> ride);
    Routine rideAtTheEnd();
    void setBambooShown(bool isShown);
    Routine popUp();

    void zoomTo(float size, float seconds);

    size_t place = 0;       ///< of the journey
    bool isRiding = false;  ///< in the sky, which needs a view of its own
    Tween filling, zoom;
    float defaultSize = 5, askedSize = 5;  ///< half the height of the view: at first, and as asked for last
};

}  // namespace panda_slide
