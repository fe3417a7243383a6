#include "engine/figure.h"
#include "town/airport/airport.h"
#include "town/beach/beach.h"
#include "town/fields/fields.h"
#include "town/space_centre/alien_ship.h"
#include "town/space_centre/rocket.h"
#include "world/creature.h"
#include "world/fishing.h"
#include "world/region_play.h"
#include "world/world.h"

namespace {

Ref<Object> part(const char* region, const char* path) { return findObject(region)->child(path); }
Ref<Spot> spot(const char* region, const char* path) { return part(region, path)->get<Spot>(); }
Ref<Movable> dog() {
    for (auto& one : findAll<Animal>(true))
        if (one->get<Figure>()->figureName() == "dog") return one;
    return nullptr;
}
Ref<Movable> lotta() {
    for (auto& one : findAll<Person>(true))
        if (one->get<Figure>()->figureName() == "lotta") return one;
    return nullptr;
}
void away(const Ref<Movable>& thing) {
    if (thing) thing->lieAt({World::instance->to.x - 40, -3});
}

/// Something in the town that works for a while.
struct Work {
    const char* name;
    std::function<void(Play&)> begin;
    std::function<void()> rob;
    std::function<bool()> isReady;  ///< for the next one
    float seenFrom = 0;             ///< where a finger begins it: it finds only what is in view
};

const std::vector<Work>& works() {
    static const std::vector<Work> all{
        {"treasure box",
         [](Play&) {
             auto box = findFirst<beach::TreasureBox>();
             for (auto& key : findAll<beach::TreasureKey>())
                 if (box->wants(*key)) return key->putInto(*box);
         },
         [] {},
         [] {
             auto box = findFirst<beach::TreasureBox>();
             return std::ranges::any_of(findAll<beach::TreasureKey>(), [&](auto& key) { return box->wants(*key); });
         }},
        {"fishing", [](Play&) { lotta()->putInto(*findFirst<FishingSeat>()); }, [] { away(lotta()); },
         [] { return !findFirst<FishingRod>()->spot() && !findFirst<FishingRod>()->isFalling(); }},
        {"bird food", [](Play& game) { game.tap(findFirst<FoodPacketForBirds>()); },
         [] {
             for (auto& heap : findAll<Grains>())
                 if (auto bird = heap->first()) bird->letGo();
         },
         [] {
             auto packet = findFirst<FoodPacketForBirds>();
             return findAll<Grains>().empty() && distance(packet->position(), findObject("Fields")->position()) < 4;
         },
         161},
        {"luggage belt", [](Play&) { lotta()->putInto(*spot("Airport", "Luggage/Tray1")); }, [] { away(lotta()); },
         [] { return spot("Airport", "Luggage/Tray1")->first() && part("Airport", "Luggage/Tray1")->isShown(); }},
        {"helicopter",
         [](Play&) {
             auto helicopter = findFirst<airport::Helicopter>();
             helicopter->lift();
             helicopter->object().setPosition(helicopter->position() + Vec2{8, 2});
             helicopter->letGo();
         },
         [] { away(findObject("Helicopter")->child("Seat")->get<Spot>()->first()); },
         [] {
             return !findFirst<airport::Helicopter>()->isFalling() &&
                    findObject("Helicopter")->child("Seat")->get<Spot>()->wants(*lotta());
         }},
        {"plane", [](Play&) { findFirst<airport::Plane>()->takeOff(); }, [] {},
         [] { return !findFirst<airport::Plane>()->isFlying() && spot("Airport", "Plane/Seat")->wants(*lotta()); }},
        {"rocket",
         [](Play& game) {
             game.tap(findFirst<space_centre::RocketPlatform>()->position() + Vec2{1.2f, 0.9f});
         },
         [] {
             for (auto& battery : findFirst<space_centre::BatteryRack>()->battery()) away(battery);
         },
         [] {
             auto platform = findFirst<space_centre::RocketPlatform>();
             return !platform->isBusy() && platform->current->seat->wants(*lotta());
         },
         207},
        {"strangers",
         [](Play& game) {
             dog()->putInto(*spot("SpaceCentre", "Stage/Place"));
             game.tap(findFirst<space_centre::AlienShipButton>());
         },
         [] { away(dog()); },
         [] {
             return !findFirst<space_centre::AlienShipButton>()->isBusy() && spot("SpaceCentre", "Stage/Place")->wants(*dog());
         },
         214},
        {"stone tube", [](Play&) {}, [] { away(spot("SpaceCentre", "Tube/S1")->first()); },
         [] { return bool(spot("SpaceCentre", "Tube/S1")->first()); }},
    };
    return all;
}

void begin(const Work& work, Play& game) {
    if (work.seenFrom > 0) mainCamera()->setPosition({work.seenFrom, 0});
    game.wait(0.1f);
    work.begin(game);
}

}  // namespace

/// Robbed, saved and put aside in the middle of its work.
TEST(Machines, TakeTheNextThingWhateverHappens) {
    Play game("citygame");
    game.wait(5);
    for (auto& work : works()) {
        SCOPED_TRACE(work.name);
        begin(work, game);
        game.wait(1.2f);
        World::instance->keep();
        putAside("citygame");
        game.wait(2);
        takeBack("citygame");
        work.rob();
        game.waitFor(work.isReady, 30);
    }
    // And all of them at once, when the child goes and comes back.
    for (auto& work : works()) begin(work, game);
    openScene("citygame");
    game.wait(1);
    for (auto& work : works()) {
        SCOPED_TRACE(work.name);
        work.rob();
        game.waitFor(work.isReady, 30);
    }
}
