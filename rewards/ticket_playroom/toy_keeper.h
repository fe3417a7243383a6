#pragma once
#include <nlohmann/json.hpp>

#include "core/scene_state/saveable.h"
#include "engine/kept.h"
#include "rewards/toys/toys.h"
#include "world/spot.h"

namespace ticket_playroom {

/// Balls stand on their lower edge, too, although their 0 0 is in their middle.
void standOnEdge(Movable& toy);

/// A place for one toy on a shelf.
class ShelfPlace : public Spot {
public:
    COMPONENT(ShelfPlace, Spot)
    ShelfPlace();

protected:
    void came(Movable& toy) override { standOnEdge(toy); }
};

/// What falls into it from above stays, as long as there is room.
class OpenSpot : public Spot {
public:
    COMPONENT(OpenSpot, Spot)
    void contactStays(Collider& other) override;

protected:
    float steep = 2;  ///< how much faster than sideways it falls, at least
};

/// Brings the toys that the child has, each to where it was, and keeps their places in a file. What else can be moved, the train
/// and the balls, is in `others`: it comes first, because toys ride on it. That list only grows at its end.
class ToyKeeper : public Manager, public Kept {
public:
    MANAGER(ToyKeeper, Manager, others)
    std::vector<Ref<Object>> others;

    /// None while the child does not have it.
    Ref<PlayroomToy> toy(int id) const { return toys.at(id); }
    /// A toy that was just won.
    Ref<PlayroomToy> add(int id, Vec2 place);

    void created() override;
    void started() override;
    void frame() override;
    void keep() override;

private:
    struct Place {
        struct Position {
            float x = 0, y = 0, z = 0;
            NLOHMANN_DEFINE_TYPE_INTRUSIVE_WITH_DEFAULT(Position, x, y, z)
        };
        struct Rotation {
            float x = 0, y = 0, z = 0, w = 0;
            NLOHMANN_DEFINE_TYPE_INTRUSIVE_WITH_DEFAULT(Rotation, x, y, z, w)
        };
        Position position;
        Rotation rotation;
        bool isKeptInSlot = false;
        SaveableEntity::ObjectLink attachedToCannon;  ///< any spot that holds it, the cannon or a seat
        NLOHMANN_DEFINE_TYPE_INTRUSIVE_WITH_DEFAULT(Place, position, rotation, isKeptInSlot, attachedToCannon)
        /// Where it is, and what holds it.
        void set(const Object& object);
        /// All others are zeros.
        bool isWritten() const { return rotation.w != 0 || rotation.z != 0; }
        Vec2 at() const { return {position.x, position.y}; }
        float turn() const;
    };
    static std::filesystem::path file();
    static std::vector<Place> firstPlaces();
    void load();
    static void put(Movable& thing, const Place& place);
    static Ref<Spot> slotFor(const Movable& thing, const Place& place);

    std::vector<Place> places;  ///< by the toys' numbers, then `others`; the file always has a thousand
    std::vector<Ref<PlayroomToy>> toys;
    bool isReady = false;
};

}  // namespace ticket_playroom
