#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/helping_hand.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/interface/button.h"
#include "engine/sprite.h"

namespace funny_animal {

enum class Type { squre, circle };

/// A place on an animal for a thing of its kind: instead of an eye, an ear or the nose, or on its head.
class DropObjects : public Component {
public:
    COMPONENT(DropObjects, Component, objectType, replaces, size, outline)
    Type objectType = Type::circle;
    std::string replaces;  ///< the joint that is no longer seen
    float size = 0.5f;     ///< of any thing here
    Ref<Object> outline;

    void wear(const Picture& thing);
    bool isFilled() const { return bool(get<Sprite>()->picture); }
};

/// The body of an animal, with all that the child has put on it.
class CharacterAnimal : public Component {
public:
    COMPONENT(CharacterAnimal, Component, audioClip, child)
    AudioClip audioClip;
    Ref<Object> child;  ///< a clean one

    void PlayAnimation();
    void pressed() override;
    std::vector<Ref<DropObjects>> spots() const { return object().allBelow<DropObjects>(); }
};

/// A thing on its way from the tower to the animal. Anywhere else it falls.
class DragObjects : public Drag {
public:
    COMPONENT(DragObjects, Drag, objectType)
    Type objectType = Type::circle;
    void take(Type type, const Picture& picture);
    void released() override;
};

/// A thing in the tower. Each touch takes one more of it.
class ThingOffer : public Component {
public:
    COMPONENT(ThingOffer, Component)
    Type objectType = Type::circle;
    void offer(Type type, const Picture& picture, float delay);
    void pressed() override;
};

/// A lever that is pulled or only touched: it swings back, and something happens.
class LiverWork : public Component {
public:
    COMPONENT(LiverWork, Component, minAngle, maxAngle, button)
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
class SceneManagerFunnyAnimal : public MiniGameManager {
public:
    MANAGER(SceneManagerFunnyAnimal, MiniGameManager, dragObject, submenuPopup, characterAnimals, selectedAnimal, drowerUpButton,
            topDrawerButtons, resetPopUp, onLeafAnimationTouchOffPanel, leafAniamtor, offers, roundThings, longThings)
    OPERATIONS(SceneManagerFunnyAnimal, OnAnimalMenuButtonClick, InstantiateCharacterAnimal, OpenDrawer, PlayAnimation,
               OnResetButtonClick, OnResetPopupCloseButtonClick, OnResetPopupTickButtonClick, NextThings)
    Ref<Object> dragObject;
    Ref<Object> submenuPopup;                   ///< the drawer; its first child glides
    std::vector<Ref<Object>> characterAnimals;  ///< each holds a body
    Ref<Object> selectedAnimal;                 ///< where the drawer shows the one that was picked
    Ref<Object> drowerUpButton, topDrawerButtons;
    Ref<Object> resetPopUp, onLeafAnimationTouchOffPanel;
    Ref<Animator> leafAniamtor;
    std::vector<Ref<ThingOffer>> offers;
    std::vector<Picture> roundThings, longThings;

    Ref<Object> characterAnimalInstantiated;  ///< the one that stands there
    Ref<Object> selectedAnimalPrafab;         ///< the one that was picked
    bool disbleClickOnScreen = false;         ///< the drawer is gliding
    bool isDrawerOpen = false;
    bool hasChosen = false, hasFitted = false;

    void started() override;
    void OnAnimalMenuButtonClick(int animal);
    void InstantiateCharacterAnimal();
    void OpenDrawer();
    void PlayAnimation();
    void OnResetButtonClick();
    void OnResetPopupCloseButtonClick();
    void OnResetPopupTickButtonClick();
    void NextThings();
    Ref<CharacterAnimal> animal() const;
    /// Shows where things of a kind fit.
    void ActiveDeactiveOutlines(bool status, Type objectType);

private:
    void showPicked();
    Routine resetBehindLeaves();
    HelpingHand::Move nextMove() override;
    int page = -1;
};

}  // namespace funny_animal
