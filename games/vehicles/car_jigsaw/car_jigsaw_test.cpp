#include "games/vehicles/car_jigsaw/car_jigsaw.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace car_jigsaw {

void search(Play& play, CarJigsawGame& game) {
    play.waitFor([&] { return game.isSearching; }, 30);
    for (auto& item : game.hidingPlaces)
        if (item->hides()) play.tap(item);
    play.wait(0.6f);
}

TEST(CarJigsaw, PlaysThreeCarsToItsReward) {
    Play play("CarJigsaw");
    auto& game = *play.first<CarJigsawGame>();
    for (int car = 0; car < 3; car++) {
        EXPECT_EQ(game.roundCount, car);
        search(play, game);
        auto& cutter = *CarCutter::instance;
        ASSERT_EQ(cutter.pieces.size(), 4u);
        if (car == 0) {
            play.drag(cutter.pieces[0], cutter.cells[1]);
            play.wait(0.7f);
            EXPECT_EQ(game.dropCount, 0) << "another piece's place does not take it";
            auto piece = cutter.pieces[0]->get<CarPiece>();
            EXPECT_LT(distance(piece->position(), piece->restingPlace()), 0.01f);
        }
        for (int i = 0; i < 4; i++) play.drag(cutter.pieces[i], cutter.cells[i]);
        EXPECT_EQ(game.dropCount, 4);
        EXPECT_TRUE(game.car->object().isShown()) << "the real car is back";
        if (car < 2) play.waitFor([&] { return game.roundCount == car + 1; }, 15);
    }
    play.waitFor("MiniGame");
}

TEST(CarJigsaw, APieceIsTakenOutOfItsHopAndFindsHome) {
    Play play("CarJigsaw");
    search(play, *play.first<CarJigsawGame>());
    auto piece = play.first<CarPiece>();
    int order = piece->get<Sprite>()->order;
    for (float later : {0.05f, 0.2f, 0.4f}) {
        SCOPED_TRACE(later);
        play.tap(piece);
        play.wait(later);
        play.press(piece);
        play.moveTo(Vec2{0, 3});
        play.wait(0.6f);
        EXPECT_LT(distance(piece->position(), {0, 3}), 0.1f) << "it stays in the hand";
        EXPECT_EQ(piece->object().localScale(), Vec2(1, 1));
        play.lift();
        play.wait(0.7f);
        EXPECT_LT(distance(piece->position(), piece->restingPlace()), 0.01f);
        EXPECT_EQ(piece->get<Sprite>()->order, order);
    }
}

TEST(CarJigsaw, EachCarFitsIntoItsPicture) {
    constexpr int side = 150;
    Play play("CarJigsaw");
    for (auto& car : play.first<CarJigsawGame>()->allCars) {
        car->setPosition({0, car->position().y});
        car->show();
        play.wait(0.1f);
        CarCutter::instance->aimAt(car->object());
        Texture photo = photograph(*CarCutter::instance->cam, side, side);
        int cutOff = 0;
        for (int i = 0; i < side; i++)
            for (Pixel pixel : {photo.at(i, 0), photo.at(i, side - 1), photo.at(0, i), photo.at(side - 1, i)})
                cutOff += pixel.a > 0;
        EXPECT_EQ(cutOff, 0) << car->name();
        car->hide();
    }
}

TEST(CarJigsaw, AnyChildCanPlayIt) { childPlays("CarJigsaw", 300); }

}  // namespace car_jigsaw
