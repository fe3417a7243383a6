#include "petcare/mud_room/dressing_corner/dressing_corner.h"

#include "engine/animator.h"
#include "petcare/mud_room/in_mud_room.h"

namespace dressing_corner {
namespace {

struct DressingCorner : mud_room::InMudRoom {
    DressingCorner() : InMudRoom("DressingCorner") {}
    Ref<DressingBooth> booth = thing("Booth/Place")->get<DressingBooth>();
    Ref<PullCurtain> curtain = thing("Booth/Curtain")->get<PullCurtain>();
    void pull(const char* cord) {
        game.drag(thing(cord), thing(cord)->position() - Vec2{0, 3});
        game.wait(1.3f);
    }
};

}  // namespace

TEST_F(DressingCorner, EachPullDressesWhoeverStandsInTheBoothInTheNextCostume) {
    bring(0);
    pull("BoothCord");
    game.waitFor([&] { return booth->isOpen; }, 5);
    EXPECT_EQ(pet->costume(), -1) << "nobody was in there";
    game.drag(pet, booth);
    ASSERT_TRUE(pet->spot());
    for (int costume : {0, 1}) {
        pull("BoothCord");
        game.drag(curtain->position() - Vec2{0, 2.5f}, curtain->position());
        EXPECT_FALSE(curtain->hangsOpen()) << "nobody peeps";
        game.waitFor([&] { return booth->isOpen; }, 8);
        EXPECT_TRUE(curtain->hangsOpen());
        EXPECT_EQ(pet->costume(), costume);
    }
    game.wait(5);
    game.drag(pet, Vec2{middle, -2});
    EXPECT_FALSE(pet->spot());
    pull("BoothCord");
    game.drag(pet, booth);
    game.wait(2);
    EXPECT_GT(std::abs(pet->position().x - booth->position().x), 1.5f) << "it does not look as if it changed in there";
}

TEST_F(DressingCorner, AHatIsSeenOverACostumeAndMakesRoomForTheNextOne) {
    bring(3.5f);
    pet->dressUp(0);
    auto hood = pet->object().child("Clothes/Hat");
    EXPECT_TRUE(hood->isShown());
    auto hat = thing("HatStool/Hats")->get<Spot>()->first();
    game.drag(hat, pet->position() + Vec2{0, 2.9f});
    ASSERT_TRUE(hat->spot());
    EXPECT_NE(pet->reaction(), "") << "it says what it thinks of the hat";
    EXPECT_FALSE(hood->isShown());
    pet->dressUp(1);
    EXPECT_FALSE(hat->spot());
    EXPECT_TRUE(hood->isShown());
}

TEST_F(DressingCorner, ACordGoesByWhereTheCurtainHangsThatAFingerHasMoved) {
    look(0);
    auto blind = thing("Window/Blind")->get<PullCurtain>();
    EXPECT_FALSE(blind->hangsOpen());
    game.drag(blind, Vec2{middle + 0.5f, 4.5f});
    EXPECT_TRUE(blind->hangsOpen());
    pull("WindowCord");
    EXPECT_FALSE(blind->hangsOpen());
    pull("WindowCord");
    EXPECT_TRUE(blind->hangsOpen());
}

TEST_F(DressingCorner, ToolsWorkAsLongAsTheyTouchAPetAndAllButTheFeatherGoHome) {
    bring(2.5f);
    for (auto [name, state] : {std::pair{"Shelf/Feather", "giggle"}, {"Fan", "fan"}, {"Perfume", "nod"}, {"Wand", "happy"}}) {
        auto tool = thing(name);
        Vec2 home = tool->position();
        game.press(tool);
        game.moveTo(pet->middle());
        game.wait(0.3f);
        EXPECT_EQ(pet->reaction(), state);
        game.moveTo(pet->middle() + Vec2{0, 4});
        game.wait(0.1f);
        EXPECT_EQ(pet->reaction(), "") << state;
        game.lift();
        game.wait(1.2f);
        EXPECT_EQ(distance(tool->position(), home) < 0.1f, std::string(name) != "Shelf/Feather") << name;
    }
}

TEST_F(DressingCorner, TheFeatherIsSeenBeforeThePetThatItHasTickled) {
    look(2);
    auto feather = findObject("Feather")->get<Movable>();
    for (float foot : {-1.4f, -2.6f, -3.95f}) {
        pet->lieAt({middle + 1, foot});
        feather->lieAt({middle + 3, -3});
        game.drag(feather, pet->middle());
        game.wait(1.5f);
        EXPECT_EQ(touchableAt(feather->middle()), &feather->object()) << foot;
    }
}

TEST_F(DressingCorner, ATissueWipesMudOffAndHatsComeInTurn) {
    bring(1);
    auto tools = findAll<mud_room::PetTool>().size();
    pet->getDirty();
    game.wait(0.5f);
    game.press(thing("Tissues/Box"));
    game.moveTo(pet->position() + Vec2{0.8f, 1.7f});  // one touch will do
    game.wait(0.2f);
    game.lift();
    game.wait(2);
    EXPECT_FALSE(pet->isDirty());
    EXPECT_EQ(findAll<mud_room::PetTool>().size(), tools) << "the tissue is thrown away";
    for (size_t taps = 1; taps <= 3; taps++) {
        game.tap(thing("Tissues/Box"));
        EXPECT_EQ(findAll<mud_room::PetTool>().size(), tools + taps) << "one for each tap";
        game.wait(0.3f);
    }
    auto hats = thing("HatStool/Hats")->get<Spot>();
    auto hat = hats->first();
    ASSERT_TRUE(hat);
    game.drag(hat, pet->position() + Vec2{0, 2.9f});
    game.waitFor([&] { return hats->first() && hats->first() != hat; }, 6);
    EXPECT_TRUE(hat->spot());
}

}  // namespace dressing_corner
