#include "farm/bunny_shop/bunny_shop.h"

#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/original.h"
#include "world/creature.h"
#include "world/region_play.h"
#include "world/world_camera.h"

namespace bunny_shop {
namespace {

struct FarmBunnyShop : Region {
    FarmBunnyShop() : Region("Farm", "BunnyShop") {
        keeper = thing("House/Keeper");
        wish = keeper->child("Wish")->get<Wish>();
        goods = thing("House/Goods")->get<ShopWindow>();
        look(-1);
        waitForWish();
    }
    void waitForWish() {
        game.waitFor([&] { return wish->isThinking(); });
        game.wait(0.5f);
    }
    void feed(Ref<Object> what) {
        auto food = copyAt(what, Vec2{middle - 3, -3.3f})->get<Movable>();
        game.wait(0.1f);
        game.drag(food->middle(), keeper->position() + Vec2{0, 1.5f});
        game.wait(5);
        EXPECT_FALSE(food) << "it eats everything";
    }
    Ref<Object> keeper;
    Ref<Wish> wish;
    Ref<ShopWindow> goods;
};

}  // namespace

TEST_F(FarmBunnyShop, OpensForTheVegetableThatTheKeeperWishesFor) {
    look(1);
    Vec2 sack = thing("House/Bag3")->position() + Vec2{0, 0.6f};
    game.tap(sack);
    EXPECT_FALSE(goods->isOpen) << "only the keeper opens it";
    auto stand = thing("House/Mannequin")->get<Mannequin>();
    auto worn = stand->front->picture;
    game.tap(Vec2{thing("House/Back")->get<Collider>()->bounds().min.x + 0.05f, thing("House/Back")->position().y});
    EXPECT_EQ(stand->front->picture, worn) << "it covers all that it shows";

    look(-1);
    auto wished = wish->wished();
    EXPECT_LT(wish->get<Collider>()->bounds().max.y, findFirst<WorldCamera>()->nearSize) << "the near view shows it whole";
    feed(wish->foods[wish->foods[0] == wished ? 1 : 0]);
    EXPECT_FALSE(goods->isOpen);
    waitForWish();
    EXPECT_EQ(wish->wished(), wished) << "it still wants the same";
    feed(wished);
    ASSERT_TRUE(goods->isOpen);
    game.wait(15);
    EXPECT_FALSE(wish->isThinking()) << "first something is to be taken";

    look(1);
    game.drag(sack, Vec2{middle + 3, -3});
    EXPECT_FALSE(thing("House/Bag3")->get<Spot>()->first());
    EXPECT_FALSE(goods->isOpen) << "one thing for each wish";
    waitForWish();
}

/// The pot beside the shop grows it, again and again.
TEST_F(FarmBunnyShop, EveryWishCanBeFulfilled) {
    auto pot = thing("WishPot/Fruit")->get<Grower>();
    for (int round = 0; round < 8; round++) {
        look(-3);
        for (int tries = 0; tries < 2 && !goods->isOpen; tries++) {
            waitForWish();
            game.waitFor([&] { return bool(pot->first()); }, 9);
            game.wait(0.6f);
            game.drag(pot->first()->middle(), keeper->position() + Vec2{0, 1.5f});
            game.wait(5);
        }
        ASSERT_TRUE(goods->isOpen) << "in round " << round;
        look(0);
        game.press(thing("House/Mannequin")->position() + Vec2{0, 1});
        game.moveTo(Vec2{middle + 1, -2});
        game.lift();
        game.wait(1);
        EXPECT_FALSE(goods->isOpen);
    }
}

TEST_F(FarmBunnyShop, TheMannequinGivesTheDressThatItWears) {
    look(0);
    auto stand = thing("House/Mannequin")->get<Mannequin>();
    Vec2 back = thing("House/Back")->position(), next = thing("House/Next")->position();
    const char* dresses[]{"farm/dresses/strawberry_suit", "farm/dresses/tailcoat", "farm/dresses/tutu"};
    auto pig = thing("Pig")->get<Creature>();
    for (auto& dress : dresses) {
        goods->setOpen(true);
        game.wait(1);
        game.tap(dress == dresses[0] ? back : next);
        game.wait(1);
        EXPECT_EQ(stand->front->picture, objectTemplate(dress)->get<Costume>()->front);
        game.press(stand->position() + Vec2{0, 1});
        game.moveTo(pig->middle());
        game.lift();
        game.wait(0.2f);
        auto worn = pig->load();
        ASSERT_EQ(worn.size(), 1u) << "it takes the place of the one before";
        EXPECT_EQ(originalName(worn[0]->object()), dress);
        game.waitFor([&] { return pig->get<Animator>()->state() == "strut"; }, 4);
        game.waitFor([&] { return pig->get<Animator>()->state() != "strut"; }, 6);
    }
}

TEST_F(FarmBunnyShop, TakesItsGlassesBack) {
    look(1);
    auto shelf = thing("House/Glasses1")->get<Spot>();
    auto glasses = shelf->first();
    for (auto isTaken : {true, false}) {
        goods->setOpen(true);
        game.wait(1);
        game.drag(glasses->middle(), isTaken ? Vec2{middle - 1, -3} : shelf->position() + Vec2{0, 0.2f});
        game.wait(1);
        EXPECT_EQ(bool(shelf->first()), !isTaken);
    }
}

}  // namespace bunny_shop
