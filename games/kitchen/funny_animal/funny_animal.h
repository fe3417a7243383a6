#pragma once
#include <array>

#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/helping_hand.h"
#include "engine/animator.h"
#include "engine/sprite.h"

namespace funny_animal {

enum class ThingKind { square, circle };

/// A place on an animal for a thing of its kind: instead of an eye, an ear or the nose, or on its head.
class ThingSpot : public Component {
public:
    COMPONENT(ThingSpot, Component, kind, replaces, size, ring)
    ThingKind kind = ThingKind::circle;
    std::string replaces;  ///< the joint that is no longer seen
    float size = 0.5f;     ///< of any thing here
    Ref<Object> ring;
    bool isAwaiting = false;  ///< a thing is jumping there

    void wear(const Picture& thing);
    bool isFilled() const { return bool(get<Sprite>()->picture); }
    bool isFree() const { return !isFilled() && !isAwaiting; }
};

/// The body of an animal, with all that the child has put on it.
class AnimalBody : public Component {
public:
    COMPONENT(AnimalBody, Component, voice, clean)
    AudioClip voice;
    Ref<Object> clean;  ///< a clean one

    void laugh();
    void pressed() override;
    std::vector<Ref<ThingSpot>> spots() const { return object().allBelow<ThingSpot>(); }
    /// For a thing that was only tapped: a free one, as long as there is one.
    Ref<ThingSpot> nextSpot(ThingKind kind) const;
};

/// A thing on its way from the tower to the animal. Anywhere else it falls; only tapped, it jumps there by itself.
class CarriedThing : public Drag {
public:
    COMPONENT(CarriedThing, Drag, kind)
    ThingKind kind = ThingKind::circle;
    void take(ThingKind type, const Picture& picture);
    void released() override;

private:
    Ref<ThingSpot> nearestSpot() const;
    void fit(ThingSpot& spot);
    void fall();
};

/// A thing in the tower. Each touch takes one more of it.
class ThingOffer : public Component {
public:
    COMPONENT(ThingOffer, Component)
    ThingKind kind = ThingKind::circle;
    void offer(ThingKind type, const Picture& picture, float delay);
    void pressed() override;
};

/// A lever that is pulled or only touched: it swings back, and something happens.
class Lever : public Component {
public:
    COMPONENT(Lever, Component, minAngle, maxAngle, onPull)
    float minAngle = -40, maxAngle = 40;  ///< at rest it stands at the larger one
    Action onPull;
    bool isHeld = false;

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
    MANAGER(FunnyAnimalGame, MiniGameManager, thingTemplate, drawer, animals, pickedPlace, tickButton, buttons, question, curtain,
            offers, roundThings, longThings)
    OPERATIONS(FunnyAnimalGame, pickAnimal, closeDrawer, openDrawer, laugh, askToReset, keepAnimal, resetAnimal, nextThings)
    Ref<Object> thingTemplate;
    Ref<Object> drawer;                ///< the drawer; its first child glides
    std::vector<Ref<Object>> animals;  ///< each holds a body
    Ref<Object> pickedPlace;           ///< where the drawer shows the one that was picked
    Ref<Object> tickButton, buttons;
    Ref<Object> question, curtain;
    std::vector<Ref<ThingOffer>> offers;
    std::vector<Picture> roundThings, longThings;

    Ref<Object> standing;  ///< on the stump; none at first
    Ref<Object> picked;    ///< in the drawer
    bool isDrawerGliding = false, isDrawerOpen = false;
    bool hasChosen = false, hasPulled = false, hasFitted = false;  ///< what the child knows already

    void started() override;
    void pickAnimal(int animal);
    void closeDrawer();
    void openDrawer();
    void laugh();
    void askToReset();
    void keepAnimal();
    void resetAnimal();
    void nextThings();
    Ref<AnimalBody> animal() const;
    /// Shows where things of a kind fit.
    void showRings(bool shown, ThingKind kind);

private:
    void stepAside(Ref<Object> one);
    void stepForward(Ref<Object> one);
    void showPicked();
    Routine resetBehindLeaves();
    HelpingHand::Move nextMove() override;
    std::array<Ref<Object>, 7> watching;  ///< beside the stump, each at its place
    int page = -1;
};

}  // namespace funny_animal
