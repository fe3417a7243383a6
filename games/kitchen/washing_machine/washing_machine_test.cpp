#include "games/kitchen/washing_machine/washing_machine.h"

#include <gtest/gtest.h>

#include "engine/palette.h"
#include "engine/play.h"

namespace washing_machine {

struct Laundry : Play {
    WashingMachineGame& laundry = *WashingMachineGame::instance;
    Laundry() : Play("WashingMachine") {}

    HelpingHand::Move awaited(float most = 7) {
        waitFor([&] { return laundry.help->next().thing != nullptr; }, most);
        return laundry.help->next();
    }
    void doNext(float most = 7) {
        auto move = awaited(most);
        move.goal ? drag(move.thing, move.goal) : tap(move.thing);
    }
};

TEST(WashingMachine, PlaysToItsReward) {
    Laundry game;
    auto& laundry = game.laundry;
    auto first = game.awaited();
    for (auto& machine : laundry.machines)
        if (machine->mouth != first.goal) {
            game.drag(first.thing, machine->mouth);
            game.wait(1.5f);
        }
    EXPECT_EQ(laundry.dropCount, 0) << "nobody eats what has another colour";

    for (int i = 0; i < 18 + 3; i++) game.doNext(1.5f);
    for (int phase = 0; phase < 3; phase++) {
        for (int i = 0; i < 3; i++) game.doNext();
        if (phase == 0) game.waitFor([&] { return laundry.help->isShown(); }, 3);  // what closed machines are for is shown soon
        if (phase != 1) continue;
        auto machine = laundry.machines[0];
        game.tap(machine);
        EXPECT_EQ(machine->animator->state(), "wash") << "nobody stops it while it washes";
    }
    EXPECT_EQ(laundry.washed.size(), 6u);
    for (int i = 0; i < 6; i++) game.doNext(2);
    EXPECT_TRUE(laundry.washed.empty()) << "all that was washed is in the baskets";
    game.waitFor([&] { return laundry.cap->object().isShown(); }, 2);
    EXPECT_NE(laundry.cap->colour, colour("royal")) << "on a blue mane nobody sees it";
    game.waitFor("MiniGame", 6);
}

TEST(WashingMachine, AnyChildCanPlayIt) { childPlays("WashingMachine", 600); }

}  // namespace washing_machine
