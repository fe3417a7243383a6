#pragma once
#include "engine/body.h"
#include "engine/sprite.h"
#include "games/mazes/tile_maze/maze_game.h"

namespace bumpy_car {

/// One of the cars that the child builds.
struct Car {
    Ref<Object> car;                    ///< its template
    std::vector<Vec2> places;           ///< for stickers, on its body
    std::vector<Ref<Object>> stickers;  ///< the stickers that lie in its maze
    RECORD(Car, car, places, stickers)
};

/// The stickers of a car. One that is dropped anywhere on it goes to the nearest free place.
class StickersOnCar : public FoundThingPlace {
public:
    COMPONENT(StickersOnCar, FoundThingPlace)
    std::vector<Ref<Sprite>> motifs;  ///< each on a disc, which is black while its place is free
    void makePlaces(const std::vector<Vec2>& places, const Ref<Object>& disc);
    bool takes(const FoundThing& item) const override;
    void take(FoundThing& item) override;
    /// Nothing is seen of places that stayed free.
    void finish();
    /// Wears the same as another car of its kind.
    void wearSameAs(const StickersOnCar& other);
};

/// A place on a car for one of its parts. It is black until that comes.
class Slot : public FoundThingPlace {
public:
    COMPONENT(Slot, FoundThingPlace)
    int kind = 0;
    std::vector<Ref<Visual>> sprites;
    bool isFull = false;
    bool takes(const FoundThing& item) const override { return !isFull && item.kind == kind; }
    void take(FoundThing& item) override;
};

/// A bumper car. It slides over the ice, bounces off the walls and knocks into others. A finger can carry it.
class BumperCar : public Component {
public:
    COMPONENT(BumperCar, Component, look, star, sound)
    Ref<Object> look, star;
    AudioClip sound;
    bool isStill = false;  ///< stands still until the next shake-up
    bool isHeld = false;

    void started() override { setOut(8, 13); }
    void pressed() override;
    void dragged() override;
    void released() override;
    void frame() override;
    void contactBegan(Collider& other) override;
    /// All cars that nobody holds set out anew.
    void goOnSliding();

private:
    void setOut(float slowest = 1.7f, float fastest = 5);
    void shakeUp();
    void bump(BumperCar& other);
    Vec2 offset;
    Call shaking;
};

/// The lift between two decks. Its floor comes for the car, goes along with it, and waits where that has left it.
class Lift : public Component {
public:
    COMPONENT(Lift, Component, platform)
    Ref<Object> platform;  ///< its template
    void started() override;
    void frame() override;

private:
    float way() const;  ///< up and down from its middle
};

/// A car collects stickers in a car park in winter. The child builds the next car and decorates it; at last all of them meet on
/// the ice.
class BumpyCar : public MazeGameManager {
public:
    MANAGER(BumpyCar, MazeGameManager, cars, part, garage, arena, arenaCar, ice, horn, disc)
    std::vector<Car> cars;
    Ref<Object> part;    ///< template of what carries a part of a car
    Ref<Object> disc;    ///< template of what lies below a sticker
    Ref<Object> garage;  ///< where the cars are built
    Ref<Object> arena, arenaCar;
    Ref<Sprite> ice;
    AudioClip horn;
    std::vector<Ref<StickersOnCar>> built;  ///< the cars that were built
    bool knowsCars = false;                 ///< the child has taken one on the ice
    Rect field;                             ///< where the middles of the bumper cars can be

    void started() override;

protected:
    HelpingHand::Move nextMove() override;
    std::vector<Ref<Object>> itemsOf(int level) override;
    void levelOpened() override;
    void mazeLeft() override;
    void levelDone() override { run(driveOff()); }
    void allDone() override { run(lastScene()); }

private:
    void packParts(const Car& car);
    void standShadow(const Car& car);
    Ref<Object> makePart(int id, std::vector<Ref<Object>> looks, Vec2 middle);
    Routine driveOff();
    Routine lastScene();
    void layRink();
    void placeCars();
    Ref<Object> store;  ///< where the parts of the next car are kept
    Ref<Object> walls;  ///< around the ice
};

}  // namespace bumpy_car
