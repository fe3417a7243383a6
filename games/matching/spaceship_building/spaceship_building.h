#pragma once
#include "core/drag/belonging.h"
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
    void started() override {}  // a place for a shape has not grown yet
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
class Part : public Belonging<PartPlace> {
public:
    enum class Type { shipPart, shape };
    COMPONENT(Part, Belonging<PartPlace>, kind)
    Type kind = Type::shipPart;
    Ref<Object> bubble;  ///< it waits there, at the right edge of any screen

    bool fits(const PartPlace& place) const override;
    void pressed() override;
    void frame() override;

protected:
    void placed(Ref<PartPlace> place) override;
    Vec2 reach() const override { return {1, 1}; }
    void arrivedHome() override;
};

/// While a part waits beside the ship it is small enough for its bubble. In the hand it is as large as on the ship.
class WaitingSize : public Component {
public:
    COMPONENT(WaitingSize, Component)
    void started() override;
    void fitBubble();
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
    COMPONENT(Spaceship, Component, holes, shapes, builder, ship, leavesTo, isQuiet)
    std::vector<Ref<Sprite>> places;         ///< of all its parts
    std::vector<Ref<Part>> parts;            ///< made for them
    std::vector<Ref<Sprite>> holes, shapes;  ///< three places, and what belongs there
    Ref<Object> builder, ship;
    Vec2 leavesTo;
    bool isQuiet = false;  ///< it has no engine

    void started() override;
    void fallApart();
    /// The first parts, and then all others.
    void bringFirst();
    void bringOthers();
    void bringShapes();
    Routine takeOff();

private:
    void dye();
    void bring(size_t from, size_t to);
    void flyIn(Ref<Part> item, int slot, float delay);
};

/// The builder travels from one ship to the next.
class Voyage : public Component {
public:
    COMPONENT(Voyage, Component, way, builder, ships, tray, isSideways)
    Ref<Object> way, builder;
    std::vector<Ref<Spaceship>> ships;
    Ref<Object> tray;  ///< three bubbles, for what waits
    bool isSideways = false;

    void started() override;
    Routine travelTo(int stop);
    Routine flyHome();

private:
    static float besideShip();
    bool isGoingHome = false;
};

class SpaceshipBuildingGame : public MiniGameManager {
public:
    MANAGER(SpaceshipBuildingGame, MiniGameManager, shapePictures, hollowPictures, passengers, colours, voyages, part, plan, trim,
            rattleSound, thoughtSound, helloSound, cheerSound, startSound, partSound, boingSound, crackSound, yaySound, noSound,
            engineSound)
    std::vector<Picture> shapePictures, hollowPictures;
    std::vector<Picture> passengers;  ///< who looks out of the shapes
    Ref<Object> part, plan, trim;
    std::vector<Colour> colours;
    bool isSameColour = false;  ///< the next ship has one colour
    int placed = 0;             ///< parts, and then shapes
    std::vector<Ref<Voyage>> voyages;
    Ref<Voyage> voyage;  ///< the one of this play
    AudioClip rattleSound, thoughtSound, helloSound, cheerSound, startSound, partSound, boingSound, crackSound, yaySound, noSound,
        engineSound;

    void started() override;
    void rightMove(Part::Type kind);
    void showFirstMove();
    Spaceship& ship() const { return *voyage->ships.at(roundCount); }

private:
    Routine finishShip();
};

}  // namespace spaceship_building
