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
    virtual void meet(Panda& panda) = 0;
};

/// The panda stays in its place while the bamboo glides past. Each tap sends it to the other side.
class Panda : public Component {
public:
    COMPONENT(Panda, Component, track, anim, mouth, tapSound, sleepSound)
    Ref<PassingStrip> track;
    Ref<Animator> anim;
    float speed = 1.5f;
    bool canTap = false;
    Ref<Object> mouth;
    float size = 0.8f;
    int appleCount = 0, orangeCount = 0;
    AudioClip tapSound, sleepSound;

    void frame() override;
    void contactBegan(Collider& other) override;
    void grow();
    void shrink();
    void waitForTap();
    void stumble();
    void recover();
    void fallAsleep();

private:
    void changeSide();
    void setSpeed(float now);
};

/// Endless scenery or bamboo: the piece that has gone out on the left comes in again on the right.
class PassingStrip : public Component {
public:
    COMPONENT(PassingStrip, Component, speed)
    float speed = 1.5f;
    bool isStill = true;

    void started() override;
    void frame() override;

private:
    float stickLength = 0;
};

/// A piece of bamboo with what sits on it.
class Bamboo : public Component {
public:
    enum Kind { empty, first, second, random };
    COMPONENT(Bamboo, Component, leaves, animals, foods, upperPlaces, lowerPlaces, layout)
    std::vector<Ref<Object>> leaves;
    std::vector<Ref<Object>> animals;  ///< for the upper and for the lower side
    std::vector<Ref<Object>> foods;
    std::vector<Ref<Object>> upperPlaces, lowerPlaces;
    Kind layout = empty;       ///< the first ones teach
    int foodBeforeAnimal = 1;  ///< so much food comes before the next obstacle

    void started() override;
    void refill();

private:
    void teach(const std::vector<Ref<Object>>& points);
    void fill();
    Ref<Object> spawn(Ref<Object> what, Ref<Object> point);

    std::vector<Ref<Object>> sitters;
};

/// Leaves the bamboo when the game is over.
class Sitter : public Encounter {
public:
    void started() override;

protected:
    virtual void fallOff() = 0;
};

class Food : public Sitter {
public:
    COMPONENT(Food, Component, isApple, eatSound)
    bool isApple = false;
    AudioClip eatSound;

    void meet(Panda& panda) override;

protected:
    void fallOff() override;
};

/// An animal that is in the way, and as startled as the panda when they meet.
class Animal : public Sitter {
public:
    COMPONENT(Animal, Component, anim, sound)
    Ref<Animator> anim;
    AudioClip sound;

    void meet(Panda& panda) override;

protected:
    void fallOff() override;
    virtual void leave() = 0;
    virtual float secondsToLeave() const = 0;
    virtual std::string pandasFace() const = 0;
};

/// A caterpillar, which slips away behind the panda.
class Caterpillar : public Animal {
public:
    COMPONENT(Caterpillar, Animal)

protected:
    void leave() override;
    float secondsToLeave() const override { return 2; }
    std::string pandasFace() const override { return "bumped"; }
};

/// A snail, which lets go.
class Snail : public Animal {
public:
    COMPONENT(Snail, Animal)

protected:
    void leave() override;
    float secondsToLeave() const override { return 3.5f; }
    std::string pandasFace() const override { return "dizzy"; }
};

/// Before an animal: it sees the panda coming.
class SurprisePoint : public Encounter {
public:
    COMPONENT(SurprisePoint, Component, anim)
    Ref<Animator> anim;
    void meet(Panda& panda) override;
};

/// Before the first things on the bamboo: the panda waits there until the child has tapped.
class PausePoint : public Encounter {
public:
    COMPONENT(PausePoint, Component)
    bool isWaiting = false;
    void meet(Panda& panda) override;
};

/// The bar fills while the panda is on its way. Then it has eaten enough.
class PandaSlideGame : public MiniGameManager {
public:
    MANAGER(PandaSlideGame, MiniGameManager, scenes, strips, panda, tapHand, fillBar, bar, endPanel, apples, oranges,
            fallingLeaves, entrySound, leavesSound, slideMusic, journey)
    std::vector<Ref<Object>> scenes;  ///< the greeting and the slide
    std::vector<Ref<PassingStrip>> strips;
    Ref<Panda> panda;
    Ref<Object> tapHand;
    Ref<Sprite> fillBar;
    Ref<Object> bar;
    Ref<Object> endPanel;
    Ref<CountingBasket> apples, oranges;
    Ref<Object> fallingLeaves;
    AudioClip entrySound, leavesSound, slideMusic;
    Ref<Journey> journey;
    bool isFull = false;
    Event<> onFull;

    void started() override;
    void playGame();
    void pauseGame(bool showsHand);
    void widenView(float step);
    void resetView();

private:
    void beginSlide();
    void setStill(bool areStill);
    Routine finish();
    void zoomTo(float size, float seconds);

    Tween filling, zoom;
    float defaultSize = 5, askedSize = 5;  ///< half the height of the view: at first, and as asked for last
};

}  // namespace panda_slide
