#include "farm/fields/fields.h"

#include "engine/original.h"
#include "world/region_play.h"

namespace fields {
namespace {

struct FarmFields : Region {
    FarmFields() : Region("Farm", "Fields") { game.wait(1); }
    Ref<Movable> put(const char* what, float x) { return copyAt(objectTemplate(what), Vec2{middle + x, -3.3f})->get<Movable>(); }
    Ref<farm::Bed> bed(const char* path) const { return thing(path)->get<farm::Bed>(); }
    /// Holds a bag over a bed for as long as it takes to pour.
    void pour(Ref<Movable> bag, Ref<farm::Bed> over) {
        bag->lieAt({over->position().x, -3.3f});  // so that it comes over no other bed
        game.press(bag->middle());
        game.moveTo(over->position() + Vec2{0, 1.6f});
        game.wait(0.2f);
        game.moveTo(over->position() + Vec2{0.2f, -2.2f});
        game.lift();
        if (bag) bag->lieAt({middle - 11.3f, -3.4f});  // out of the way
        game.wait(0.5f);
    }
    static std::string nameOf(const Ref<Movable>& thing) { return thing ? originalName(thing->object()) : "nothing"; }
};

constexpr float aSip = 1.05f;

}  // namespace

TEST_F(FarmFields, ASeedIsAVegetableAfterFourSipsOfAnyWater) {
    look(-6.4f);
    struct Waterer {
        const char* name;
        std::function<void()> begin, end;
    };
    auto sprinkler = thing("Sprinkler")->get<Movable>();
    auto grown = bed("Plot4/Bed");
    const Waterer waterers[]{
        {"sprinkler",
         [&] {
             game.press(sprinkler->middle());
             game.moveTo(grown->position() + Vec2{0, -1});
         },
         [&] {
             game.moveTo(Vec2{middle - 11, -3});
             game.lift();
         }},
        {"plane",
         [&] {
             look(-2);
             game.tap(thing("Phone")->position() + Vec2{0, 0.5f});
             game.waitFor([&] { return grown->get<farm::Seed>()->stage() == 1; });
             look(-6.4f);
         },
         [] {}},
        {"cloud",
         [&] {
             auto held = copyAt(objectTemplate("farm/water_yard/cloud"), grown->position() + Vec2{0, 2});
             game.wait(0.1f);
             game.press(held->position());
             game.moveTo(grown->position() + Vec2{0, 1.4f});
         },
         [&] { game.lift(); }},
    };
    for (auto& [name, begin, end] : waterers) {
        auto packet = put("farm/goods/carrot_seeds", -5);
        game.wait(0.3f);
        pour(packet, grown);
        EXPECT_FALSE(grown->isFree()) << name;
        EXPECT_FALSE(grown->first()) << "nothing grows without water";
        begin();
        game.waitFor([&] { return bool(grown->first()); });
        end();
        game.wait(1);
        EXPECT_EQ(nameOf(grown->first()), "world/food/carrot") << name;
        auto carrot = grown->first();
        game.drag(carrot->middle(), Vec2{middle - 8, -2.8f});
        game.wait(2);
        EXPECT_TRUE(grown->isFree()) << "it can be sown again after the " << name;
        carrot->destroy();
        packet->destroy();
        game.wait(3);
    }
}

TEST_F(FarmFields, TheFirstSipOfTheDayMakesACarrot) {
    farm::Plant::rainFrom(bed("Plot5/Bed")->position() + Vec2{0, 1}, 0.5f);
    EXPECT_EQ(nameOf(bed("Plot5/Bed")->first()), "world/food/carrot");
}

TEST_F(FarmFields, APotGrowsByItselfUnlessItWasSown) {
    look(9.3f);
    auto pot = bed("Steps/Pot2/Bed");
    game.waitFor([&] { return bool(pot->first()); });
    auto packet = put("farm/goods/corn_seeds", 7);
    pour(packet, pot);
    ASSERT_TRUE(pot->first()) << "nothing is sown over a vegetable";
    pot->first()->destroy();
    game.wait(0.2f);
    pour(packet, pot);
    game.wait(60);
    EXPECT_FALSE(pot->first()) << "it waits for water";
    for (int sip = 0; sip < 4; sip++) {
        farm::Plant::rainFrom(pot->position() + Vec2{0, 1}, 0.3f);
        farm::Plant::rainFrom(pot->position() + Vec2{0, 1}, 0.3f);  // no more than one at a time
        EXPECT_EQ(bool(pot->first()), sip == 3);
        game.wait(aSip);
    }
    EXPECT_EQ(nameOf(pot->first()), "world/food/corn");
    pot->first()->destroy();
    game.wait(41);
    EXPECT_TRUE(pot->first()) << "again by itself";
}

TEST_F(FarmFields, BagsAreEmptyAfterSixBeds) {
    look(-6.4f);
    auto packet = put("farm/goods/surprise_seeds", -6);
    auto sack = put("farm/goods/fertiliser", -7);
    const char* plots[]{"Plot1/Bed", "Plot2/Bed", "Plot3/Bed", "Plot4/Bed", "Plot2/Bed", "Plot3/Bed"};
    for (auto& plot : plots) {
        ASSERT_TRUE(packet && sack) << plot;
        pour(packet, bed(plot));
        for (int sip = 0; sip < 4; sip++) {
            farm::Plant::rainFrom({middle - 6.4f, 3}, 9);
            game.wait(aSip);
        }
        auto fruit = bed(plot)->first();
        ASSERT_TRUE(fruit);
        float before = fruit->ownSize();
        for (int again = 0; again < 2; again++) {
            if (sack) pour(sack, bed(plot));
            game.wait(1);
            if (!fruit->get<Food>()) break;  // it is a sock
            EXPECT_NEAR(fruit->ownSize(), before * 1.2f, 0.01f) << "large, and only once";
        }
        fruit->destroy();
        game.wait(0.2f);
    }
    game.wait(1);
    EXPECT_FALSE(packet);
}

TEST_F(FarmFields, TheShovelComesBackFromEachPlot) {
    look(-6.4f);
    auto shovel = thing("Shovel")->get<Movable>();
    auto soil = thing("Plot3/Soil")->get<Sprite>();
    for (auto expected : {"plot/soil/dug", "plot/soil/loose", "plot/soil/loose"}) {
        game.drag(shovel->middle(), thing("Plot3")->position() + Vec2{0, 0.6f});
        game.wait(1.5f);
        EXPECT_TRUE(shovel->spot());
        EXPECT_EQ(soil->picture, Picture(expected));
        game.wait(4);
        EXPECT_FALSE(shovel->spot());
        look(-6.4f);
    }
}

TEST_F(FarmFields, ThePlaneComesWheneverItIsCalled) {
    auto plane = thing("Plane")->get<WateringPlane>();
    Vec2 home = plane->position(), goal = home + plane->goal;
    look(-4);
    auto call = [&] {
        game.tap(thing("Phone")->position() + Vec2{0, 0.5f});
        game.wait(4);
        EXPECT_TRUE(mainCamera()->view().holds(plane->position()));
        EXPECT_LT(plane->tank->level, 10) << "it rains";
        EXPECT_NE(touchableAt(thing("Phone")->position() + Vec2{0, 0.5f}), thing("Phone")) << "only a hole was there";
        for (auto& seed : game.all<farm::Seed>()) EXPECT_LT(seed->position().y, plane->shower->position().y) << "on all beds";
    };
    call();
    game.wait(11.3f);  // it waves goodbye
    game.press(plane->position());
    game.moveTo(plane->position() + Vec2{2, 1});
    game.wait(5);
    EXPECT_NEAR(plane->position().x, goal.x + 2, 0.1f) << "as long as it is held";
    EXPECT_NEAR(plane->position().y, goal.y, 0.1f) << "it keeps its height";
    EXPECT_FALSE(plane->shower->isPlaying()) << "its tank is empty";
    game.lift();
    game.wait(3.5f);
    EXPECT_NEAR(plane->position().x, goal.x + 2, 0.1f) << "the child can take it again";
    game.waitFor([&] { return plane->isHome(); });
    game.wait(3);
    EXPECT_EQ(plane->position(), home);
    EXPECT_NEAR(plane->tank->level, 10, 0.01f) << "full again";
    call();
    game.waitFor([&] { return plane->isHome(); });
}

TEST_F(FarmFields, ThePlaneWatersWithoutBeingCalled) {
    auto plane = thing("Plane")->get<WateringPlane>();
    look(0, 8);
    game.drag(plane->position(), Vec2{bed("Plot5/Bed")->position().x, plane->position().y});
    game.wait(9);
    EXPECT_TRUE(plane->shower->isPlaying());
    EXPECT_TRUE(bed("Plot5/Bed")->first()) << "however far below";
    game.wait(2);
    EXPECT_FALSE(plane->shower->isPlaying());
    look(-4);
    Vec2 phone = thing("Phone")->position() + Vec2{0, 0.5f};
    for (; !plane->isHome(); game.wait(0.5f)) game.tap(phone);  // in vain, as its tank is empty
    EXPECT_FALSE(plane->shower->isPlaying());
    game.wait(1);
    game.tap(phone);
    game.waitFor([&] { return plane->shower->isPlaying(); }, 4);
}

TEST_F(FarmFields, TheCobMakesSacksOfFood) {
    look(2.5f);
    auto sacks = [] { return findAll<farm::Fertiliser>(true).size(); };
    auto before = sacks();
    auto place = thing("Cob/WayIn/In1")->get<Spot>();
    game.waitFor([&] { return place->object().isShown() && place->position().x < middle - 0.2f; });
    auto apple = put("world/food/apple", 0);
    game.drag(apple->middle(), place->position() + Vec2{0, 0.4f});
    ASSERT_EQ(apple->spot(), place);
    game.waitFor([&] { return !apple; });
    game.waitFor([&] { return sacks() == before + 1; });
    Ref<Movable> sack;
    game.waitFor([&] {
        for (auto& one : findAll<BeltPlace>())
            if (auto thing = one->first()) sack = thing;
        return bool(sack);
    });
    game.waitFor([&] { return !sack->spot() && !sack->isFalling(); });
    EXPECT_TRUE(mainCamera()->view().holds(sack->position())) << "it drops off where the child sees it";

    for (auto food : {"world/food/pizza", "world/food/juice", "farm/farmhouse/slice", "farm/goods/egg_1"}) {
        before = sacks();
        auto throat = thing("Cob/Tower/Throat");
        game.drag(put(food, 1)->middle(), throat->position());
        game.wait(2);
        EXPECT_EQ(sacks(), before + 1) << food;
    }

    std::vector<Ref<Movable>> ridden;
    for (auto& original : freshFoods()) {
        auto food = copyAt(original, {middle, -3})->get<Movable>();
        game.wait(0.1f);
        game.waitFor([&] { return !place->first() && place->object().isShown() && place->wants(*food); });
        food->putInto(*place);
        ridden.push_back(food);
    }
    game.wait(14);
    EXPECT_TRUE(std::ranges::none_of(ridden, [](auto& food) { return bool(food); })) << "the belt takes each fruit up";
    EXPECT_LE(sacks(), 15) << "they do not pile up";

    // The other way round the belts take in at the door and bring out of the mouth.
    game.tap(thing("Cob/Sign/Backwards")->position());
    game.wait(1);
    place = thing("Cob/WayOut/Out1")->get<Spot>();
    game.waitFor([&] { return place->object().isShown() && place->position().x > middle + 6; });
    sack = put("farm/goods/fertiliser", 5);
    game.wait(0.1f);
    sack->putInto(*place);
    game.waitFor([&] { return !sack->spot() && !sack->isFalling(); });
    EXPECT_LT(sack->position().x, middle) << "on the other side";
}

TEST_F(FarmFields, AKnobAndTwoButtonsRunTheBelts) {
    look(3);
    auto tap = [&](const char* what) {
        game.tap(thing(what)->position());
        game.wait(0.7f);
    };
    auto belt = thing("Cob/WayIn")->get<CobBelt>();
    for (float pace : {1.7f, 2.8f, 1.f}) {
        tap("Cob/Speed");
        EXPECT_EQ(belt->pace, pace);
    }
    EXPECT_NEAR(thing("Cob/Speed/Knob")->localTurn(), 0, 0.1f) << "round to the first one";
    for (int again = 0; again < 2; again++) {
        tap("Cob/Sign/Backwards");
        EXPECT_EQ(belt->pace, -1);
    }
    tap("Cob/Sign/Forwards");
    EXPECT_EQ(belt->pace, 1);
}

TEST_F(FarmFields, TheHarvestRidesToTheCobByItself) {
    look(-6.4f);
    auto place = thing("Harvest/Place3")->get<Spot>();
    game.waitFor([&] { return place->object().isShown() && std::abs(place->position().x - middle + 7) < 0.3f; });
    auto carrot = put("world/food/carrot", -7);
    game.wait(0.1f);
    game.drag(carrot->middle(), place->position() + Vec2{0, 0.5f});
    ASSERT_TRUE(carrot->spot());
    game.waitFor([&] { return !carrot; });
    game.waitFor([&] {
        return std::ranges::any_of(findAll<BeltPlace>(),
                                   [](auto& one) { return one->first() && one->first()->template get<farm::Fertiliser>(); });
    });
}

}  // namespace fields
