#include "games/halloween/spooky_dots/spooky_dots.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace spooky_dots {

struct SpookyDots : testing::Test {
    Play game{"SpookyDots"};
    SpookyDotsGame& desert = *game.first<SpookyDotsGame>();

    Ref<BridgeLever> lever() { return desert.bridges[desert.bridgeIndex]->lever; }
    Ref<Star> nextStar() {
        for (auto& star : game.all<Star>())
            if (star->isActive) return star;
        return nullptr;
    }
    void waitForStars() {
        game.waitFor([&] { return bool(nextStar()); }, 40);
    }
    void draw() {
        waitForStars();
        size_t taps = game.first<ConnectDots>()->points.size() - 1;
        for (size_t i = 0; i < taps; i++) {
            game.waitFor([&] { return bool(nextStar()); }, 2);
            game.tap(nextStar());
        }
        game.waitFor([&] { return !shapes().empty(); }, 10);
    }
    std::vector<Ref<DrawnShape>> shapes() {
        std::vector<Ref<DrawnShape>> found;
        for (auto& one : game.all<DrawnShape>())
            if (one->isOn() && !one->isDropped && one->get<Collider>()->isOn()) found.push_back(one);
        return found;
    }
    Ref<ShapeShadow> shadow(int key) {
        for (auto& one : game.all<ShapeShadow>())
            if (one->key == key) return one;
        return nullptr;
    }
    void match() {
        while (!shapes().empty()) {
            auto [shape, itsShadow] = desert.help->next();
            game.drag(shape, itsShadow->position());
        }
    }
    void pull() {
        game.waitFor([&] { return lever()->isReady; }, 3);
        game.tap(lever());
    }
};

TEST_F(SpookyDots, PlaysToItsReward) {
    waitForStars();
    EXPECT_TRUE(desert.hand->object().isShown());
    EXPECT_TRUE(desert.help->next().thing->get<Star>()->isActive);
    game.tap(lever());
    game.tap(desert.puzzle->points[3]);  // not its turn
    game.wait(1.5f);
    EXPECT_EQ(desert.puzzle->counter, 1);

    draw();
    EXPECT_FALSE(desert.hand->object().isShown());
    auto item = shapes()[0];
    Vec2 home = item->position();
    game.drag(item, shadow(ShapeShadow::none)->position());
    game.waitFor([&] { return !shapes().empty(); });
    EXPECT_LT(distance(item->position(), home), 0.001f) << "not its shadow";
    EXPECT_EQ(desert.shapesMatched, 0);

    match();
    game.wait(0.8f);
    game.tap(lever());  // it is still on its way up
    game.waitFor([&] { return lever()->isReady; }, 1);
    game.wait(0.5f);
    EXPECT_NEAR(lever()->object().turn(), 0, 0.01f) << "it stands, for the child to pull it";
    pull();
    for (int bridge = 1; bridge < 5; bridge++) {
        game.waitFor([&] { return desert.bridgeIndex == bridge; }, 5);
        draw();
        EXPECT_EQ(shapes().size(), bridge < 4 ? 1u : 3u);
        match();
        pull();
    }
    game.waitFor("MiniGame", 20);
}

TEST_F(SpookyDots, OneFingerCanDrawFromStarToStar) {
    waitForStars();
    auto points = desert.puzzle->points;
    game.press(points[0]->position());
    for (size_t i = 1; i < points.size(); i++) {
        game.waitFor([&] { return points[i]->isActive; }, 2);
        game.moveTo(points[i]->position());
    }
    game.wait(1);
    EXPECT_EQ(desert.puzzle->counter, static_cast<int>(points.size()));
}

TEST_F(SpookyDots, EachBridgeAsksForSomethingElse) {
    struct Shadow {
        float size, turn;
        bool isSameShape;
    };
    std::vector<std::array<Shadow, 3>> bridges{{{{1, 0, true}, {1, 0, false}, {1, 0, false}}},
                                               {{{1, 0, true}, {0.6f, 0, true}, {1.2f, 0, true}}},
                                               {{{1, 0, true}, {1, 60, true}, {1, -80, true}}},
                                               {{{1, 0, true}, {1, 80, false}, {1, -80, false}}},
                                               {{{0.8f, 0, true}, {0.6f, 0, true}, {1.1f, 0, true}}}};
    for (int bridge = 0; bridge < 5; bridge++) {
        SCOPED_TRACE(bridge);
        openScene("SpookyDots");
        game.wait(0.1f);
        auto& desert = *game.first<SpookyDotsGame>();
        desert.bridgeIndex = bridge;
        draw();
        for (int i = 0; i < 3; i++) {
            auto shadow = desert.puzzle->shadowPlaces[i]->child(0);
            const Shadow& wanted = bridges[bridge][i];
            EXPECT_NEAR(shadow->localScale().x, wanted.size, 0.001f);
            EXPECT_NEAR(shadow->localTurn(), wanted.turn, 0.001f);
            EXPECT_EQ(shadow->name == desert.puzzle->drawing->name, wanted.isSameShape);
        }
    }
}

TEST(SpookyDotsAtRandom, AnyChildCanPlayIt) { childPlays("SpookyDots", 600); }

}  // namespace spooky_dots
