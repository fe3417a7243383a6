#include "games/search/underwater_explore/underwater_explore.h"

#include <gtest/gtest.h>

#include "core/back/back_button.h"
#include "engine/play.h"

namespace underwater_explore {

using Sea = UnderwaterExploreGame;

void lightUp(Play& game, Ref<HiddenFish> fish) {
    auto& sea = *Sea::instance;
    game.drag(sea.submarine, Vec2{fish->position().x - 0.2f, 2.4f});
}

TEST(UnderwaterExplore, PlaysToItsReward) {
    Play game("UnderwaterExplore");
    auto& sea = *game.first<Sea>();
    auto isReady = [&] { return sea.submarine->get<Collider>()->isOn(); };
    game.wait(1.5f);
    game.tap(sea.swimming[1]);  // an impatient child taps fish before it is dark

    for (int count = 1; count <= 5; count++) {
        game.waitFor(isReady, 15);
        auto sought = sea.sought;
        for (auto& fish : sea.swimming)
            EXPECT_FLOAT_EQ(fish->object().scale().x, 1) << "who was in the submarine comes back as large as before";
        auto other = sea.swimming[sea.swimming[0] == sought];
        game.drag(sea.submarine, Vec2{sought->position().x > 0 ? -6.f : 6.f, 2.4f});
        game.tap(sought->position());
        EXPECT_FALSE(sea.isFishOnItsWay) << "nobody is found in the dark";

        lightUp(game, other);
        game.tap(other->position());
        game.waitFor([&] { return !sea.isFishOnItsWay; }, 2);
        EXPECT_FALSE(other->object().isShown()) << "the wrong one has fled";
        EXPECT_EQ(sea.swimming.size(), sea.places.size()) << "another one takes its place";
        game.wait(1.3f);

        lightUp(game, sought);
        game.tap(sought->position());
        game.waitFor([&] { return sea.foundCount == count; }, 2);
    }
    game.waitFor("MiniGame", 12);
}

TEST(UnderwaterExplore, TheSubmarineAndWhoIsSoughtAreInViewOnAFoldedPhone) {
    Play game("UnderwaterExplore", [] { setScreenWidth(2400); });
    auto& sea = *game.first<Sea>();
    auto isReady = [&] { return sea.submarine->get<Collider>()->isOn(); };
    game.waitFor(isReady, 15);
    game.drag(sea.submarine, Vec2{9.2f, 2.4f});
    setScreenWidth(1440);
    game.wait(0.1f);
    lightUp(game, sea.sought);
    game.tap(sea.sought->position());
    game.waitFor([&] { return sea.foundCount == 1; }, 2);
    game.waitFor(isReady, 15);
    EXPECT_TRUE(mainCamera()->view().holds(sea.magnifier->position()));
}

TEST(UnderwaterExplore, WhoHasMovedTheSubmarineSearchesWithoutAHand) {
    Play game("UnderwaterExplore");
    auto& sea = *game.first<Sea>();
    auto isReady = [&] { return sea.submarine->get<Collider>()->isOn(); };
    game.waitFor(isReady, 15);
    game.wait(3);
    EXPECT_TRUE(sea.help->isShown());
    lightUp(game, sea.sought);
    game.tap(sea.sought->position());
    game.waitFor([&] { return !isReady(); }, 2);
    game.waitFor(isReady, 15);
    game.wait(3);
    EXPECT_FALSE(sea.help->isShown()) << "it points at who is sought";
}

TEST(UnderwaterExplore, BurstBubblesMakeRoomForNewOnes) {
    Play game("UnderwaterExplore");
    auto& sea = *game.first<Sea>();
    sea.bubbles = 1;
    game.wait(2.5f);
    ASSERT_EQ(game.all<BubbleTap>().size(), 1u);
    auto bubble = game.first<BubbleTap>();
    game.tap(bubble);
    EXPECT_FALSE(bubble);
    game.wait(2);
    EXPECT_EQ(game.all<BubbleTap>().size(), 1u);
}

TEST(UnderwaterExplore, NoBubbleLeadsAFingerToTheWayBack) {
    Play game("UnderwaterExplore");
    auto wayBack = game.first<DoubleTapToBack>()->get<Collider>();
    for (int moment = 0; moment < 100; moment++) {
        game.wait(0.5f);
        for (auto& bubble : game.all<BubbleTap>()) ASSERT_FALSE(wayBack->holds(bubble->position()));
    }
}

TEST(UnderwaterExplore, AnyChildCanPlayIt) { childPlays("UnderwaterExplore", 600); }

}  // namespace underwater_explore
