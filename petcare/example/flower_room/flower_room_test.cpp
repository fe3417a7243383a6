#include "petcare/example/flower_room/flower_room.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace flower_room {

TEST(FlowerRoom, EachFlowerCountsOnceAndTheThirdPaysTheSmiley) {
    Play game("FlowerRoom");
    auto flowers = game.all<Flower>();
    for (int i : {0, 1, 1, 2}) {
        EXPECT_FALSE(game.first<FlowerRoom>()->isThoughtVisible);
        game.tap(flowers.at(i));
        game.wait(1);
    }
    game.waitFor([&] { return bool(game.first<FlowerRoom>()->thought); });
}

}  // namespace flower_room
