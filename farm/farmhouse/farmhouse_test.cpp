#include "farm/farmhouse/farmhouse.h"

#include "engine/figure.h"
#include "engine/group.h"
#include "farm/farm.h"
#include "world/fire.h"
#include "world/region_play.h"
#include "world/spray_can.h"
#include "world/tint.h"

using namespace farmhouse;

struct Farmhouse : Region {
    Farmhouse() : Region("Farm", "Farmhouse") { game.wait(1); }

    Ref<Movable> put(const std::string& original, Vec2 place) {
        auto thing = copyAt(objectTemplate(original), place + Vec2{middle, 0})->get<Movable>();
        game.wait(0.1f);
        return thing;
    }
    template <class T>
    Ref<T> at(const char* path) const {
        return thing(path)->get<T>();
    }
};

/// Nothing that a child cooks is lost, and each machine makes something else of it.
TEST_F(Farmhouse, MakesSomethingOfEachFoodInEachMachine) {
    look(-1.5f);
    auto juicer = at<Juicer>("Kitchen/Juicer/Glass");
    struct Cook {
        const char* name;
        const char *spot, *tap;  ///< a door to shut and open again, or a switch to touch when it is pressed
        const char* made;
    };
    for (auto& original : freshFoods()) {
        std::string dish = original->get<Food>()->hot.at(0)->name;
        for (auto& [name, spot, tap, made] : {Cook{"fridge", "Kitchen/Fridge/Inside", "Kitchen/Fridge/Door", "Cone"},
                                              Cook{"oven", "Kitchen/Stove/Inside", "Kitchen/Stove/Door", dish.c_str()},
                                              Cook{"grill", "Yard/Barbecue/Grill", nullptr, dish.c_str()},
                                              Cook{"juice", "Kitchen/Juicer/Glass", "Kitchen/Juicer/JuiceSwitch", "Juice"},
                                              Cook{"paint", "Kitchen/Juicer/Glass", "Kitchen/Juicer/PaintSwitch", "Paint"}}) {
            SCOPED_TRACE(original->name + " in the " + name);
            auto place = thing(spot)->get<Spot>();
            look(place->position().x - middle);
            auto food = copyAt(original, {place->position().x, -3})->get<Movable>();
            game.wait(0.1f);
            auto door = tap ? thing(tap)->get<Shutter>() : nullptr;
            if (door) door->setOpen(true);
            game.drag(food->middle(), place->get<Collider>()->bounds().middle());
            if (place == juicer) {
                game.wait(6);
                game.tap(thing(tap)->get<Collider>()->bounds().middle());
            }
            if (door) door->setOpen(false);
            game.wait(4);
            if (door) door->setOpen(true);
            EXPECT_FALSE(food);
            Ref<Movable> result = place->first();
            if (place == juicer) {
                EXPECT_FALSE(result) << "it is thrown out";
                for (auto& one : findAll<Movable>())
                    if (!one->spot() && one->object().name == made && distance(one->position(), place->position()) < 6)
                        result = one;
            }
            ASSERT_TRUE(result);
            EXPECT_EQ(result->object().name, made);
            EXPECT_LT(result->position().y, 1) << "not through the ceiling";
            result->destroy();
            game.wait(0.1f);
        }
    }
}

TEST_F(Farmhouse, AChildShutsTheFridgeOnFoodAndFindsSomethingElse) {
    look(-5);
    auto inside = at<Spot>("Kitchen/Fridge/Inside");
    Vec2 door = inside->get<Collider>()->bounds().middle();
    auto tomato = put("world/food/tomato", {-2.5f, -3});
    thing("Tomcat")->destroy();  // it would eat that
    game.drag(tomato->middle(), door);
    game.wait(1);
    EXPECT_FALSE(tomato->spot()) << "it is shut";
    tomato->lieAt({middle - 2.5f, -3});
    game.tap(door);
    game.wait(0.6f);
    game.drag(tomato->middle(), door);
    game.wait(2);
    EXPECT_EQ(inside->first(), tomato) << "it stays as it is while the door is open";
    game.tap(door);
    EXPECT_FALSE(inside->isOpen);
    game.wait(1);
    game.tap(door);
    game.wait(0.6f);
    EXPECT_TRUE(inside->isOpen);
    EXPECT_FALSE(tomato);
    auto ice = inside->first();
    ASSERT_TRUE(ice);
    EXPECT_EQ(ice->object().name, "Cone");
    game.drag(ice->middle(), Vec2{middle - 2.5f, -3});
    game.wait(1);
    EXPECT_FALSE(ice->spot());
}

TEST_F(Farmhouse, OnePressingGivesOneThingHoweverOftenTheSwitchesAreTapped) {
    look(1.7f);
    auto juicer = at<Juicer>("Kitchen/Juicer/Glass");
    auto count = [] { return std::ranges::count_if(findAll<Food>(), [](auto& one) { return one->object().name == "Juice"; }); };
    auto tapBoth = [&] {
        for (auto name : {"Kitchen/Juicer/JuiceSwitch", "Kitchen/Juicer/PaintSwitch", "Kitchen/Juicer/JuiceSwitch"}) {
            game.tap(thing(name)->position());
            game.wait(0.4f);
        }
    };
    tapBoth();
    EXPECT_EQ(count(), 0) << "there is nothing in it";
    Vec2 glass = juicer->get<Collider>()->bounds().middle();
    game.drag(put("world/food/apple", {1.7f, -3})->middle(), glass);
    game.wait(6);
    game.drag(put("world/food/banana", {1.7f, -3})->middle(), glass);
    game.wait(6);
    EXPECT_EQ(juicer->content().size(), 1u) << "the banana has taken the place of the apple";
    tapBoth();
    game.wait(3);
    tapBoth();
    game.wait(3);
    EXPECT_EQ(count(), 1);
    EXPECT_FALSE(juicer->first());
}

TEST_F(Farmhouse, WhatHopsOnAHotPlateHopsOnAfterTaps) {
    auto plate = at<Spot>("Kitchen/Stove/PlateRight");
    auto kettle = plate->first();
    look(plate->position().x - middle);
    for (int taps = 0; taps < 3; taps++) {
        game.tap(kettle);
        game.wait(0.42f);
    }
    float before = kettle->position().y, widest = 0;
    for (int frames = 0; frames < 120; frames++) {
        game.wait(frameLength);
        widest = std::max(widest, std::abs(kettle->position().y - std::exchange(before, kettle->position().y)));
    }
    EXPECT_GT(widest, 0);
    EXPECT_LT(widest, 0.1f) << "it leaps";
}

TEST_F(Farmhouse, TheToasterThrowsItsBreadOutBrown) {
    look(-1);
    auto slot = at<Toaster>("Kitchen/Cupboard/Toaster/Slot");
    auto tap = [&] { game.tap(thing("Kitchen/Cupboard/Toaster")->position() + Vec2{0, 0.4f}); };
    auto toasts = [] { return std::ranges::count_if(findAll<Food>(), [](auto& one) { return one->object().name == "Toast"; }); };
    for (int round = 1; round <= 3; round++) {
        game.waitFor([&] { return bool(slot->first()); });
        tap();
        game.wait(0.4f);
        tap();
        game.wait(2.5f);
        EXPECT_EQ(toasts(), round);
        game.wait(6);
    }
    for (auto& one : findAll<Food>())
        EXPECT_TRUE(one->object().name != "Toast" || one->position().y < -1.8f) << "it hides the face of a machine";
}

TEST_F(Farmhouse, WhatGrillsCanBeTakenOffAndMakesRoomForTheNext) {
    look(-7.6f);
    auto grill = at<Spot>("Yard/Barbecue/Grill");
    auto tomato = put("world/food/tomato", {-8.4f, -3});
    game.drag(tomato->middle(), grill->position());
    auto carrot = put("world/food/carrot", {-8.4f, -3});
    game.drag(carrot->middle(), grill->position());
    EXPECT_EQ(grill->first(), carrot);
    EXPECT_FALSE(tomato->spot());
    game.wait(1);  // until that lies on the ground
    game.drag(carrot->middle(), Vec2{middle - 8.4f, -3});
    EXPECT_FALSE(grill->first());
    carrot->putInto(*grill);
    for (int taps = 0; taps < 5; taps++) {
        game.wait(0.4f);
        game.tap(grill->first()->middle());
    }
    EXPECT_FALSE(carrot) << "taps on it do not hold it up";
}

TEST_F(Farmhouse, WoodAndClothesBurnOnTheGrill) {
    auto grill = at<Spot>("Yard/Barbecue/Grill");
    for (auto name : {"farm/goods/log", "farm/goods/shirt", "farm/goods/wool"}) {
        put(name, {-9.5f, -3})->putInto(*grill);
        game.wait(2.5f);
        EXPECT_EQ(grill->first()->object().name, "Ember") << name;
    }
}

TEST_F(Farmhouse, AWaterBucketPutsTheGrillOutAndComesBackEmpty) {
    auto bucket = put("world/props/bucket", {-9.5f, -3})->get<Movable>();
    for (float view : {-8.f, -5.f}) {
        look(view);
        bucket->lieAt({middle - 9.5f, -3});
        bucket->get<Vessel>()->fill({0, 0, 1}, 10);
        game.drag(bucket->middle(), thing("Yard/Barbecue/Grill")->position());
        game.wait(4);
        EXPECT_FALSE(bucket->spot());
        EXPECT_TRUE(bucket->get<Vessel>()->isEmpty());
        EXPECT_LT(bucket->position().y, -1) << "not on the upper floor";
    }
}

TEST_F(Farmhouse, ALogLightsTheWoodStoveAndWaterPutsItOut) {
    look(8.5f, 3);
    auto box = at<FireBox>("UpperFloor/WoodStove/FireBox");
    Vec2 inside = box->position() + Vec2{0, 0.4f};
    auto log = put("farm/goods/log", {10, 1.65f});
    game.drag(log->middle(), inside);
    game.wait(1);
    EXPECT_TRUE(log) << "its door is shut";
    EXPECT_FALSE(box->isLit());
    game.tap(inside);
    game.wait(1);
    EXPECT_TRUE(box->isOpen) << "the log is not in the way";
    for (int again = 0; again < 2; again++) {
        if (again) log = put("farm/goods/log", {10, 1.65f});
        game.drag(log->middle(), inside);
        game.wait(1);
        EXPECT_FALSE(log);
        EXPECT_TRUE(box->isLit());
        auto bucket = put("world/props/bucket", {10, 1.65f})->get<Movable>();
        game.drag(bucket->middle(), inside);
        game.wait(2);
        EXPECT_TRUE(box->isLit()) << "there was nothing in it";
        bucket->lieAt({middle + 10, 1.65f});
        bucket->get<Vessel>()->fill({0, 0, 1}, 10);
        game.drag(bucket->middle(), inside);
        game.wait(3);
        EXPECT_FALSE(box->isLit());
        bucket->destroy();
    }
}

TEST_F(Farmhouse, TheWardrobeOpensOneDoorAfterTheOther) {
    look(5.3f, 3);
    auto wardrobe = thing("UpperFloor/Wardrobe");
    Vec2 left = wardrobe->position() + Vec2{-0.4f, 0.6f}, right = left + Vec2{0.85f, 0};
    auto trousers = at<Spot>("UpperFloor/Wardrobe/LowerLeft")->first(),
         dress = at<Spot>("UpperFloor/Wardrobe/UpperRight")->first();
    auto isReached = [](const Ref<Movable>& garment) { return garment->get<Collider>()->isOn(); };
    for (auto [leftOpen, rightOpen] : {std::pair(false, false), {true, false}, {false, true}, {false, false}}) {
        EXPECT_EQ(isReached(trousers), leftOpen);
        EXPECT_EQ(isReached(dress), rightOpen);
        game.tap(rightOpen ? left : right);
        game.wait(0.6f);
    }
    for (int tries = 0; tries < 2; tries++) {
        game.drag(left + Vec2{0, 0.3f}, Vec2{middle + 8, 2});
        game.wait(1);
        EXPECT_FALSE(trousers->spot()) << "out they come, also to a finger above them in their shelf";
        game.drag(trousers, left);
        game.wait(1);
        EXPECT_EQ(trousers->spot(), at<Spot>("UpperFloor/Wardrobe/LowerLeft")) << "and in again";
    }
    game.tap(right);
    game.wait(0.6f);
    auto shirt = put("farm/goods/shirt", {7, 1.65f}), apple = put("world/food/apple", {3.6f, 1.65f});
    game.drag(shirt, right);
    EXPECT_EQ(at<Spot>("UpperFloor/Wardrobe/LowerRight")->first(), shirt);
    shirt->destroy();
    game.drag(apple, right);
    game.wait(1);
    EXPECT_FALSE(apple->spot()) << "only clothes";
}

TEST_F(Farmhouse, ATapOnWhoLooksOutOfTheHutOpensItsDoor) {
    look(-10);
    auto pig = at<Spot>("Yard/Hut/Inside")->first();
    game.tap(pig->get<Figure>()->point("mouth"));
    game.wait(0.6f);
    EXPECT_TRUE(at<Shutter>("Yard/Hut/HalfDoor")->isOpen);
    game.press(pig->get<Figure>()->point("mouth"));
    game.moveTo(Vec2{middle - 11, -2});
    EXPECT_TRUE(pig->isCarried());
    game.lift();
}

TEST_F(Farmhouse, TheCrowHitsWhoeverIsInTheHutWhenItLands) {
    look(-10);
    auto hut = at<Spot>("Yard/Hut/Inside");
    auto crow = at<OldCrow>("Yard/Hut/Crow");
    auto pig = hut->first();
    ASSERT_TRUE(pig);
    auto isHit = [](const Ref<Movable>& who) { return bool(who->object().child("Splat")); };
    auto tapCrow = [&] { game.tap(crow->position() + Vec2{0, 0.6f}); };
    tapCrow();
    game.wait(2.4f);
    EXPECT_TRUE(isHit(pig));
    game.wait(8);
    EXPECT_FALSE(isHit(pig)) << "it is washed off";

    // Out of the way in time
    tapCrow();
    game.wait(1.1f);
    pig->lieAt({middle - 12, -3});
    game.wait(1.5f);
    EXPECT_FALSE(isHit(pig));
    EXPECT_GT(crow->splash->get<Visual>()->colour.a, 0.5f);
    game.wait(3);

    // Past a thing, which is no reason to stop
    put("world/food/apple", {-12, -3})->putInto(*hut);
    tapCrow();
    game.wait(2.4f);
    EXPECT_GT(crow->splash->get<Visual>()->colour.a, 0.5f);
    game.wait(3);
    pig->putInto(*hut);
    tapCrow();
    game.wait(2.4f);
    EXPECT_TRUE(isHit(pig));
}

TEST_F(Farmhouse, NoFrameHidesAnEyeOfWhoeverLooksOut) {
    for (auto place : {"Yard/Hut/Inside", "Attic/DormerLeft/Opening/In", "UpperFloor/WindowMiddle/Opening/In"})
        for (auto who : {"farm/animals/horse", "world/person"}) {
            auto spot = at<Spot>(place);
            auto guest = put(who, {-12, -3});
            guest->putInto(*spot);
            look(2, spot->position().y);
            game.wait(2.5f);
            auto frame = spot->object().getAbove<Group>();
            float top = frame ? frame->position().y + frame->window.y * frame->object().scale().y / 2 : 12;
            for (auto eye : {"eye_l", "eye_r"}) {
                Vec2 seen = guest->get<Figure>()->point(eye);
                EXPECT_NEAR(seen.x, spot->position().x, 0.55f) << who << " in " << place;
                EXPECT_LT(seen.y, top - 0.2f) << who << " in " << place;
            }
        }
}

TEST_F(Farmhouse, ATissueTicklesWhoIsAtTheWindowAndNeverTakesHisPlace) {
    look(2.4f, 3.5f);
    auto window = at<Spot>("UpperFloor/WindowMiddle/Opening/In");
    auto ben = window->first();
    game.press(thing("UpperFloor/Tissues/Box")->position() + Vec2{0, 0.4f});
    game.moveTo(ben->middle());
    game.wait(0.3f);
    EXPECT_NE(ben->get<Animator>()->state().find("giggle"), std::string::npos) << ben->get<Animator>()->state();
    game.lift();
    game.wait(1);
    EXPECT_EQ(window->first(), ben);

    auto chair = at<Spot>("LivingRoom/Chair/Seat");
    auto reader = chair->first();
    look(chair->position().x - middle);
    game.drag(put("world/props/tissue", {chair->position().x - middle + 2, -3})->middle(), reader->middle());
    game.wait(1);
    EXPECT_EQ(chair->first(), reader);

    look(-3, 3.5f);
    auto kitten = at<Spot>("UpperFloor/Bed/Place")->first();
    auto state = [&] { return kitten->get<Animator>()->state(); };
    auto tissue = put("world/props/tissue", {-3, 3});
    game.press(tissue);
    game.moveTo(kitten->middle());
    game.wait(0.3f);
    EXPECT_EQ(state(), "giggle");
    game.lift();
    game.wait(4);
    EXPECT_EQ(state(), "sleep") << "in bed";
}

TEST_F(Farmhouse, TheFoamPutsTheFireOutForGood) {
    look(-7);
    auto fire = thing("Yard/Campfire")->allBelow<Fire>().at(0);
    auto can = thing("Yard/FoamCan")->get<Movable>();
    game.press(can->middle());
    game.moveTo(fire->position() + Vec2{-1.5f, 0.5f});
    game.wait(1);
    game.lift();
    game.wait(20);
    EXPECT_FALSE(fire->isBurning());
}

TEST_F(Farmhouse, PaintOfFruitSticksToTheWall) {
    look(6.7f);
    auto wall = thing("LivingRoom/PaintWall/Paper");
    auto blue = [&] {
        return std::ranges::count_if(wall->get<SprayedSurface>()->seenTexture.pixels(),
                                     [](Pixel one) { return one.b > one.r + 80; });
    };
    auto can = put("world/food/paint", {6.7f, -3});
    can->get<Tint>()->take({0.1f, 0.2f, 1});
    game.press(can->middle());
    game.moveTo(wall->get<Collider>()->bounds().middle());
    game.wait(0.5f);
    game.lift();
    EXPECT_GT(blue(), 500);
}

TEST_F(Farmhouse, HoldsWhateverAChildDoes) { playAtRandom(400); }
TEST_F(Farmhouse, LetsEverybodyOut) { takeEverybodyOut(); }
TEST_F(Farmhouse, NobodyCatchesWhatIsMeantForAPlace) { letGoOverEachPlace(); }
