#include "town/airport/airport.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/play.h"
#include "world/world.h"

namespace {

struct Airport : testing::Test {
    Play game{"citygame"};
    Vec2 middle = findObject("Luggage")->position();
    Airport() { look(0); }
    void look(float x, float y = 0) { mainCamera()->setPosition({middle.x + x, y}); }
    static Ref<Person> somebody(const char* figure) {
        for (auto& one : findAll<Person>())
            if (one->get<Figure>()->figureName() == figure && !one->spot()) return one;
        return nullptr;
    }
    /// The tray in the middle of what is seen.
    Ref<Spot> tray() {
        Ref<Spot> best;
        game.waitFor([&] {
            for (auto& one : game.all<airport::LuggageTray>())
                if (std::abs(one->position().x - middle.x + 2.2f) < 0.2f) best = one;
            return bool(best);
        });
        return best;
    }
};

}  // namespace

TEST_F(Airport, TheBeltShowsBonesPutsPeopleOffAndBringsNewBags) {
    auto panda = somebody("panda");
    game.wait(2);  // until each tray has its bag
    auto slot = tray();
    auto bag = slot->first();
    ASSERT_TRUE(bag);
    game.drag(panda, slot->position() + Vec2{0, 0.6f});
    ASSERT_EQ(panda->spot(), slot);
    auto bones = [&] {
        for (auto& one : game.all<Figure>())
            if (one->figureName() == "skeleton") return true;
        return false;
    };
    EXPECT_FALSE(bones());
    game.waitFor(bones, 6);
    game.waitFor([&] { return !panda->spot() && !panda->isFalling(); }, 12);
    game.waitFor([&] { return slot->object().isActive() && slot->first(); }, 12);
    EXPECT_NE(slot->first(), bag) << "the bag that was pushed off lies on the street";
    slot = tray();
    bag = slot->first();
    game.drag(bag, middle + Vec2{-2, -2});
    game.wait(0.1f);
    EXPECT_TRUE(slot->first() && slot->first() != bag) << "the next one at once";
}

TEST_F(Airport, WhoeverComesUpFirstSteersAndTheNextOneIsPushedOff) {
    look(8);
    auto stairs = game.first<airport::Escalator>();
    auto seat = game.first<airport::EscalatorControls>()->seat;
    auto ride = [&](const Ref<Movable>& who) {
        Ref<Spot> step;
        game.waitFor([&] {
            for (auto& one : stairs->slots)
                if (one->object().isActive() && !one->first() && one->position().y < 0) step = one;
            return bool(step);
        });
        who->putInto(*step);
        game.waitFor([&] { return who->spot() != step && !who->isFalling(); }, 12);
    };
    auto panda = somebody("panda");
    ride(panda);
    EXPECT_EQ(panda->spot(), seat);
    auto dog = game.first<Animal>();
    ride(dog);
    EXPECT_FALSE(dog->spot());
    EXPECT_EQ(panda->spot(), seat);
    game.tap(findObject("Tower")->child("Way"));
    EXPECT_FALSE(stairs->goesUp());
    ride(dog);
    EXPECT_FALSE(dog->spot()) << "down below";
}

TEST_F(Airport, EverythingThatFliesComesHomeWithWhoeverSitsInIt) {
    look(5);
    auto plane = game.first<airport::Plane>();
    auto pilot = plane->seats[0]->first();
    Vec2 parked = plane->position();
    game.drag(plane, plane->position() + Vec2{-2, 1.4f});
    EXPECT_TRUE(plane->isFlying());
    Vec2 before = plane->position(), size = plane->object().scale();
    auto isBack = [&] {
        EXPECT_LT(distance(plane->position(), std::exchange(before, plane->position())), 0.5f) << "a child may follow it";
        EXPECT_LT(distance(plane->object().scale(), std::exchange(size, plane->object().scale())), 0.1f);
        return !plane->isFlying();
    };
    game.waitFor(isBack, 30);
    EXPECT_EQ(pilot->spot(), plane->seats[0]);
    EXPECT_LT(distance(plane->position(), parked), 0.01f);
    EXPECT_TRUE(plane->seats[0]->isOpen);

    look(3, 6);
    auto helicopter = game.first<airport::Helicopter>();
    Vec2 pad = helicopter->position();
    auto rider = helicopter->load().at(0);
    game.drag(Vec2{pad.x - 1, pad.y + 1}, findObject("Airport")->child("Balloon")->get<Movable>()->load().at(0));
    EXPECT_TRUE(helicopter->isFalling()) << "nobody holds a helicopter";
    game.waitFor([&] { return !helicopter->isFalling(); }, 8);
    EXPECT_LT(distance(helicopter->position(), pad), 0.01f);
    EXPECT_EQ(rider->spot()->holder(), helicopter);
}
