#include "games/halloween/bat_pieces/bat_pieces.h"

#include <gtest/gtest.h>

#include "core/scene_components/animated.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/play.h"

namespace bat_pieces {

struct BatPieces : testing::Test {
    Play game{"BatPieces"};
    BatPiecesGame& street = *BatPiecesGame::instance;

    Ref<StreetPiece> piece() const {
        for (auto& one : game.all<StreetPiece>())
            if (!one->isDropped && !one->isMoving && one->get<Collider>()->isOn()) return one;
        return nullptr;
    }
    /// Puts all pieces on the machine, and returns how long the child had to wait for the first one.
    float build() {
        float before = gameSeconds();
        game.waitFor([&] { return bool(piece()); }, 12);
        float waited = gameSeconds() - before;
        auto machine = street.here()->thing;
        while (!machine->isFinished()) {
            game.waitFor([&] { return bool(piece()); }, 3);
            game.drag(piece(), machine);
            game.wait(0.2f);
        }
        return waited;
    }
};

TEST_F(BatPieces, PlaysToItsReward) {
    constexpr float longestWait = 7;
    EXPECT_LE(build(), longestWait);
    for (int level = 1; level <= 3; level++) {
        game.wait(0.1f);
        EXPECT_EQ(street.level, level);
        EXPECT_LE(build(), longestWait);
        EXPECT_TRUE(mainCamera()->view().holds(street.bat->position())) << "the bat hangs in view";
        Rect view = mainCamera()->view();
        auto answers = [&](auto& thing) { return view.holds(thing->position()); };
        EXPECT_TRUE(std::ranges::any_of(game.all<PlayfulThing>(), answers)) << "the lane answers meanwhile";
        auto machine = street.here()->thing;
        float done = gameSeconds();
        game.waitFor([&] { return machine->isReady; }, 5);
        EXPECT_LE(gameSeconds() - done, longestWait);
        game.tap(street.bat);
        game.tap(machine);
        auto seen = street.bat->animator;
        game.waitFor([&] { return seen->state() == "hit"; }, 3);
        game.wait(0.4f);
        EXPECT_TRUE(mainCamera()->view().holds(seen->get<Figure>()->point("eye_l"))) << "it is seen that the bat is hit";
        game.waitFor([&] { return street.level > level; }, 8);
        EXPECT_EQ(seen->state(), "hit") << "whatever it did before";
    }
    game.waitFor("MiniGame", 20);
}

TEST_F(BatPieces, APieceFillsItsOwnSlotWhereverItIsLetGoOnTheMachine) {
    game.waitFor([&] { return bool(piece()); }, 12);
    auto photo = street.here()->thing;
    auto one = piece();
    Vec2 home = one->position();
    auto slot = photo->slots.at(one->slotIndex);
    game.drag(one, home + Vec2{1, 0.3f});
    EXPECT_FALSE(slot->isShown());
    game.waitFor([&] { return !one->isMoving && one->get<Collider>()->isOn(); }, 3);
    EXPECT_EQ(one->position(), home);
    game.drag(one, photo->get<Collider>()->bounds().max - Vec2{0.3f, 0.3f});
    EXPECT_TRUE(slot->isShown());
    EXPECT_EQ(photo->dropCount, 1);
}

TEST_F(BatPieces, WhenTappedTheBatFlapsWhereItHangs) {
    build();
    game.waitFor([&] { return !street.travellingCamera->isMoving && street.bat->get<Collider>()->isWorking(); }, 20);
    for (int taps = 0; taps < 2; taps++) {
        game.tap(street.bat);
        EXPECT_EQ(street.bat->animator->state(), "flap");
        for (int i = 0; i < 8; i++) {
            game.wait(0.2f);
            EXPECT_LT(street.bat->animator->get<Figure>()->point("eye_l").y, mainCamera()->view().max.y) << "it is seen";
        }
    }
    EXPECT_EQ(street.bat->animator->state(), "hang");
}

TEST_F(BatPieces, EndsWhenAskedTo) {
    game.wait(1);
    street.end();
    game.waitFor("MiniGame", 4.6f);
}

TEST(BatPiecesScene, AnyChildCanPlayIt) { childPlays("BatPieces", 600); }

}  // namespace bat_pieces
