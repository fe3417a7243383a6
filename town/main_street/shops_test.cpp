#include "town/main_street/shops.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/play.h"
#include "engine/visual.h"
#include "world/balloons/balloon.h"
#include "world/creature.h"

using namespace main_street;

namespace {
struct TownShops : testing::Test {
    Play game{"citygame"};
    /// The first of its kind, in the middle of the view.
    template <class T>
    Ref<T> lookAt() {
        game.wait(1);
        auto one = findFirst<T>();
        mainCamera()->setPosition({one->position().x, 0});
        game.wait(0.1f);
        return one;
    }
};
}  // namespace

TEST_F(TownShops, TheOvenBakesWhatItGetsWhenItsDoorIsOpen) {
    auto oven = lookAt<CakeBakingMachine>();
    Vec2 inside = oven->position() + Vec2{0, 0.4f};
    auto carrot = findObject("Carrot")->get<Movable>();
    EXPECT_FALSE(oven->wants(*carrot)) << "shut";
    game.tap(inside);
    game.wait(1);
    game.drag(carrot, inside + Vec2{0, 1.2f});  // above its opening, where its face is
    EXPECT_EQ(oven->first(), carrot);
    game.tap(oven->position() + Vec2{0, 1.5f});
    game.wait(4);
    auto cake = oven->first();
    ASSERT_TRUE(cake);
    EXPECT_FALSE(carrot);
    game.drag(inside, inside + Vec2{-2, -2});
    EXPECT_EQ(oven->first(), cake) << "behind a shut door";
    EXPECT_FALSE(oven->isOpen) << "which only a tap opens";
    oven->open(true);
    auto pear = copyAt(objectTemplate("world/thing"), inside)->get<Movable>();
    pear->object().add<Food>();
    game.wait(0.1f);
    pear->putInto(*oven);
    game.wait(4);
    EXPECT_FALSE(pear) << "food without a cake of its own becomes any";
    EXPECT_TRUE(oven->first());
}

TEST_F(TownShops, ADoorShutsAtTheNextTapWithWhoeverIsBehind) {
    game.wait(1);
    auto door = findObject("ToyShop")->child("Door")->get<Shutter>();
    mainCamera()->setPosition({door->position().x, 0});
    auto who = door->opens[0]->first();
    for (Vec2 at : {Vec2{0.25f, 1.9f}, Vec2{0.93f, 0.8f}, Vec2{-0.25f, 1.7f}}) {  // beside him, on him, on the folded leaf
        game.tap(door->position() + Vec2{0.93f, 1.2f});
        game.wait(1);
        EXPECT_TRUE(door->isOpen && who->object().isActive());
        game.tap(door->position() + at);
        game.wait(1);
        EXPECT_FALSE(door->isOpen || who->object().isActive()) << at.x;
        EXPECT_EQ(who->spot(), door->opens[0]);
    }
}

TEST_F(TownShops, SunglassesSitOnTheEyes) {
    game.wait(1);
    auto street = findObject("MainStreet");
    mainCamera()->setPosition({street->position().x, 0});
    game.wait(0.1f);
    auto glasses = street->child("Glasses")->get<Movable>();
    auto dog = copyAt(objectTemplate("world/animal"), glasses->position() + Vec2{2, 0.6f})->get<Figure>();
    dog->become("dog");
    game.wait(1);
    for (auto& wearer : {street->child("Bob")->get<Figure>(), dog}) {
        game.drag(glasses, wearer->point("face") + Vec2{0, 0.6f});
        game.wait(0.5f);
        ASSERT_TRUE(glasses->spot());
        EXPECT_EQ(glasses->spot()->holder()->get<Figure>(), wearer);
        EXPECT_TRUE(boundsOf(glasses->object()).holds(wearer->point("pupil_l")));
        EXPECT_TRUE(boundsOf(glasses->object()).holds(wearer->point("pupil_r")));
    }
}

TEST_F(TownShops, SweetsNeverFillTheStreet) {
    auto machine = lookAt<CandyMachine>();
    for (int i = 0; i < 60; i++) {
        machine->give();
        game.wait(1.6f);
    }
    auto lie =
        std::ranges::count_if(findAll<Food>(), [&](auto& one) { return distance(one->position(), machine->position()) < 4; });
    EXPECT_GE(lie, 10);
    EXPECT_LE(lie, 24);
}

TEST_F(TownShops, TheSeventhPumpFillsTheBalloonAndOffItFlies) {
    auto pump = lookAt<BalloonMaker>();
    auto blow = [&](int times) {
        for (int i = 0; i < 2 * times; i++) {  // each second tap comes while the handle is down
            game.tap(pump->position() + Vec2{-0.8f, 0.4f});
            game.wait(0.38f);
        }
    };
    for (int i = 0; i < 2; i++) {
        auto balloon = pump->nozzle->first();
        ASSERT_TRUE(balloon);
        blow(6);
        game.drag(balloon->middle(), balloon->middle() + Vec2{1, 2});
        EXPECT_EQ(pump->nozzle->first(), balloon) << "not full yet";
        blow(1);
        game.wait(0.2f);
        ASSERT_TRUE(balloon) << "and nothing bursts it";
        EXPECT_FALSE(balloon->spot());
        EXPECT_NEAR(balloon->ownSize(), 1.1f, 0.01f);
        game.drag(balloon->middle(), balloon->middle() + Vec2{-1, -1});
        EXPECT_TRUE(balloon) << "the child can catch it";
        game.wait(6);
    }
}

TEST_F(TownShops, AFingerThatSlidesPumpsNothing) {
    auto pump = lookAt<BalloonMaker>();
    Vec2 handle = pump->position() + Vec2{-0.8f, 0.4f};
    for (Vec2 way : {Vec2{1, 0}, Vec2{-1, 0}, Vec2{0, 1}, Vec2{0, -1}}) {
        mainCamera()->setPosition({pump->position().x, 0});
        game.drag(handle, handle + way);
        game.wait(0.6f);
        EXPECT_NEAR(pump->nozzle->first()->ownSize(), 0.4f, 0.01f) << way.x << " " << way.y;
    }
}

TEST_F(TownShops, TheSkyDoesNotFillWithBalloons) {
    auto nozzle = lookAt<BalloonMaker>()->nozzle;
    for (int i = 0; i < 20; i++) {
        nozzle->pushOut(*nozzle->first());
        game.wait(5.2f);
    }
    EXPECT_LE(findAll<FloatingBalloon>().size(), 10u);
}

TEST_F(TownShops, ASweetRisesOutOfItsMachineAndTumblesDown) {
    auto machine = lookAt<CandyMachine>();
    game.tap(machine->position() + Vec2{0, 0.6f});
    game.wait(1);
    auto sweet = machine->mouth->first();
    ASSERT_TRUE(sweet);
    float small = sweet->object().scale().x;
    game.tap(machine->position() + Vec2{0, 0.6f});
    game.wait(0.4f);
    EXPECT_EQ(machine->mouth->first(), sweet) << "one at a time";
    EXPECT_GT(sweet->object().scale().x, small);
    game.wait(3);
    EXPECT_FALSE(sweet->spot());
    EXPECT_LT(sweet->position().y, -1);
}

TEST_F(TownShops, ThePresentMachineNeverRunsEmpty) {
    auto machine = lookAt<GiftBoxMaker>();
    for (int i = 0; i < 6; i++) {
        game.tap(machine->position() + Vec2{0, 1.6f});
        game.wait(1.5f);
        auto waiting = machine->glass->content();
        EXPECT_GE(waiting.size(), 2u);
        for (auto& box : waiting)
            for (auto& other : waiting)
                EXPECT_TRUE(box == other || distance(box->position(), other->position()) > 0.4f) << "none hides another";
        game.wait(4);
    }
    size_t waiting = machine->glass->content().size();
    openScene("citygame");
    machine = lookAt<GiftBoxMaker>();
    EXPECT_EQ(machine->glass->content().size(), waiting) << "at the next visit, too";
    auto boxes = findAll<Surprise>();
    std::erase_if(boxes, [](auto& one) { return !one->name().ends_with("Gift") || one->spot(); });
    ASSERT_EQ(boxes.size(), 6u);
    boxes[0]->lieAt({49, -3.6f});
    game.tap(boxes[0]->middle());
    game.wait(1);
    EXPECT_FALSE(boxes[0]) << "it is open";
}
