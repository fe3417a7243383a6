#include "farm/barn/barn.h"

#include "engine/game.h"
#include "engine/original.h"
#include "world/ground.h"
#include "world/region_play.h"
#include "world/vessel.h"

namespace barn {
namespace {

struct FarmBarn : Region {
    FarmBarn() : Region("Farm", "Barn") { game.wait(1); }
    /// Something new that lies on the street in view.
    Ref<Movable> put(const char* what, float x) {
        auto thing = copyAt(objectTemplate(what), Vec2{middle + x, -2.7f})->get<Movable>();
        game.wait(0.1f);
        return thing;
    }
    Ref<Movable> held(const char* spot) const { return thing(spot)->get<Spot>()->first(); }
    static size_t count(const char* original) {
        return std::ranges::count_if(findAll<Movable>(), [&](auto& one) { return originalName(one->object()) == original; });
    }
};

}  // namespace

TEST_F(FarmBarn, AHenLaysForWhatSheWishesFor) {
    look(-5);
    auto hen = thing("HenLoft/Perch1/Hen")->get<LayingHen>();
    auto wish = hen->object().allBelow<Wish>(true)[0];
    auto nest = thing("HenLoft/Nest1")->get<Spot>();
    nest->first()->destroy();
    for (bool isWished : {false, true}) {
        game.waitFor([&] { return wish->isThinking(); });
        auto food = *std::ranges::find_if(
            wish->foods, [&](auto& one) { return (one->template get<Sprite>()->picture == wish->picture->picture) == isWished; });
        auto meal = copyAt(food, Vec2{middle - 5, -2.7f})->get<Movable>();
        game.drag(meal, hen->middle());
        game.wait(2);
        EXPECT_EQ(hen->get<Animator>()->state() == "lay", isWished);
        game.wait(2.5f);
        EXPECT_FALSE(meal) << "she eats everything";
        EXPECT_EQ(bool(nest->first()), isWished);
    }
    ASSERT_TRUE(nest->first());
    EXPECT_EQ(nest->first()->object().tag, "egg");
    EXPECT_NEAR(hen->position().y - nest->first()->position().y, 2.1f, 0.01f);
}

TEST_F(FarmBarn, AHenInTheNestIsSeenToWishForSomething) {
    look(-5);
    auto wheel = thing("HenLoft/Wheel")->get<LoftDoor>();
    auto hen = thing("Mother")->get<Movable>();
    auto wish = hen->object().allBelow<Wish>(true)[0];
    auto turnTwice = [&] {
        for (int i = 0; i < 2; i++) wheel->turn();
        game.wait(1);
    };
    turnTwice();
    hen->putInto(*thing("HenLoft/Nest2")->get<Spot>());
    game.waitFor([&] { return wish->isThinking(); });
    game.wait(1);
    EXPECT_EQ(visualsAt(wish->picture->bounds().middle()).back(), wish->picture) << "before the door";
    turnTwice();
    EXPECT_FALSE(wish->bubble->isShown()) << "behind it nobody can feed her";
}

TEST_F(FarmBarn, TheLoftShowsEitherItsPerchesOrItsNests) {
    look(-5);
    auto wheel = thing("HenLoft/Wheel");
    for (auto [perches, nests] : {std::pair(true, false), {false, false}, {false, true}, {false, false}, {true, false}}) {
        EXPECT_EQ(thing("HenLoft/Perch2")->get<Spot>()->isOpen, perches);
        EXPECT_EQ(thing("HenLoft/Nest2")->get<Spot>()->isOpen, nests);
        game.tap(wheel->position());
        game.wait(1);
    }
}

TEST_F(FarmBarn, TwoOfAKindBecomeOne) {
    look(0.5f);
    Vec2 left = thing("TinHen/Left")->position() + Vec2{0, 0.4f}, right = thing("TinHen/Right")->position() + Vec2{0, 0.4f};
    struct {
        const char *one, *other, *result;
    } cases[]{{"farm/goods/egg_1", "farm/goods/egg_1", "farm/goods/egg_2"},
              {"farm/goods/egg_3", "farm/goods/egg_3", "farm/goods/egg_4"},
              {"farm/goods/egg_4", "farm/goods/egg_4", nullptr},
              {"farm/goods/egg_1", "farm/goods/egg_2", nullptr},
              {"world/food/apple", "world/food/carrot", nullptr}};
    for (auto& [one, other, result] : cases) {
        auto first = put(one, -1), second = put(other, 2);
        size_t before = result ? count(result) : 0;
        game.drag(first, left);
        game.drag(second, right);
        game.wait(6.5f);
        EXPECT_EQ(!first && !second, result != nullptr) << one << " and " << other;
        EXPECT_EQ(result ? count(result) : 1, before + 1);
        EXPECT_TRUE(thing("TinHen/Left")->get<Spot>()->isOpen);
        if (first) first->destroy();
        if (second) second->destroy();
    }
    EXPECT_EQ(thing("TinHen/Sum/Both")->get<Sprite>()->picture, objectTemplate("farm/goods/egg_4")->get<Sprite>()->picture)
        << "each new stage shows the next one";
    auto first = thing("Egg")->get<Movable>(), second = thing("OtherEgg")->get<Movable>();
    game.drag(first, left);
    game.drag(second, right);
    game.wait(6.5f);
    EXPECT_FALSE(first || second) << "those that lie here from the start, too";

    size_t before = count("farm/goods/egg_3");
    std::vector cups{left, right};
    for (auto& one : findAll<Movable>())
        if (originalName(one->object()) == "farm/goods/egg_2") {
            one->lieAt({middle, -2.7f});
            game.drag(one, cups.back());
            cups.pop_back();
        }
    game.wait(6.5f);
    EXPECT_EQ(count("farm/goods/egg_3"), before + 1) << "and those that it has made itself";

    auto apple = put("world/food/apple", -1), other = put("world/food/apple", 2);
    game.drag(apple, left);
    game.drag(other, right);
    game.wait(6.5f);
    ASSERT_TRUE(apple);
    EXPECT_FALSE(other);
    EXPECT_FLOAT_EQ(apple->ownSize(), 1.2f);
    EXPECT_FLOAT_EQ(apple->weight, 1.2f);
}

TEST_F(FarmBarn, TwoOfEachFoodBecomeALargeOne) {
    look(0.5f);
    auto left = thing("TinHen/Left")->get<Spot>(), right = thing("TinHen/Right")->get<Spot>();
    for (auto& original : freshFoods()) {
        auto one = copyAt(original, left->position())->get<Movable>(),
             other = copyAt(original, right->position())->get<Movable>();
        game.wait(0.1f);
        one->putInto(*left);
        other->putInto(*right);
        game.wait(6);
        ASSERT_TRUE(one && !other && !one->spot()) << original->name;
        EXPECT_FLOAT_EQ(one->ownSize(), 1.2f) << original->name;
        one->destroy();
    }
}

TEST_F(FarmBarn, AnEggHatchesAndWhatWasHatchedFliesAway) {
    look(3);
    auto place = thing("GiantEgg/Place");
    Ref<Pterosaur> before;
    for (int i = 0; i < 2; i++) {
        game.tap(place->position());
        game.wait(1);
        game.drag(put("farm/goods/egg_1", 1), place->position());
        game.wait(4);
        auto all = findAll<Pterosaur>();
        ASSERT_FALSE(all.empty());
        EXPECT_NEAR(all.back()->position().y, place->position().y + 1.5f, 0.05f);
        if (before) {
            game.wait(3);
            EXPECT_FALSE(before) << "the next one sends it off";
        }
        before = all.back();
    }
    game.tap(before->position() + Vec2{0, 0.5f});
    game.wait(6);
    EXPECT_FALSE(before);
}

TEST_F(FarmBarn, WoolOfASheepBecomesClothes) {
    look(7.5f);
    auto sheep = thing("Grooming/Seat/Place/Sheep")->get<Movable>();
    auto trimmer = thing("TrimmerRope/Trimmer");
    game.press(trimmer->get<Collider>()->bounds().middle());
    EXPECT_TRUE(trimmer->get<AudioSource>()->isPlaying()) << "it hums in the hand";
    game.moveTo(sheep->middle());
    game.wait(1.7f);
    EXPECT_EQ(count("farm/goods/wool"), 1u);
    game.wait(1.5f);
    EXPECT_EQ(count("farm/goods/wool"), 2u);
    game.lift();
    game.wait(3);
    EXPECT_EQ(count("farm/goods/wool"), 2u) << "it works only while it is held";
    EXPECT_FALSE(trimmer->get<AudioSource>()->isPlaying());
    Ref<Movable> wool;
    for (auto& one : findAll<Movable>())
        if (one->object().tag == "wool") wool = one;
    auto garments = wool->get<Changeable>()->clothing;
    game.drag(wool, thing("Knitter/Mouth")->position() + Vec2{0, 0.4f});
    game.wait(1);
    EXPECT_TRUE(held("Knitter/Mouth"));
    game.wait(4);
    EXPECT_FALSE(wool);
    EXPECT_FALSE(held("Knitter/Mouth"));
    EXPECT_TRUE(std::ranges::any_of(findAll<Movable>(), [&](auto& one) {
        return std::ranges::count(garments, originalOf(one->object())) && !one->spot();
    })) << "it hands out what it has made";
}

TEST_F(FarmBarn, TheSeatGoesWithItsLeverAndWithTheFinger) {
    look(7);
    auto seat = thing("Grooming/Seat");
    float low = seat->position().y;
    auto lever = thing("Grooming/Lever")->get<Collider>();
    for (float height : {0.8f, 0.f}) {
        game.tap(lever->bounds().middle());
        game.wait(1.5f);
        EXPECT_NEAR(seat->position().y, low + height, 0.01f);
    }
    game.tap(lever->bounds().middle());
    game.wait(0.7f);
    game.tap(lever->bounds().middle());
    game.tap(seat->position());
    game.wait(1);
    EXPECT_NEAR(seat->position().y, low + 0.8f, 0.01f) << "nothing stops it on its way";
    game.tap(lever->bounds().middle());
    game.wait(1.5f);
    game.drag(seat->position(), seat->position() + Vec2{0, 2});
    EXPECT_NEAR(seat->position().y, low + 0.8f, 0.01f);
    game.tap(lever->bounds().middle());
    game.wait(1.5f);
    EXPECT_NEAR(seat->position().y, low, 0.01f) << "at its top the lever lowers it";
}

TEST_F(FarmBarn, AFedCowGivesMilkForTheBarrel) {
    look(13);
    auto milk = thing("Barrel")->get<Vessel>();
    float before = milk->level;
    auto cow = findObject("Cow")->get<Movable>();
    game.drag(put("world/food/carrot", 13.8f), cow->get<Figure>()->point("mouth"));
    game.wait(4);
    ASSERT_EQ(count("farm/goods/milk_bottle"), 1u);
    Ref<Movable> bottle;
    for (auto& one : findAll<Movable>())
        if (one->object().tag == "milk") bottle = one;
    game.drag(bottle, thing("Barrel/Pour")->position() + Vec2{0, 0.7f});
    game.wait(3);
    EXPECT_FALSE(bottle) << "it is used up";
    EXPECT_NEAR(milk->level, before + 1, 0.01f);

    auto bucket = thing("Barrel/Below/MilkBucket")->get<Movable>();
    EXPECT_TRUE(bucket->get<Vessel>()->isEmpty());
    game.tap(thing("Barrel/Handle"));
    game.wait(4);
    EXPECT_FALSE(bucket->get<Vessel>()->isEmpty());
    EXPECT_NEAR(milk->level, before, 0.1f);
    for (int tap = 0; tap < 3; tap++) {
        game.tap(thing("Barrel")->position() + Vec2{-0.5f, 1.4f});
        game.wait(0.6f);
    }
    game.wait(8);
    EXPECT_NEAR(milk->level, before - 3, 0.1f) << "each tap lets out more";
    milk->pour(100);
    bucket->get<Vessel>()->pour(10);
    game.tap(thing("Barrel")->position() + Vec2{-0.5f, 1.4f});
    game.wait(4);
    EXPECT_TRUE(bucket->get<Vessel>()->isEmpty()) << "nothing comes out of an empty one";
    game.tap(thing("Barrel/Handle"));
    EXPECT_TRUE(thing("Barrel/Handle")->get<Animator>()->hasEnded()) << "and its tap does not turn";
}

TEST_F(FarmBarn, FourChicksRunAfterTheirHen) {
    look(-4);
    auto hen = thing("Mother")->get<Movable>();
    game.press(hen->middle());
    game.moveTo(Vec2{middle - 8.5f, 0.5f});
    game.wait(3);
    for (auto name : {"Chick1", "Chick2", "Chick3", "Chick4"})
        EXPECT_NEAR(thing(name)->position().x, hen->position().x, 2.5f) << name;
    game.lift();
    for (float place : {-8.3f, -4.5f, -7.1f, -3.6f, -6.4f}) {
        hen->lieAt({middle + place, -2.7f});
        game.wait(4);
        for (auto name : {"Chick1", "Chick2", "Chick3", "Chick4"})
            EXPECT_EQ(thing(name)->get<Animator>()->state(), "idle") << name << " runs on the spot beside her";
    }

    auto ledge = createObject("Ledge");
    ledge->setPosition({middle - 3, 2});
    ledge->add<Box>()->size = Vec2{2, 0.4f};
    ledge->add<Ground>();
    auto chick = thing("Chick1")->get<Movable>();
    chick->lieAt(ledge->position());
    game.press(hen->middle());
    game.moveTo(hen->middle() + Vec2{-0.5f, 2});
    game.wait(3);
    EXPECT_LT(chick->position().y, -1) << "it does not run on in the air";
    game.lift();
}

TEST_F(FarmBarn, TheWheelbarrowTakesAChickAlongAndTheDonkeyGoesByItself) {
    look(-8);
    auto barrow = thing("Wheelbarrow");
    auto chick = thing("Chick4")->get<Movable>();
    game.drag(chick, barrow->position() + Vec2{-0.6f, 1});
    game.wait(1);
    float before = barrow->position().x;
    ASSERT_TRUE(chick->spot());
    Vec2 handle = barrow->position() + Vec2{-1.7f, 0.8f};
    game.press(handle);
    game.moveTo(handle + Vec2{3, 0});
    game.wait(0.5f);
    EXPECT_LT(barrow->child("Tray")->localTurn(), -10) << "it is held by its handles";
    game.lift();
    game.wait(2);
    EXPECT_GT(barrow->position().x, before + 2);
    EXPECT_NEAR(chick->position().x, barrow->position().x - 0.6f, 0.2f);
    EXPECT_FLOAT_EQ(barrow->child("Tray")->localTurn(), 0);

    auto donkey = thing("Donkey");
    Vec2 start = donkey->position();
    game.press(start + Vec2{0, 1.5f});
    input::fingerMoved(0, pointer().screen + Vec2{tapReach() * 0.9f, 0});
    game.wait(1 / 60.f);
    game.lift();
    EXPECT_EQ(donkey->get<Animator>()->state(), "tap");
    game.wait(2);
    EXPECT_NEAR(donkey->position().x, start.x, 0.5f) << "a tap that slides is no push";
    game.drag(start + Vec2{0, 1.5f}, start + Vec2{2, 4});
    game.wait(3);
    EXPECT_GT(donkey->position().x, start.x + 1);
    EXPECT_FLOAT_EQ(donkey->position().y, start.y) << "it cannot be lifted";
}

TEST_F(FarmBarn, HoldsWhateverAChildDoes) {
    playAtRandom(300);
    takeEverybodyOut();
}

}  // namespace barn
