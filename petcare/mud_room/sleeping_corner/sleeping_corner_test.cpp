#include "petcare/mud_room/sleeping_corner/sleeping_corner.h"

#include "petcare/mud_room/in_mud_room.h"

namespace sleeping_corner {
namespace {

struct SleepingCorner : mud_room::InMudRoom {
    SleepingCorner() : InMudRoom("SleepingCorner") {}
};

}  // namespace

TEST_F(SleepingCorner, TheLampHidesNobodyWhoStandsBeforeIt) {
    bring(-1.6f);
    game.wait(0.1f);
    EXPECT_EQ(touchableAt(pet->get<Figure>()->point("mouth")), &pet->object());
}

TEST_F(SleepingCorner, TheBellSendsWhoeverIsInBedToSleepButOnlyInTheDark) {
    bring(-3);
    game.drag(pet, thing("Bed/Place"));
    ASSERT_TRUE(pet->spot());
    game.tap(thing("Stool/Lamp"));
    game.tap(thing("Bell"));
    game.wait(2);
    EXPECT_FALSE(pet->isSleeping()) << "the lamp is lit";
    game.tap(thing("Stool/Lamp"));
    game.wait(3);
    EXPECT_TRUE(pet->isSleeping()) << "the tune still plays";
    EXPECT_TRUE(pet->dream->isShown());
    game.wait(8);
    EXPECT_FALSE(pet->isSleeping());
    EXPECT_TRUE(pet->spot());
    game.wait(4);

    game.tap(thing("Bell"));
    game.waitFor([&] { return pet->isSleeping(); }, 3);
    auto other = findAll<mud_room::MudPet>().at(1);
    other->lieAt({middle - 3, -2.6f});
    game.drag(other, thing("Bed/Place"));
    game.wait(2);
    EXPECT_TRUE(other->isSleeping()) << "first the bell, then to bed";
    EXPECT_FALSE(pet->isSleeping()) << "it was pushed out";
}

}  // namespace sleeping_corner
