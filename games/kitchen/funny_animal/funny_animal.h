#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/game_frame/touch_each.h"
#include "core/hint_hand/helping_hand.h"
#include "core/pictures/souvenir.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/interface/button.h"
#include "engine/sprite.h"

namespace funny_animal {

enum class ThingKind { square, circle };

/// Something funny to wear, and what it does there: a pepper makes the animal breathe fire.
struct FunnyThing {
    Picture picture;
    std::vector<Picture> flies;  ///< out of it
    AudioClip sound;
    std::string state;  ///< what the animal does then
    Colour colour;      ///< that it takes
    Vec2 swelling;      ///< how much wider and taller it gets
    RECORD(FunnyThing, picture, flies, sound, state, colour, swelling)
};

/// A place on an animal for a thing of its kind: instead of an eye, an ear or the nose, or on its head.
class ThingSpot : public Component {
public:
    COMPONENT(ThingSpot, Component, objectType, replaces, size, outline)
    ThingKind objectType = ThingKind::circle;
    std::string replaces;  ///< the joint that is no longer seen
    float size = 0.5f;     ///< of any thing here
    Ref<Object> outline;

    void wear(const Picture& thing);
    /// What it wears does what it can.
    void act();
    bool isFilled() const { return bool(get<Sprite>()->picture); }
};

/// The body of an animal, with all that the child has put on it.
class AnimalBody : public Component {
public:
    COMPONENT(AnimalBody, Component, audioClip, child)
    AudioClip audioClip;
    Ref<Object> child;  ///< a clean one

    void playAnimation();
    /// The thing changes all of it for a moment.
    void change(const FunnyThing& thing);
    /// One of the things on it does what it can, each time the next.
    void actNext();
    void pressed() override;
    std::vector<Ref<ThingSpot>> spots() const { return object().allBelow<ThingSpot>(); }

private:
    size_t acts = 0;
};

/// A thing on its way from the tower to the animal. Anywhere else it falls; only tapped, it jumps there by itself.
class CarriedThing : public Drag {
public:
    COMPONENT(CarriedThing, Drag, objectType)
    ThingKind objectType = ThingKind::circle;
    void take(ThingKind type, const Picture& picture);
    void released() override;

private:
    void fit(ThingSpot& spot);
};

/// A thing in the tower. Each touch takes one more of it.
class ThingOffer : public Component {
public:
    COMPONENT(ThingOffer, Component)
    ThingKind objectType = ThingKind::circle;
    void offer(ThingKind type, const Picture& picture, float delay);
    void pressed() override;
};

/// A lever that is pulled or only touched: it swings back, and something happens.
class LeverWork : public Component {
public:
    COMPONENT(LeverWork, Component, minAngle, maxAngle, button)
    float minAngle = -40, maxAngle = 40;  ///< at rest it stands at the larger one
    Action button;
    bool isMouseDown = false;

    void started() override;
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    float fingerAngle() const;
    void springBack();
    float startAngle = 0;
};

/// Whoever hops out of the queue onto the stump gets a clock for an eye and a banana for an ear. There is no end, and nothing is
/// kept.
class SceneManagerFunnyAnimal : public MiniGameManager {
public:
    MANAGER(SceneManagerFunnyAnimal, MiniGameManager, dragObject, characterAnimals, topButtons, resetPopUp,
            onLeafAnimationTouchOffPanel, leafAnimator, machine, touchEach, souvenir, offers, roundThings, longThings)
    OPERATIONS(SceneManagerFunnyAnimal, callAnimals, onResetButtonClick, onResetPopupCloseButtonClick,
               onResetPopupTickButtonClick, nextThings)
    Ref<Object> dragObject;
    std::vector<Ref<Object>> characterAnimals;  ///< each holds a body
    Ref<Object> topButtons;
    Ref<Object> resetPopUp, onLeafAnimationTouchOffPanel;
    Ref<Animator> leafAnimator;
    Ref<Object> machine;  ///< the tower with its lever
    Ref<TouchEach> touchEach;
    Ref<Souvenir> souvenir;
    std::vector<Ref<ThingOffer>> offers;
    std::vector<FunnyThing> roundThings, longThings;

    Ref<Object> characterAnimalInstantiated;  ///< the one on the stump
    bool isQueueOpen = false;                 ///< whoever is touched is next
    bool hasFitted = false;

    void started() override;
    /// All animals queue for the stump.
    void callAnimals();
    void choose(const Ref<Object>& next);
    const FunnyThing& thingLike(const Picture& picture) const;
    void onResetButtonClick();
    void onResetPopupCloseButtonClick();
    void onResetPopupTickButtonClick();
    void nextThings();
    Ref<AnimalBody> animal() const;
    void admire();
    /// Shows where things of a kind fit.
    void activateDeactivateOutlines(bool status, ThingKind objectType);

private:
    bool isFinished(const Ref<Object>& one) const;
    void moveMachine(bool isHere);
    void lineUp();
    void standAside(const std::vector<Ref<Object>>& acrobats);
    Routine showOff();
    Routine dressAtOnce(Ref<AnimalBody> body);
    void perform(Ref<Object> body);
    void renew(const Ref<Object>& animal);
    Routine resetBehindLeaves();
    HelpingHand::Move nextMove() override;
    std::vector<Ref<Object>> finished;  ///< whose faces the child has made, the oldest first
    std::vector<Ref<Object>> invited;   ///< to the great show; they keep the face from there until it is their turn
    std::vector<Vec2> tower;            ///< the places in it that are still free, the lowest first
    Vec2 machinePlace;
    bool isBusy = false;
    int page = -1;
};

}  // namespace funny_animal
