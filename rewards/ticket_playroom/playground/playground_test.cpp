#include "rewards/ticket_playroom/playground/playground.h"

#include "rewards/ticket_playroom/tower_visit.h"
#include "world/throwable.h"

namespace ticket_playroom {

struct Playground : TowerRegion {
    Playground() : TowerRegion("Playground") {}
};

TEST_F(Playground, AToyTumblesDownTheWholeLadder) {
    look(-12);
    auto bars = thing("Ladder")->children();
    Vec2 top = bars.back()->position() + Vec2{0, 1.5f};
    for (int round = 0; round < 2; round++) {
        letFall(ball, top);
        game.wait(0.2f);
        EXPECT_GT(toy(ball)->position().y, 0) << "the first bar holds it for a moment";
        std::set<size_t> rung;
        for (int frames = 0; frames < 720; frames++) {
            game.wait(1 / 60.f);
            for (size_t i = 0; i < bars.size(); i++)
                if (bars[i]->get<Collider>()->isTrigger) rung.insert(i);
        }
        EXPECT_EQ(rung.size(), 8u) << "the whole tune";
        EXPECT_LT(toy(ball)->position().y, -4);
        for (auto& bar : bars) EXPECT_FALSE(bar->get<Collider>()->isTrigger) << "it is closed again";
    }
}

TEST_F(Playground, EveryToyThatMeetsALadderBarRingsIt) {
    look(-12);
    auto bars = thing("Ladder")->children();
    Vec2 lowest = bars.front()->position();
    int rung = 0;
    mixer.setListener([&](auto& clip) { rung += clip.name().starts_with("xylophone"); });
    bring(duck, lowest.x - middle);
    toy(duck)->shoot({0, 16});
    game.wait(3);
    EXPECT_EQ(rung, 1) << "from below, too";
    game.drag(toy(duck), bars[4]->position());
    game.wait(8);
    EXPECT_GT(rung, 3) << "put there by the finger, it tumbles down the rest";
    EXPECT_LT(toy(duck)->position().y, lowest.y);
    mixer.setListener({});
}

TEST_F(Playground, ABallSlidesDown) {
    look(-5);
    auto ball = thing("Ball1")->get<Throwable>();
    Vec2 slide = thing("Slide")->position();
    ball->setPosition(slide + Vec2{-1.4f, 6.4f});
    ball->shoot({1, 0});
    game.waitFor([&] { return ball->position().x > slide.x + 1; }, 5);
    EXPECT_GT(ball->position().y, slide.y + 2) << "it is still on the slide";
    game.wait(4);
    EXPECT_GT(ball->position().x, slide.x + 4);

    toy(monkey)->lieAt(slide + Vec2{-2, 5.7f});
    game.waitFor([&] { return toy(monkey)->middle().x > slide.x + 4; }, 6);  // also from where it was put down
}

TEST_F(Playground, BoardsChangePlaces) {
    look(14);
    auto boards = findAll<SingingBoard>();
    ASSERT_EQ(boards.size(), 8u);
    float home = boards[2]->position().x;
    game.press(boards[0]);
    for (int i = 0; i < 30; i++) {
        game.moveTo(boards[2]->get<Collider>()->bounds().middle() * Vec2{0, 1} + Vec2{home, 0});
        game.wait(1 / 60.f);
    }
    game.lift();
    game.wait(0.5f);
    EXPECT_NEAR(boards[0]->position().x, home, 0.05f);
    std::set<int> places;
    for (auto& board : boards) places.insert(board->place());
    EXPECT_EQ(places.size(), 8u);
    EXPECT_EQ(boards[1]->place(), 0);
    EXPECT_EQ(boards[2]->place(), 1);
}

TEST_F(Playground, AToySwings) {
    look(10);
    letFall(monkey, {middle + 9, -5});
    game.wait(2);
    auto seat = thing("Swing/Boat/Seat");
    Vec2 inside = seat->get<Collider>()->bounds().middle();
    letFall(blowfish, inside + Vec2{0, 5});
    game.wait(2);
    EXPECT_EQ(toy(blowfish)->spot(), seat->get<Spot>()) << "it has fallen into it";
    game.drag(toy(monkey), inside);
    game.wait(1);
    EXPECT_EQ(toy(monkey)->spot(), seat->get<Spot>());
}

TEST_F(Playground, WhatFallsOnTheSeeSawFlingsUpWhatLiesOnIt) {
    look(12);
    auto beam = thing("SeeSaw/Beam");
    Vec2 pivot = beam->position();
    game.tap(pivot + Vec2{1, 0});  // where the finger was last is nothing to the toys
    game.wait(1);
    letFall(monkey, pivot + Vec2{-3.4f, 2});
    game.wait(3);
    EXPECT_GT(beam->turn(), 6) << "its end is down";
    float lies = toy(monkey)->middle().y, highest = lies;
    EXPECT_NEAR(toy(monkey)->middle().x, pivot.x - 3.4f, 1.6f) << "and it stays there";
    letFall(boat, pivot + Vec2{3.6f, 5});
    for (int frames = 0; frames < 180; frames++) {
        game.wait(1 / 60.f);
        highest = std::max(highest, toy(monkey)->middle().y);
    }
    EXPECT_GT(highest, lies + 2);

    for (int id : {monkey, boat}) letFall(id, pivot + Vec2{-20, 2});
    game.wait(2);
    for (float end : {1.f, -1.f}) {
        game.tap(pivot + Vec2{end, 0});
        game.wait(0.5f);
        EXPECT_LT(beam->turn() * end, -5) << "a finger presses it down";
    }
}

}  // namespace ticket_playroom
