#pragma once
#include <array>

#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/helping_hand.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/interface/button.h"
#include "engine/sprite.h"

namespace funny_animal {

enum class ThingKind { square, circle };

/// A place on an animal for a thing of its kind: instead of an eye, an ear or the nose, or on its head.
class ThingSpot : public Component {
public:
    COMPONENT(ThingSpot, Component, objectType, replaces, size, outline)
    ThingKind objectType = ThingKind::circle;
    std::string replaces;  ///< the joint that is no longer seen
    float size = 0.5f;     ///< of any thing here
    Ref<Object> outline;

    void wear(const Picture& thing);
    bool isFilled() const { return bool(get<Sprite>()->picture); }
};

/// The body of an animal, with all that the child has put on it.
class AnimalBody : public Component {
public:
    COMPONENT(AnimalBody, Component, audioClip, child)
    AudioClip audioClip;
    Ref<Object> child;  ///< a clean one

    void playAnimation();
    void pressed() override;
    std::vector<Ref<ThingSpot>> spots() const { return object().allBelow<ThingSpot>(); }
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

/// An animal from the drawer gets a clock for an eye and a banana for an ear. There is no end, and nothing is kept.
class FunnyAnimalGame : public MiniGameManager {
public:
    MANAGER(FunnyAnimalGame, MiniGameManager, dragObject, submenuPopup, characterAnimals, selectedAnimal, drawerUpButton,
            topDrawerButtons, resetPopUp, onLeafAnimationTouchOffPanel, leaf, offers, roundThings, longThings)
    OPERATIONS(FunnyAnimalGame, onAnimalMenuButtonClick, makeCharacterAnimal, openDrawer, playAnimation, onResetButtonClick,
               onResetPopupCloseButtonClick, onResetPopupTickButtonClick, nextThings)
    Ref<Object> dragObject;
    Ref<Object> submenuPopup;                   ///< the drawer; its first child glides
    std::vector<Ref<Object>> characterAnimals;  ///< each holds a body
    Ref<Object> selectedAnimal;                 ///< where the drawer shows the one that was picked
    Ref<Object> drawerUpButton, topDrawerButtons;
    Ref<Object> resetPopUp, onLeafAnimationTouchOffPanel;
    Ref<Animator> leaf;
    std::vector<Ref<ThingOffer>> offers;
    std::vector<Picture> roundThings, longThings;

    Ref<Object> characterAnimalInstantiated;  ///< the one that stands there
    Ref<Object> selectedAnimalTemplate;       ///< the one that was picked
    bool worldLock = false;                   ///< the drawer is gliding
    bool isDrawerOpen = false;
    bool hasChosen = false, hasPulled = false, hasFitted = false;  ///< what the child knows already

    void started() override;
    void onAnimalMenuButtonClick(int animal);
    void makeCharacterAnimal();
    void openDrawer();
    void playAnimation();
    void onResetButtonClick();
    void onResetPopupCloseButtonClick();
    void onResetPopupTickButtonClick();
    void nextThings();
    Ref<AnimalBody> animal() const;
    /// Shows where things of a kind fit.
    void activateDeactivateOutlines(bool status, ThingKind objectType);

private:
    void stepAside(Ref<Object> one);
    void stepForward(Ref<Object> one);
    std::array<Ref<Object>, 5> watching;  ///< beside the stump, each at its place
    void showPicked();
    Routine resetBehindLeaves();
    HelpingHand::Move nextMove() override;
    int page = -1;
};

}  // namespace funny_animal
