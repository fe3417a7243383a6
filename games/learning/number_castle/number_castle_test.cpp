#include "games/learning/number_castle/number_castle.h"

#include <gtest/gtest.h>

#include "core/scene_components/screen.h"
#include "engine/play.h"

namespace number_castle {

bool canBeTouched(const auto& thing) { return thing->template get<Collider>()->isOn(); }

TEST(NumberCastle, PlaysUntilTheCastleStandsAndCanBeChanged) {
    Play game("NumberCastle");
    auto& castle = *game.first<NumberCastleGame>();
    for (int round = 1; round <= 5; round++) {
        game.waitFor([&] { return game.first<NumberPiece>() && canBeTouched(game.first<NumberPiece>()); });
        EXPECT_EQ(castle.index, round);
        auto piece = game.first<NumberPiece>();
        Vec2 home = piece->position();
        game.drag(piece, home + Vec2{0, 1.5f});
        game.waitFor([&] { return canBeTouched(piece) && distance(piece->position(), home) < 0.001f; }, 3);

        while (game.first<NumberPiece>()) {
            game.drag(game.first<NumberPiece>(), castle.brokenNumber->position());
            game.wait(0.5f);
        }
        game.waitFor([&] { return castle.hammer->nail != nullptr; });
        while (castle.brokenNumber) {
            if (castle.hammer->nail) game.tap(castle.hammer);
            game.wait(0.6f);
        }

        game.waitFor([&] { return castle.castle.size() == size_t(round) && canBeTouched(castle.castle.back()); });
        auto part = castle.castle.back();
        game.drag(part, part->position() + Vec2{1, 4});
        game.wait(1);
        EXPECT_FALSE(castle.stampButton->object().isShown()) << "it fell to the ground";
        Vec2 grip = part->get<Collider>()->bounds().middle() - part->position();
        game.drag(part, part->places().front()->position() + grip);
        game.wait(1.5f);
        if (round == 5) break;
        game.tap(castle.stampButton);
        castle.partPlaced();  // a hasty child puts a part on the castle
        EXPECT_FALSE(canBeTouched(castle.stampButton)) << "one number after another";
    }
    EXPECT_TRUE(castle.wings->isShown());
    game.wait(5);
    auto roof = castle.castle.back();
    auto place = roof->object().parent();
    Vec2 grip = roof->get<Collider>()->bounds().middle() - roof->position();
    game.drag(roof, roof->position() + grip - Vec2{5, 0});
    game.wait(1.5f);
    EXPECT_NE(roof->object().parent(), place);
    game.drag(roof, place->position() + grip);
    game.wait(10);
    EXPECT_EQ(roof->object().parent(), place);
    game.press(roof);
    game.moveTo(Vec2{0, 0});
    input::allLost();  // the app is put away
    game.wait(1);
    EXPECT_EQ(roof->object().parent(), place);
    EXPECT_TRUE(canBeTouched(roof));
    EXPECT_FALSE(castle.stampButton->object().isShown());
}

TEST(NumberCastle, PartsThatLieFarOutStayInViewWhenTheCastleGetsLower) {
    Play game("NumberCastle");
    auto& camera = *game.first<CastleCamera>();
    float seen = 0;
    for (float top : {12.f, 2.f}) {
        camera.showCastle(top);
        game.wait(1.2f);
        EXPECT_GE(camera.get<Camera>()->size, seen);
        seen = camera.get<Camera>()->size;
    }
}

TEST(NumberCastle, WhatStillFallsDoesNotSendTheCastleFartherAway) {
    Play game("NumberCastle");
    auto& castle = *game.first<NumberCastleGame>();
    game.waitFor([&] { return game.first<NumberPiece>() && canBeTouched(game.first<NumberPiece>()); });
    castle.isRoundOn = false;
    auto roof = copyAt(castle.parts.back(), {4, -4})->get<CastlePart>();
    castle.castle.push_back(roof);
    castle.partPlaced();
    game.wait(1.5f);
    float size = mainCamera()->size;
    game.drag(roof->get<Collider>()->bounds().middle(), Vec2{4, mainCamera()->view().max.y - 0.5f});
    castle.partPlaced();  // a hasty child puts another one on the castle meanwhile
    game.wait(1.5f);
    EXPECT_EQ(mainCamera()->size, size);
}

TEST(NumberCastle, TheHandBuildsOnACastleThatStandsBesideItsWall) {
    Play game("NumberCastle");
    auto& castle = *game.first<NumberCastleGame>();
    for (auto& part : {castle.parts.front(), castle.parts.back()}) {
        castle.castle.push_back(copyAt(part, {0, -4})->get<CastlePart>());
        castle.castle.back()->setCollider(true);
    }
    auto gate = castle.castle[0], roof = castle.castle[1];
    auto wall = gate->places().front();
    auto move = castle.help->next();
    EXPECT_EQ(move.thing, Ref<Object>(roof));
    EXPECT_EQ(move.goal->getAbove<CastlePart>(), gate);
    roof->object().setParent(wall);  // nothing can stand on it
    EXPECT_FALSE(castle.help->next().thing);
}

TEST(NumberCastle, WhatIsTakenOffAFallingPartDoesNotVanishBehindTheGround) {
    Play game("NumberCastle");
    auto& castle = *game.first<NumberCastleGame>();
    castle.isRoundOn = false;
    for (auto& part : {castle.parts[0], castle.parts[1]}) {
        castle.castle.push_back(copyAt(part, {-4, -4})->get<CastlePart>());
        castle.castle.back()->setCollider(true);
    }
    auto gate = castle.castle[0], tower = castle.castle[1];
    tower->object().setParent(gate->object().getBelow<CastlePlace>(), false);
    tower->object().setLocalPosition({});
    auto order = [](auto& part) { return part->object().child("Body")->template get<Sprite>()->order; };
    int before = order(tower);
    game.drag(gate, Vec2{-4, 1});
    game.drag(tower->get<Collider>()->bounds().middle(), Vec2{0, 0});
    game.wait(2);
    EXPECT_EQ(order(tower), before);
    EXPECT_EQ(order(gate), before);
}

TEST(NumberCastle, APartThatLiesBeforeItsPlaceIsTappedOntoIt) {
    Play game("NumberCastle");
    auto& castle = *game.first<NumberCastleGame>();
    castle.isRoundOn = false;
    auto wall = castle.parts[0]->places().front();
    castle.castle.push_back(copyAt(castle.parts[0], {-4, -4})->get<CastlePart>());
    auto gate = castle.castle[0];
    gate->setCollider(true);
    game.tap(gate);
    game.wait(1);
    EXPECT_TRUE(wall->isFree()) << "it lies far away";
    wall->setPosition({-4.2f, -3.8f});
    game.tap(gate);
    EXPECT_FALSE(wall->isFree());
}

TEST(NumberCastle, OnAPhoneThatIsFoldedAllPiecesAndPartsAreInView) {
    Play game("NumberCastle", [] { setScreenWidth(1440); });
    auto& castle = *game.first<NumberCastleGame>();
    auto fold = [&](float width) {
        setScreenWidth(width);
        game.wait(2.5f);
    };
    auto isSeen = [](auto& thing) { return mainCamera()->view().holds(thing->template get<Collider>()->bounds().middle()); };
    game.waitFor([&] { return game.first<NumberPiece>() && canBeTouched(game.first<NumberPiece>()); });
    fold(2400);
    castle.camera->goRight();
    game.wait(1);
    fold(1440);
    for (auto& piece : game.all<NumberPiece>()) EXPECT_TRUE(isSeen(piece));

    fold(2400);
    castle.camera->showCastle(2);
    castle.castle.push_back(copyAt(castle.parts[0], {-9, -4})->get<CastlePart>());
    fold(1440);
    EXPECT_TRUE(isSeen(castle.castle[0]));
}

TEST(NumberCastle, WhoLooksOnIsWholeBesideTheCastle) {
    for (float width : {1620.f, 2160.f, 2220.f}) {
        Play game("NumberCastle", [&] { setScreenWidth(width); });
        auto& castle = *game.first<NumberCastleGame>();
        game.waitFor([&] { return game.first<NumberPiece>() && canBeTouched(game.first<NumberPiece>()); });
        castle.camera->showCastle(2);
        onNewShape();
        game.wait(3);
        for (auto& one : castle.neighbours)
            EXPECT_EQ(stepToBeWhole(boundsOf(*one), castle.camera->position().x), 0) << one->name << " at " << width;
    }
}

TEST(NumberCastle, AnyChildCanPlayIt) { childPlays("NumberCastle", 600); }

}  // namespace number_castle
