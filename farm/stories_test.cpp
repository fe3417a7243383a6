#include "engine/animator.h"
#include "engine/original.h"
#include "engine/palette.h"
#include "farm/barn/barn.h"
#include "farm/bunny_shop/bunny_shop.h"
#include "farm/clothing.h"
#include "farm/fields/fields.h"
#include "farm/water_yard/water_yard.h"
#include "world/creature.h"
#include "world/region_play.h"
#include "world/wish.h"

namespace {

/// What a child can do from one end of the farm to the other, with nothing but a finger.
struct FarmStories : InWorld {
    FarmStories() : InWorld("Farm") { game.wait(1); }

    /// Beyond the edge of the screen, too: the view goes along.
    void take(const Ref<Movable>& thing, Vec2 to) {
        hold(thing, to);
        game.lift();
        game.wait(1);
    }
    void hold(const Ref<Movable>& thing, Vec2 to) {
        look({thing->position().x, 0});
        game.wait(0.1f);
        game.press(thing->middle());
        float inView = mainCamera()->view().size().x / 2 - 1;
        auto isNear = [&] { return std::abs(to.x - mainCamera()->position().x) < inView; };
        if (!isNear()) {
            game.moveTo(mainCamera()->position());
            input::fingerMoved(0, {to.x > mainCamera()->position().x ? screenWidth() - 50 : 50, screenHeight / 2});
            game.waitFor(isNear);
        }
        game.moveTo(to);
    }
    void tap(const Ref<Object>& thing, Vec2 offset = {}) {
        look({thing->position().x, 0});
        game.wait(0.1f);
        game.tap(thing->position() + offset);
    }
    static Ref<Object> in(const char* region, const char* path) { return findObject(region)->child(path); }
    static Ref<Movable> lyingNear(Vec2 place, const std::string& tag) {
        for (auto& one : findAll<Movable>())
            if (one->object().tag == tag && !one->spot() && distance(one->position(), place) < 5) return one;
        return nullptr;
    }
};

}  // namespace

TEST_F(FarmStories, ASeedBecomesADress) {
    auto bed = in("Fields", "Plot3/Bed")->get<farm::Bed>(), other = in("Fields", "Plot1/Bed")->get<farm::Bed>();
    auto wish = in("BunnyShop", "House/Keeper/Wish")->get<Wish>();
    game.waitFor([&] { return wish->isThinking(); });
    auto sow = [&](const Ref<Movable>& packet, const Ref<farm::Bed>& into) {
        hold(packet, into->position() + Vec2{0, 1.6f});
        game.wait(0.2f);
        game.moveTo(into->position() + Vec2{-1.4f, -2});  // not in front of the telephone
        game.lift();
        game.wait(0.5f);
        EXPECT_FALSE(into->isFree());
    };
    auto stage = [](const Ref<farm::Bed>& of) { return of->get<farm::Seed>()->stage(); };

    sow(in("Fields", "Packet1")->get<Movable>(), bed);
    auto sprinkler = in("Fields", "Sprinkler")->get<Movable>();
    hold(sprinkler, bed->position() + Vec2{0, -1});
    game.waitFor([&] { return stage(bed) == 1; });
    game.moveTo(bed->position() + Vec2{-3.5f, -1.4f});
    game.lift();
    auto cloud = in("WaterYard", "PinkCloud")->get<Movable>();
    hold(cloud, bed->position() + Vec2{0, 1.8f});
    game.waitFor([&] { return stage(bed) >= 2; });
    game.moveTo(bed->position() + Vec2{-4.5f, 2});
    game.lift();
    tap(in("Fields", "Phone"), {0, 0.5f});
    auto plane = in("Fields", "Plane")->get<fields::WateringPlane>();
    game.waitFor([&] { return plane->shower->isPlaying(); });
    look({plane->position().x, 0});
    game.press(plane->position());
    game.moveTo(Vec2{bed->position().x - 0.3f, plane->position().y});
    game.waitFor([&] { return bool(bed->first()); });
    game.moveTo(plane->position() + Vec2{-3, 0});
    game.lift();

    // One carrot becomes a sack, and that makes another vegetable large.
    std::string wished = templateName(*wish->wished());
    auto seeds = copyAt(objectTemplate("farm/goods/" + wished.substr(wished.rfind('/') + 1) + "_seeds"),
                        other->position() + Vec2{2.2f, -1.9f});
    game.wait(0.1f);
    sow(seeds->get<Movable>(), other);
    take(bed->first(), in("Fields", "Cob/Tower/Throat")->position());
    Ref<Movable> sack;
    game.waitFor([&] {
        for (auto& one : findAll<fields::BeltPlace>())
            if (one->first()) sack = one->first();
        return bool(sack);
    });
    game.waitFor([&] { return !sack->spot() && !sack->isFalling(); });
    sprinkler->lieAt(other->position() + Vec2{0, -2});
    hold(sprinkler, other->position() + Vec2{0, -1});
    game.waitFor([&] { return bool(other->first()); });
    game.moveTo(other->position() + Vec2{2.5f, -1.4f});
    game.lift();
    auto vegetable = other->first();
    float size = vegetable->ownSize();
    hold(sack, other->position() + Vec2{0, 1.6f});
    game.wait(0.2f);
    game.moveTo(Vec2{other->position().x + 2, -3});
    game.lift();
    game.wait(1.5f);
    EXPECT_GT(vegetable->ownSize(), size * 1.15f);

    take(vegetable, in("BunnyShop", "House/Keeper")->position() + Vec2{0, 1.5f});
    auto goods = in("BunnyShop", "House/Goods")->get<bunny_shop::ShopWindow>();
    game.waitFor([&] { return goods->isOpen; }, 9);
    game.wait(1);
    auto pig = in("BunnyShop", "Pig")->get<Creature>();
    look({pig->position().x + 1, 0});
    game.press(in("BunnyShop", "House/Mannequin")->position() + Vec2{0, 1});
    game.moveTo(pig->middle());
    game.lift();
    ASSERT_EQ(pig->load().size(), 1u);
    EXPECT_TRUE(pig->load()[0]->get<Costume>());
}

TEST_F(FarmStories, TheWoolOfASheepFliesThroughTheAirAsClothes) {
    look({98, 0});
    game.wait(0.1f);
    auto sheep = in("Barn", "Grooming/Seat/Place/Sheep")->get<Movable>();
    game.press(in("Barn", "TrimmerRope/Trimmer")->get<Collider>()->bounds().middle());
    game.moveTo(sheep->middle());
    game.wait(1.7f);
    game.lift();
    game.wait(1);
    auto knitter = in("Barn", "Knitter/Mouth");
    auto wool = lyingNear(sheep->position(), "wool");
    ASSERT_TRUE(wool);
    take(wool, knitter->position() + Vec2{0, 0.4f});
    game.wait(5);
    auto garment = lyingNear(knitter->position(), "garment");
    ASSERT_TRUE(garment);
    auto clothing = garment->get<farm::Clothing>();
    take(garment, in("Laundry", "Washer/Body/Drum")->position());
    ASSERT_TRUE(garment->spot());
    game.waitFor([&] { return !garment->spot() && !garment->isFalling(); }, 9);
    EXPECT_TRUE(clothing->isWet());
    auto peg = in("Laundry", "Line/Peg3")->get<Spot>();
    take(garment, peg->position() - Vec2{0, 0.8f});
    EXPECT_EQ(garment->spot(), peg);
    game.wait(6);
    EXPECT_FALSE(clothing->isWet());
    tap(in("Laundry", "Windmill/Sails"));
    game.waitFor([&] { return !garment->spot() && !garment->isFalling(); }, 9);
    EXPECT_GT(garment->position().x, peg->position().x + 1);
}

TEST_F(FarmStories, TwoEggsBecomeOneAndThatADinosaur) {
    auto one = in("Barn", "Egg")->get<Movable>(), other = in("Barn", "OtherEgg")->get<Movable>();
    auto hen = in("Barn", "TinHen");
    take(one, in("Barn", "TinHen/Left")->position() + Vec2{0, 0.4f});
    take(other, in("Barn", "TinHen/Right")->position() + Vec2{0, 0.4f});
    game.wait(6);
    EXPECT_FALSE(one || other);
    auto made = lyingNear(hen->position(), "egg");
    ASSERT_TRUE(made);
    EXPECT_EQ(originalName(made->object()), "farm/goods/egg_2");
    auto giant = in("Barn", "GiantEgg/Place");
    tap(giant);
    game.wait(1);
    take(made, giant->position());
    game.waitFor([] { return !findAll<barn::Pterosaur>().empty(); }, 9);
}

TEST_F(FarmStories, RedWaterBecomesARedCloudThatBurstsInTheHandBelowItsRider) {
    using namespace water_yard;
    Colour red = colour("berry-mid");
    auto maker = in("WaterYard", "Whale/Drink")->get<CloudMaker>();
    auto cloudCount = [] { return findAll<WhiteCloud>().size(); };
    for (int full = maker->drinks(); full > 4; full--) {  // it is full, so that it takes no water yet
        tap(in("WaterYard", "Whale/Button"));
        game.wait(7);
    }
    auto bucket = in("WaterYard", "Bucket1")->get<Movable>();
    tap(in("WaterYard", "PinkTap/Flower"));
    take(bucket, in("WaterYard", "PinkTap")->position() + Vec2{0, 0.8f});
    game.wait(3.5f);
    take(bucket, in("WaterYard", "Whale/Mouth")->position());
    game.wait(5);
    size_t before = cloudCount();
    tap(in("WaterYard", "Whale/Button"));
    game.waitFor([&] { return cloudCount() > before; }, 9);
    game.wait(2);
    auto cloud = findAll<WhiteCloud>().back();
    EXPECT_EQ(cloud->water(), red);
    auto hen = in("WaterYard", "Hen")->get<Movable>();
    take(hen, cloud->middle());
    ASSERT_EQ(cloud->seat->first(), hen);
    game.wait(1);
    look({cloud->position().x, 0});
    game.press(cloud->position() + Vec2{-1.2f, 0});
    game.moveTo(cloud->position() + Vec2{0, 1});
    Vec2 view = mainCamera()->position();
    for (int i = 0; i < 60 && cloud; i++) {
        game.wait(0.1f);
        EXPECT_EQ(mainCamera()->position(), view) << "the view stays calm";
    }
    EXPECT_FALSE(cloud);
    game.wait(1);
    EXPECT_EQ(mainCamera()->position(), view);
    game.lift();
    game.wait(2);
    EXPECT_FALSE(hen->spot());
    EXPECT_LT(hen->position().y, -1) << "it is back on the street";
}
