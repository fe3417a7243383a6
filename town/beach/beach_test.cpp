#include "town/beach/beach.h"

#include "core/world/region_test.h"

using namespace beach;

namespace {

struct Beach : Region {
    Beach() : Region("citygame", "Beach") {}
    static std::vector<Ref<Movable>> pieces() {
        std::vector<Ref<Movable>> all;
        for (auto& one : findAll<CastlePiece>()) all.push_back(one->get<Movable>());
        return all;
    }
};

}  // namespace

TEST_F(Beach, TheCastleStillStandsAtTheNextVisit) {
    look(2);
    auto castle = game.first<SandCastle>();
    ASSERT_EQ(pieces().size(), 9u);
    auto piece = pieces()[5];
    game.drag(piece, castle->places[4]->position() + Vec2{0, 0.5f});
    EXPECT_EQ(castle->places[4]->first(), piece) << "any piece fits anywhere";
    size_t next = 0;
    for (auto& place : castle->places)
        if (!place->first()) {
            while (dynamic_cast<CastleHollow*>(pieces()[next]->spot().get())) next++;
            pieces()[next]->putInto(*place);
        }
    openScene("citygame");
    game.wait(1);
    for (auto& place : game.first<SandCastle>()->places) EXPECT_TRUE(place->first());
}

TEST_F(Beach, OneBallFliesAtATimeAndTheCannonKeepsToItsLimits) {
    look(-5);
    auto gun = game.first<Cannon>();
    auto balls = [&] {
        int count = 0;
        for (Object* one : gun->object().scene().roots) count += one->name == "CannonBall" && !one->isLeaving();
        return count;
    };
    game.tap(gun);
    game.tap(gun);
    EXPECT_EQ(balls(), 1);
    game.wait(2.5f);
    EXPECT_EQ(balls(), 0);
    for (auto [to, angle] : {std::pair{Vec2{-1, 2}, 80.f}, {Vec2{1, -2}, 10.f}}) {
        game.drag(gun->position() + turned({1, 0}, gun->object().turn()), gun->position() + to);
        EXPECT_NEAR(gun->object().turn(), angle, 0.5f);
        EXPECT_FALSE(gun->isBallFlying) << "aimed, not fired";
    }
}

TEST_F(Beach, OnlyTheKeyThatItWishesForOpensTheTreasure) {
    look(5);
    game.wait(3);
    auto box = game.first<TreasureBox>();
    auto treasures = [&] {
        size_t count = 0;
        for (auto& one : findAll<Movable>())
            for (auto& kind : box->treasures) count += one->name() == kind->name && one->position().x > middle - 5;
        return count;
    };
    for (int visit = 0; visit < 3; visit++) {
        Ref<TreasureKey> right, wrong;
        game.waitFor([&] {
            for (auto& key : game.all<TreasureKey>()) (key->keyId == box->lockShapeId ? right : wrong) = key;
            return right && wrong;
        });
        wrong->lieAt({middle + 3, -3});
        game.drag(wrong, box->position() + Vec2{0, 0.8f});
        game.wait(2);
        EXPECT_TRUE(wrong);
        EXPECT_FALSE(wrong->spot());
        right->lieAt({middle + 4, -3});
        game.drag(right, box->position() + Vec2{0, 0.8f});
        size_t before = treasures();
        game.wait(3);
        EXPECT_FALSE(right);
        EXPECT_EQ(treasures(), before + 1) << "for the key";
        game.wait(3);
    }
}
