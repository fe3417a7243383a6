#include "farm/car_yard/car_yard.h"

#include "engine/collider.h"
#include "engine/palette.h"
#include "world/creature.h"
#include "world/region_play.h"
#include "world/spray_can.h"

namespace car_yard {
namespace {

struct FarmCarYard : Region {
    FarmCarYard() : Region("Farm", "CarYard") { game.wait(3); }
    static size_t soap() { return findAll<Soap>().size(); }
    void brush() {
        auto brush = thing("BrushRoom/Brush");
        game.press(brush->position());
        game.moveTo(brush->position() - Vec2{0, 2});
        game.wait(0.3f);  // it follows the finger slowly
        game.lift();
        game.wait(1);
    }
};

}  // namespace

TEST_F(FarmCarYard, WhoeverIsPutOnACarGetsIn) {
    for (auto [car, seat] :
         {std::pair{"Fish", "Fish/Driver"}, {"Tractor", "Tractor/Body/Driver"}, {"Tub", "Tub/Bather"}, {"Dino", "Dino/Driver"}}) {
        Rect body = thing(car)->get<Collider>()->bounds();
        look(body.middle().x - middle);
        auto friendOfAll = copyAt(objectTemplate("world/person"), mainCamera()->position() - Vec2{3, 3.2f})->get<Movable>();
        game.wait(0.1f);
        game.drag(friendOfAll, body.min + body.size() * Vec2{0.5f, 0.3f});
        EXPECT_EQ(friendOfAll->spot(), thing(seat)->get<Spot>()) << car;
        friendOfAll->destroy();
    }
}

TEST_F(FarmCarYard, SoapGoesWithTheCarUntilItIsHosedAway) {
    look(-1);
    auto car = thing("Fish");
    auto guest = copyAt(objectTemplate("world/person"), car->position())->get<Movable>();
    guest->lieAt(car->position() + Vec2{1.2f, -0.2f});
    brush();
    size_t first = soap();
    EXPECT_GT(first, 2u);
    for (int i = 0; i < 12; i++) brush();
    EXPECT_LT(soap(), 40u) << "none where there is some";
    Rect whole = guest->get<Collider>()->bounds();
    for (auto& one : findAll<Soap>()) EXPECT_FALSE(whole.holds(one->position()));
    guest->destroy();

    auto one = findAll<Soap>()[0];
    float ahead = one->position().x - car->position().x, before = car->position().x;
    game.drag(car->position() + Vec2{-1, 0.5f}, car->position() + Vec2{3, 0.5f});
    game.wait(3);
    EXPECT_GT(car->position().x, before + 2.5f);
    EXPECT_NEAR(one->position().x - car->position().x, ahead, 0.02f);

    auto hose = thing("Hose")->get<Movable>();
    look(0.5f);
    Vec2 besideTheCar = hose->position();
    game.tap(hose);
    game.wait(1);
    EXPECT_EQ(hose->position(), besideTheCar) << "though a cart stands before it";
    game.press(hose->middle());
    for (float x : {1.f, 0.f, -1.f})
        for (float y : {-1.6f, -1.2f, -0.8f, -0.4f}) game.moveTo(car->position() + Vec2{x, y - car->position().y});
    game.lift();
    game.wait(1.5f);
    EXPECT_EQ(soap(), 0u);
    EXPECT_FALSE(hose->get<GardenHose>()->isWorking());
}

TEST_F(FarmCarYard, TheDinosaurCarIsWashedInFrontOfTheGarage) {
    look(3);
    auto car = thing("Dino");
    game.drag(car->position() + Vec2{0, 0.4f}, Vec2{middle - 2.1f, -1.9f});
    game.wait(2);
    brush();
    EXPECT_GT(car->allBelow<Soap>().size(), 2u);
}

TEST_F(FarmCarYard, TheTractorTakesAnyTyreAndIsProudOfIt) {
    look(-4.6f);
    auto wheel = thing("Tractor/Body/Rear/RearTyre");
    Vec2 place = thing("Tractor/Body/Rear")->position();
    for (auto name : {"Tyre1", "Tyre2", "Tyre3", "Tyre4"}) {
        auto tyre = thing("Rack")->child(name)->get<Spot>()->first();
        ASSERT_TRUE(tyre) << name;
        auto look = tyre->get<Sprite>()->picture;
        game.drag(tyre, place);
        game.wait(0.3f);
        EXPECT_FALSE(tyre);
        EXPECT_EQ(wheel->get<Sprite>()->picture, look);
        EXPECT_EQ(thing("Tractor")->get<Animator>()->state(), "proud");
        game.wait(3);
    }
    auto apple = copyAt(objectTemplate("world/food/apple"), place + Vec2{-2, 0})->get<Movable>();
    game.drag(apple, place);
    game.wait(1);
    EXPECT_TRUE(apple);
    apple->destroy();
    Vec2 from = thing("Tractor")->position();
    game.drag(place, place + Vec2{3, 0});
    game.wait(2);
    EXPECT_GT(thing("Tractor")->position().x, from.x + 2);
    EXPECT_NEAR(distance(boundsOf(*wheel).middle(), thing("Tractor/Body/Rear")->position()), 0, 0.1f)
        << "it turns about its middle";
}

TEST_F(FarmCarYard, EachButtonGivesACanThatPaintsInItsColour) {
    look(4.7f);
    auto head = thing("PaintMixer/Body/Head")->get<PaintMachine>();
    Ref<Movable> before;
    for (auto name : {"Red", "Orange", "Yellow", "Blue"}) {
        auto button = thing("PaintMixer/Body")->child(name);
        game.tap(button->position() + Vec2{0, 0.2f});
        game.wait(0.4f);
        game.tap(button->position() + Vec2{0, 0.2f});
        game.wait(2.2f);
        auto can = head->first();
        ASSERT_TRUE(can && can != before) << name;
        EXPECT_FALSE(before && before->spot()) << "it makes room";
        before = can;
    }
    auto can = before->get<SprayCan>();
    EXPECT_EQ(can->canColour, colour("sea"));
    auto car = thing("Dino/Body")->get<SprayedSurface>();
    game.press(before->middle());
    for (float x : {0.f, 0.4f, 0.8f}) game.moveTo(car->position() + Vec2{x, 0.8f} - (can->nozzle->position() - before->middle()));
    EXPECT_TRUE(car->hasPainted);
    game.lift();
}

TEST_F(FarmCarYard, CartsHoldHandsUntilADoubleTap) {
    look(-1);
    auto left = thing("Cart1")->get<HandCart>(), right = thing("Cart2")->get<HandCart>();
    auto grip = [](auto& cart) { return cart->position() + Vec2{0, 0.35f}; };
    game.drag(grip(left), grip(left) + Vec2{1.2f, 0});
    game.wait(2);
    ASSERT_TRUE(left->isCoupled() && right->isCoupled());
    EXPECT_NEAR(right->position().x - left->position().x, 2.7f, 0.01f);
    for (float way : {-9.f, 9.f}) {
        game.drag(grip(right), Vec2{std::clamp(right->position().x + way, middle - 6, middle + 4), -2.6f});
        game.wait(3);
        EXPECT_NEAR(right->position().x - left->position().x, 2.7f, 0.01f) << "at the end of the way, too";
    }
    game.tap(grip(left));
    game.wait(1.5f);
    EXPECT_TRUE(left->isCoupled()) << "one tap is none";
    game.tap(grip(left));
    game.wait(0.2f);
    game.tap(grip(left));
    game.wait(2);
    EXPECT_FALSE(left->isCoupled() || right->isCoupled());
    EXPECT_GT(right->position().x - left->position().x, 3);
}

TEST_F(FarmCarYard, TheCrankWindsTheGarageDoor) {
    look(0);
    auto door = thing("Gate/Opening/Shutter");
    float open = door->localPosition().y;
    for (float slide : {0.15f, -0.15f}) {
        Vec2 wheel = thing("Garage/Wheel")->position() + Vec2{0, 0.5f};
        door->setLocalPosition({0, open});
        game.press(wheel);
        game.moveTo(wheel + Vec2{slide, 0});
        game.lift();
        game.wait(4);
        EXPECT_LT(door->localPosition().y, open - 2.9f) << "a tap that slides by " << slide;
    }
    EXPECT_EQ(touchableAt(thing("BrushRoom/Brush")->position()), door) << "behind it nothing can be reached";
    game.tap(thing("Garage/Wheel")->position());
    game.wait(4);
    EXPECT_NEAR(door->localPosition().y, open, 0.01f);
}

}  // namespace car_yard
