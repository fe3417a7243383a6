#include "town/beach/beach.h"

#include "world/creature.h"
#include "world/region_play.h"

using namespace beach;

namespace {

struct Beach : Region {
    Beach() : Region("citygame", "Beach") {}
};

}  // namespace

TEST_F(Beach, NinePiecesRiseOneAfterAnotherForACastleThatStaysUp) {
    look(-1);
    auto heap = game.first<PieceHeap>();
    auto seen = [&] { return heap->first() && heap->first()->object().isShown() ? heap->first() : nullptr; };
    std::vector<Ref<Spot>> places = game.first<SandCastle>()->places;
    std::swap(places[0], places[4]);  // any piece fits anywhere
    for (size_t i = 0; i < places.size(); i++) {
        game.waitFor([&] { return bool(seen()); }, 5);
        game.wait(1.2f);
        auto piece = seen();
        game.drag(piece, places[i]->position() + Vec2{0, 0.5f});
        EXPECT_EQ(places[i]->first(), piece);
        game.wait(0.5f);
        EXPECT_FALSE(seen()) << "the next one takes its time";
        if (i != 3) continue;
        openScene("citygame");
        game.wait(0.1f);
        look(-1);
        heap = game.first<PieceHeap>();
        places = game.first<SandCastle>()->places;
        std::swap(places[0], places[4]);
    }
    game.wait(5);
    EXPECT_FALSE(heap->first());
    openScene("citygame");
    game.wait(1);
    for (auto& place : game.first<SandCastle>()->places) EXPECT_TRUE(place->first());
}

TEST_F(Beach, WhatIsLetGoOverTheSeaFloatsThere) {
    look(-3);
    auto sea = thing("Sea/Water")->get<Spot>();
    auto turtle = copyAt(objectTemplate("world/animal"), {middle - 3, -3})->get<Movable>();
    game.wait(0.1f);
    game.drag(turtle, sea->position() + Vec2{1.2f, 0.8f});
    ASSERT_EQ(turtle->spot(), sea);
    game.wait(8);
    EXPECT_EQ(turtle->spot(), sea);
    EXPECT_NEAR(turtle->position().y, sea->position().y, 0.1f);
    EXPECT_NEAR(turtle->position().x, sea->position().x, 0.6f) << "it hides behind the castle";
    turtle->lieAt(sea->position() + Vec2{0, 6});
    turtle->letGo();
    game.wait(4);
    EXPECT_EQ(turtle->spot(), sea) << "it has fallen in";
    game.drag(turtle, Vec2{middle - 3, -3});
    game.wait(1);
    EXPECT_FALSE(turtle->spot());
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
        game.waitFor(
            [&] {
                for (auto& key : game.all<TreasureKey>()) (key->keyId == box->lockShapeId ? right : wrong) = key;
                return right && wrong;
            },
            5);
        wrong->lieAt({middle + 3, -3});
        game.drag(wrong, box->position() + Vec2{0, 0.8f});
        game.wait(2);
        EXPECT_TRUE(wrong);
        EXPECT_FALSE(wrong->spot());
        right->lieAt({middle + 4, -3});
        EXPECT_FALSE(box->callOut->isShown());
        if (visit == 0) game.tap(box);
        EXPECT_EQ(box->callOut->isShown(), visit == 0) << "it tells its wish when it is asked";
        game.drag(right, visit == 0 ? box->hintShape->bounds().middle() : box->position() + Vec2{0, 0.8f});
        size_t before = treasures();
        game.wait(3);
        EXPECT_FALSE(right);
        EXPECT_EQ(treasures(), before + 1) << "for the key";
        game.wait(3);
    }
}
