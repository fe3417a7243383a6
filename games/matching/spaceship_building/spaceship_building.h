#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/sprite.h"

namespace spaceship_building {

class Part;

/// A place on the ship. It takes what has its picture and its colour.
class PartPlace : public Drop {
public:
    COMPONENT(PartPlace, Drop, plan, trim)
    Picture plan;  ///< shows where the part is missing; a place for a shape has none
    Picture trim;  ///< what lies on the part in its own colours

    void created() override;
    /// The part that belongs here, lying in its place.
    Ref<Part> makePart(Ref<Object> stage);
    void showPlan() { planned->show(); }
    /// It now shows what it was waiting for.
    void fill();

private:
    Ref<Object> trimmed, planned;
};

/// What has been built answers a tap.
class BuiltPart : public Component {
public:
    COMPONENT(BuiltPart, Component)
    void pressed() override;
};

/// A part of the ship, or a shape that is fixed to it.
class Part : public Drag {
public:
    enum class Type { shipPart, shape };
    COMPONENT(Part, Drag, kind)
    Type kind = Type::shipPart;

    bool fits(const PartPlace& place) const;
    void pressed() override;
    void released() override;

protected:
    void arrivedHome() override;
};

/// How large a part is while it waits beside the ship. In the hand it is as large as on the ship.
class WaitingSize : public Component {
public:
    COMPONENT(WaitingSize, Component, scale)
    Vec2 scale{1, 1};
    void started() override { scaleTo(this, scale, 0.2f); }
};

/// Follows the colour of a part of the ship.
class ColourFollower : public Component {
public:
    COMPONENT(ColourFollower, Component, followed)
    Ref<Sprite> followed;  ///< unless said otherwise the part that it lies on
    void started() override {
        if (!followed) followed = object().parent()->getAbove<Sprite>();
        after(0.1f, [this] { get<Sprite>()->colour = followed->colour; });
    }
};

/// One ship: it falls apart, and the child puts it together again.
class Spaceship : public Component {
public:
    COMPONENT(Spaceship, Component, shapesOnSpaceShip, shapes, monkey, rocket, anim, rocketEndPlace)
    std::vector<Ref<Sprite>> objectsPartsToAssignColour;  ///< all places of parts on the ship
    std::vector<Ref<Part>> parts;                         ///< made for them
    std::vector<Ref<Sprite>> shapesOnSpaceShip, shapes;   ///< three places, and what belongs there
    Ref<Object> monkey, rocket;
    Ref<Animator> anim;
    Vec2 rocketEndPlace;

    void started() override;
    void startGame();
    void nextElement() { bring(3, static_cast<int>(parts.size())); }
    void bringShapes();
    void partsMovementsAfterShake();
    /// The character answers to a right or a wrong move, if it is old enough.
    void react(bool isRight);

private:
    void createMultiOrSameColour();
    void setHandTutorial();
    void bring(int from, int to);
    void flyIn(Ref<Drag> item, int slot, float delay);
};

/// The character travels from one ship to the next.
class Voyage : public Component {
public:
    COMPONENT(Voyage, Component, bg, player, steps, playingObjects, isSideways)
    Ref<Object> bg, player;
    std::vector<Ref<Spaceship>> steps;
    std::vector<Ref<Object>> playingObjects;
    bool isSideways = false;

    void started() override { movements(0); }
    void movements(int stepsNo);
    /// A bubble holds what waits in a slot.
    void blowBubble(int slot);
    void popBubble(int slot);
    /// Their builder flies on, past both ships.
    void flyHome();

private:
    void arrived(int stepsNo);
    void shakeObject(int stepNo);
    Ref<Object> bubble(int slot) const;
    int shakeCounter = 0;
};

class SpaceshipBuildingGame : public MiniGameManager {
public:
    MANAGER(SpaceshipBuildingGame, MiniGameManager, allShape, blurredShapes, passengers, spaceShipColours, allGames, games, part,
            plan, trim, waitingSound, balloonFlySound, helloSound, cheerKidSound, spaceshipOpenSound, appearSound, boingSound,
            woodCrackSound, yaySound, noSound, carRunningSound, totalRound)
    std::vector<Vec2> pos;  ///< three places at the right edge
    std::vector<Picture> allShape, blurredShapes;
    std::vector<Picture> passengers;  ///< who looks out of the shapes
    Ref<Object> part, plan, trim;
    std::vector<Colour> spaceShipColours;
    Ref<Spaceship> currentShip;
    bool isSameColour = false;
    int counter = 0, gameNumber = 0, gameWinCount = 0, totalRound = 2;
    std::vector<Ref<Spaceship>> allGames;
    bool ifDragged = false;  ///< the child knows how it is done
    std::vector<Ref<Voyage>> games;
    AudioClip waitingSound, balloonFlySound, helloSound, cheerKidSound, spaceshipOpenSound, appearSound, boingSound,
        woodCrackSound, yaySound, noSound, carRunningSound;

    void started() override;
    void rightMove(Part::Type kind);
    using MiniGameManager::showHint;
    Voyage& voyage() const { return *games.at(gameNumber); }

protected:
    HelpingHand::Move nextMove() override;

private:
    void checkFirstStepWin();
    void checkSecondStepWin();
    void nextStage();
};

}  // namespace spaceship_building
