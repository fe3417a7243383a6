#include "petcare/mud_room/mud_garden/mud_garden.h"

#include "petcare/mud_room/mud_pet.h"
#include "world/region_play.h"

namespace mud_garden {
namespace {

struct MudGarden : Region {
    MudGarden() : Region("MudRoom", "MudGarden") {}
    long flowers() const {
        return std::ranges::count_if(thing("PinkFlower")->allBelow<Grower>(), [](auto& one) { return bool(one->first()); });
    }
    Ref<Object> can = thing("Can");
    void water(float seconds) {
        game.press(can);
        game.moveTo(thing("PinkFlower")->position() + Vec2{1.4f, 4.8f});  // its water falls on the head
        game.wait(seconds);
        game.moveTo(Vec2{middle - 1.5f, -3.4f});
        game.lift();
        game.wait(1.5f);
    }
};

}  // namespace

TEST_F(MudGarden, TheFlowerOpensAtTheFirstWateringAndFromTheThirdOnThereAreFlowersToPick) {
    look(-4);
    auto bed = thing("PinkFlower")->get<FlowerBed>();
    game.wait(2);
    EXPECT_FALSE(bed->isOpen());
    water(2);
    EXPECT_TRUE(bed->isOpen());
    water(2);
    EXPECT_EQ(flowers(), 0);
    water(2);
    ASSERT_EQ(flowers(), 2);
    auto picked = thing("PinkFlower")->getBelow<Grower>()->first();
    game.drag(picked, Vec2{middle - 8, -3});
    game.wait(2);
    EXPECT_FALSE(picked) << "dropped, it is gone";
    water(2);
    EXPECT_EQ(flowers(), 2) << "and the next one grows";
}

TEST_F(MudGarden, TheCanIsAShowerToo) {
    look(0);
    auto pet = thing("Pet")->get<mud_room::MudPet>();
    pet->getDirty();
    game.press(can);
    for (float height : {1.5f, 2.2f, 3.f, 3.4f}) {
        game.moveTo(pet->position() + Vec2{1.5f, height});
        game.wait(0.5f);
    }
    EXPECT_EQ(pet->reaction(), "wash");
    EXPECT_FALSE(pet->isDirty());
    game.moveTo(Vec2{middle + 2, -3});
    game.lift();
    EXPECT_EQ(pet->reaction(), "");
}

TEST_F(MudGarden, TheCanComesOffAHeadAlone) {
    look(0);
    auto pet = thing("Pet")->get<mud_room::MudPet>();
    Vec2 place = pet->position();
    game.drag(can, pet->middle());
    game.wait(1);
    ASSERT_TRUE(can->get<Movable>()->spot());
    game.drag(boundsOf(*can).middle() - Vec2{0, 0.3f}, Vec2{middle + 4, -3.6f});
    EXPECT_FALSE(can->get<Movable>()->spot());
    EXPECT_EQ(pet->position(), place);
}

TEST_F(MudGarden, WhoeverFallsIntoTheMudFromHighAboveSitsInIt) {
    look(1.3f);
    auto pet = thing("Pet")->get<mud_room::MudPet>();
    game.drag(pet, thing("Mud")->position() + Vec2{-0.5f, 6});
    game.waitFor([&] { return pet->isDirty(); }, 3);
    EXPECT_EQ(pet->posture(), "sit");
    EXPECT_LT(pet->position().y, -2.5f);
}

TEST_F(MudGarden, TheNeighboursClapForWhoSitsDownInTheMud) {
    look(1.3f);
    auto pet = thing("Pet")->get<mud_room::MudPet>(), neighbour = findObject("SnackKitchen")->getBelow<mud_room::MudPet>();
    neighbour->lieAt({middle + 6, -1.6f});
    game.drag(pet, thing("Mud")->position() + Vec2{0, 1.5f});
    game.waitFor([&] { return pet->isDirty(); }, 3);
    game.waitFor([&] { return neighbour->reaction() == "clap"; }, 1);
    game.wait(6);
    EXPECT_EQ(pet->reaction(), "") << "it sits there in peace";
    EXPECT_EQ(pet->posture(), "sit");
}

TEST_F(MudGarden, TheBirdComesBackToItsPlace) {
    look(1.3f);
    auto bird = thing("Bird");
    constexpr float highest = 5;
    for (int visit = 0; visit < 2; visit++) {
        game.waitFor([&] { return bird->get<Collider>()->isOn(); }, 13);
        EXPECT_LT(bird->position().y, 0);
        game.tap(bird);
        game.wait(4);
        EXPECT_GT(bird->position().y, highest);
    }
}

TEST_F(MudGarden, WhoeverLivesHereGoesRoundAndMindsATap) {
    look(3);
    auto snail = thing("Snail"), butterfly = thing("Butterfly");
    game.tap(snail);
    Vec2 hidden = snail->position();
    game.wait(2);
    EXPECT_EQ(snail->position(), hidden);
    EXPECT_EQ(snail->get<Animator>()->state(), "idle");
    game.tap(hidden + Vec2{0, 0.6f});
    game.wait(1.2f);
    EXPECT_EQ(snail->get<Animator>()->state(), "walk") << "after three seconds, however often it is tapped";
    float left = 99, right = -99;
    for (int i = 0; i < 24; i++) {
        game.wait(0.5f);
        left = std::min(left, snail->position().x - middle);
        right = std::max(right, snail->position().x - middle);
        EXPECT_TRUE(Rect::around({middle, 2}, {18, 5}).holds(butterfly->position()));
    }
    EXPECT_GT(right - left, 2) << "to and fro";
    EXPECT_GT(left, 5.3f);
    EXPECT_LT(right, 8.6f);
}

}  // namespace mud_garden
