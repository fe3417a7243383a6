#include "games/search/pop_it/pop_it.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace pop_it {

namespace {

std::vector<Ref<ToyBubble>> bubblesOf(const PopItGame& pop) { return pop.toy->allBelow<ToyBubble>(); }

void waitForPieces(Play& game) {
    auto& pop = *game.first<PopItGame>();
    auto& cutter = *game.first<ToyCutter>();
    game.waitFor([&] { return cutter.pieces.size() == 4 && cutter.pieces[0]->get<ToyPiece>() && !pop.piecesLock; }, 5);
    game.wait(0.6f);
}

void assemble(Play& game) {
    auto& pop = *game.first<PopItGame>();
    auto& cutter = *game.first<ToyCutter>();
    waitForPieces(game);
    for (int i = 0; i < 4; i++) {
        game.drag(cutter.pieces[i], cutter.cells[i]);
        game.wait(0.2f);
    }
    game.waitFor([&] { return pop.toy->get<BubblePopping>()->isOn(); }, 1);
}

}  // namespace

TEST(PopIt, ToysFollowEachOtherWithoutAnEnd) {
    Play game("PopIt");
    auto& pop = *game.first<PopItGame>();
    game.tap(findObject("Close"));
    EXPECT_EQ(pop.toyNumber, 0) << "who chooses nothing gets the first";
    auto& cutter = *game.first<ToyCutter>();
    waitForPieces(game);
    auto piece = cutter.pieces[0];
    Vec2 home = piece->position();
    game.drag(piece, cutter.cells[3]);
    game.wait(0.6f);
    EXPECT_NEAR(distance(piece->position(), home), 0, 1e-3);
    assemble(game);

    for (int side = 0; side < 2; side++) {
        EXPECT_EQ(pop.isTurnedOver, side);
        game.waitFor([&] { return pop.toy->get<BubblePopping>()->isOn(); }, 2);
        for (auto& bubble : bubblesOf(pop)) game.tap(bubble);
        game.wait(0.7f);
    }
    game.waitFor([&] { return pop.toyNumber != 0; }, 1);  // never the same twice
    game.tap(findObject("ToMenu"));
    game.wait(3);
    auto photo = photograph(*cutter.cam, 92, 69);
    EXPECT_TRUE(std::ranges::all_of(photo.pixels(), [](auto& one) { return one.a == 0; })) << "the menu's toys are in no puzzle";
    game.tap(findObject("Close"));
    game.wait(1);
    EXPECT_NEAR(pop.toy->position().x, 0, 1e-3);
    assemble(game);
}

TEST(PopIt, FingersPopWhatTheySlideOver) {
    Play game("PopIt");
    auto& pop = *game.first<PopItGame>();
    game.drag(findObject("Heart"), Vec2{-4, -4});  // a hand pulls it out of the menu
    assemble(game);
    auto bubbles = bubblesOf(pop);
    auto popped = [&] { return std::ranges::count_if(bubbles, [](auto& one) { return one->isPopped; }); };

    game.press(Vec2{-3.6f, -2.6f});
    game.moveTo(bubbles[0]);
    game.lift();
    EXPECT_EQ(popped(), 0) << "a finger that came down beside the bubbles pops none";

    game.press(bubbles[0]);
    game.moveTo(bubbles[1]);
    game.moveTo(bubbles[0]);
    EXPECT_EQ(popped(), 2);
    auto touch = [&](int finger, Ref<ToyBubble> at) { input::fingerDown(finger, mainCamera()->toScreen(at->position())); };
    touch(1, bubbles[0]);
    touch(2, bubbles[2]);
    game.wait(0.1f);
    EXPECT_EQ(popped(), 3) << "two fingers on one bubble pop it once, each other finger its own";
    input::fingerUp(1);
    input::fingerUp(2);
    game.lift();
    game.wait(0.1f);
    EXPECT_TRUE(pop.toy->get<BubblePopping>()->touched.empty());

    auto [left, right] = std::ranges::minmax(bubbles, {}, [](auto& one) { return one->position().x; });
    game.press(left);
    input::fingerMoved(0, mainCamera()->toScreen(right->position()));
    game.wait(0.1f);
    EXPECT_GE(popped(), 7) << "the quickest finger jumps over none";
}

TEST(PopIt, NothingPopsWhereAFingerWentWhileTheToyTurned) {
    Play game("PopIt");
    auto& pop = *game.first<PopItGame>();
    pop.choose(0);
    assemble(game);
    auto bubbles = bubblesOf(pop);
    for (size_t i = 1; i < bubbles.size(); i++) game.tap(bubbles[i]);
    game.press(bubbles[0]);
    game.wait(0.2f);
    game.moveTo(bubbles[8]);
    game.wait(1.2f);
    EXPECT_LE(pop.poppedCount, 1) << "only what it is on now";
}

TEST(PopIt, AnotherToyCanBeChosenAtAnyTime) {
    Play game("PopIt");
    auto& pop = *game.first<PopItGame>();
    auto& cutter = *game.first<ToyCutter>();
    game.tap(findObject("Bear"));
    for (float moment : {0.05f, 0.12f, 0.4f, 1.5f}) {
        game.wait(moment);
        game.tap(findObject("ToMenu"));
        game.tap(findObject("Car"));
    }
    waitForPieces(game);
    game.drag(cutter.pieces[0], cutter.cells[0]);
    EXPECT_EQ(pop.placedCount, 1);
    game.tap(findObject("ToMenu"));
    game.tap(findObject("Turtle"));
    assemble(game);
    EXPECT_EQ(pop.toyNumber, 7);
    EXPECT_EQ(game.all<BubblePopping>().size(), 1);
}

TEST(PopIt, APieceCaughtInFlightStillLandsInItsSlot) {
    Play game("PopIt");
    auto& cutter = *game.first<ToyCutter>();
    game.tap(findObject("Heart"));
    game.waitFor([&] { return cutter.pieces.size() == 4 && cutter.pieces[3]->get<ToyPiece>(); }, 5);
    game.wait(0.1f);
    game.press(cutter.pieces[0]);
    waitForPieces(game);
    game.moveTo(Vec2{1, -3});
    game.lift();
    auto piece = cutter.pieces[0]->get<ToyPiece>();
    EXPECT_NEAR(distance(piece->position(), piece->restingPlace()), 0, 1e-3);
}

TEST(PopIt, TheHandSlidesOverBubblesOfEachToy) {
    for (int toy = 0; toy < 8; toy++) {
        Play game("PopIt");
        auto& pop = *game.first<PopItGame>();
        pop.choose(toy);
        assemble(game);
        game.press(pop.hand->startPlace);
        game.moveTo(pop.hand->endPlace);
        game.lift();
        EXPECT_GE(pop.poppedCount, 2) << pop.toy->name;
    }
}

TEST(PopIt, AnyChildCanPlayIt) { childPlays("PopIt", 600); }

}  // namespace pop_it
