#include "petcare/mud_room/sleeping_corner/sleeping_corner.h"

#include "core/world/region_test.h"
#include "petcare/mud_room/mud_pet.h"

namespace sleeping_corner {
namespace {

struct SleepingCorner : Region {
    SleepingCorner() : Region("MudRoom", "SleepingCorner") {}
};

}  // namespace

TEST_F(SleepingCorner, TheBellSendsWhoeverIsInBedToSleepButOnlyInTheDark) {
    auto pet = findFirst<mud_room::MudPet>();
    pet->lieAt({middle - 3, -2.6f});
    look(0);
    game.drag(pet, thing("Bed/Place"));
    ASSERT_TRUE(pet->spot());
    game.tap(thing("Lamp"));
    game.tap(thing("Bell"));
    game.wait(2);
    EXPECT_FALSE(pet->isSleeping()) << "the lamp is lit";
    game.tap(thing("Lamp"));
    game.tap(thing("Bell"));
    game.wait(2);
    EXPECT_FALSE(pet->isSleeping()) << "the first tune is not over";
    game.wait(13);
    game.tap(thing("Bell"));
    game.wait(3);
    EXPECT_TRUE(pet->isSleeping());
    EXPECT_TRUE(pet->dream->isShown());
    game.wait(8);
    EXPECT_FALSE(pet->isSleeping());
    EXPECT_TRUE(pet->spot());
}

}  // namespace sleeping_corner
