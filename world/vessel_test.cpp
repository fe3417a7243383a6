#include "world/vessel.h"

#include "engine/collider.h"
#include "world/region_play.h"
#include "world/world.h"

namespace {

/// Where the town's street is bare.
struct Vessels : InWorld {
    Vessels() : InWorld("citygame") {
        look({x, 0});
        game.wait(1);
    }
    Ref<Object> put(const char* what, Vec2 at) {
        auto made = copyAt(objectTemplate(what), Vec2{x, 0} + at);
        game.wait(0.1f);
        return made;
    }
    static constexpr float x = 202;
};

}  // namespace

TEST_F(Vessels, ABucketCarriesWaterFromTheTapToTheBarrelAndBack) {
    auto tap = createObject("Tap");
    tap->setPosition({x - 4, -1.6f});
    tap->add<Box>()->size = Vec2{2, 2};
    auto faucet = tap->add<Faucet>();
    auto bucket = put("world/props/bucket", {0, -3})->get<Movable>();
    auto water = bucket->get<Vessel>();
    auto barrel = createObject("Barrel");
    barrel->setPosition({x + 4, -2});
    barrel->add<Box>()->size = Vec2{2, 2};
    auto content = barrel->add<Vessel>();
    content->size = 5;
    auto opening = barrel->add<PouringPlace>();
    opening->holds = content;
    game.wait(0.1f);

    EXPECT_FALSE(opening->wants(*bucket)) << "empty";
    game.drag(bucket, tap->position());
    game.wait(1);
    EXPECT_EQ(water->level, 0) << "it does not run yet";
    faucet->turn();
    game.wait(4);
    EXPECT_FLOAT_EQ(water->level, 10);

    game.drag(bucket, opening->position());
    game.wait(3);
    EXPECT_FLOAT_EQ(water->level, 0);
    EXPECT_NEAR(content->level, 2, 0.01f) << "five buckets go into it";
    EXPECT_FALSE(bucket->spot()) << "it is handed back";
    EXPECT_NEAR(bucket->object().localTurn(), 0, 0.01f);

    faucet->turn();
    faucet->source = content;
    content->colour = {1, 0, 0};
    faucet->turn();
    bucket->putInto(*faucet);
    game.wait(5);
    EXPECT_NEAR(water->level, 10, 0.01f);
    EXPECT_EQ(water->colour, Colour(1, 0, 0)) << "nothing is left of what was in it before";
    EXPECT_FALSE(faucet->isRunning()) << "the barrel is empty";
}

TEST_F(Vessels, WhoeverTakesABucketAwayInTheMiddleKeepsTheRest) {
    auto bucket = put("world/props/bucket", {0, -3})->get<Movable>();
    auto water = bucket->get<Vessel>();
    auto fire = createObject("Fire");
    fire->setPosition({x, -2});
    auto place = fire->add<PouringPlace>();
    water->fill({}, 10);
    bucket->putInto(*place);
    game.wait(0.9f);
    bucket->lieAt({x - 3, -3});
    game.wait(2);
    EXPECT_GT(water->level, 1);
    EXPECT_LT(water->level, 9);
    EXPECT_NEAR(bucket->object().localTurn(), 0, 0.01f);
    EXPECT_TRUE(place->wants(*bucket)) << "it takes the next one";
}
