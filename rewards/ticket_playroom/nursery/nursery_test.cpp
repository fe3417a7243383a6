#include "rewards/ticket_playroom/nursery/nursery.h"

#include "engine/body.h"
#include "engine/sprite.h"
#include "rewards/ticket_playroom/tower_visit.h"
#include "rewards/tickets/tickets.h"
#include "world/throwable.h"

namespace ticket_playroom {

struct Nursery : TowerRegion {
    Nursery() : TowerRegion("Nursery") {}
};

TEST_F(Nursery, ShelvesHoldOneToyEach) {
    look(0);
    for (auto place : {"Shelf1/Left", "Shelf1/Right", "Shelf2/Left", "Shelf2/Right"}) {
        game.drag(toy(monkey), thing(place)->get<Collider>()->bounds().middle());
        game.wait(1);
        EXPECT_EQ(toy(monkey)->spot(), thing(place)->get<Spot>()) << place;
    }
    game.drag(toy(bell), thing("Shelf2/Right")->get<Collider>()->bounds().middle());
    game.wait(4);
    EXPECT_EQ(toy(bell)->spot(), thing("Shelf2/Right")->get<Spot>());
    EXPECT_FALSE(toy(monkey)->spot()) << "the new one pushes the old one out";
    look(-8);
    game.drag(thing("Ball1"), thing("Shelf1/Left")->get<Collider>()->bounds().middle());
    game.wait(1);
    ASSERT_TRUE(thing("Shelf1/Left")->get<Spot>()->first());
    EXPECT_GT(thing("Shelf1/Left")->get<Spot>()->first()->get<Collider>()->bounds().min.y,
              thing("Shelf1/Left")->position().y - 0.1f)
        << "balls, too";
}

TEST_F(Nursery, ATapOnAnEmptyShelfShakesTheShelfAndNotTheRoom) {
    look(0);
    game.tap(thing("Shelf2/Right")->get<Collider>()->bounds().middle());
    game.wait(0.05f);
    EXPECT_EQ(region->sway().scale, Vec2{});
    EXPECT_NE(thing("Shelf2")->sway().scale, Vec2{});
}

TEST_F(Nursery, TheRackKeepsItsBallsUntilItsFlapOpens) {
    look(-8);
    game.wait(3);
    std::vector<Ref<Object>> balls{thing("Ball1"), thing("Ball2"), thing("Ball3"), thing("Ball4")};
    for (auto& ball : balls) EXPECT_GT(ball->position().y, 0.5f);
    game.tap(balls[0]);  // or its flap
    game.wait(4);
    for (auto& ball : balls) EXPECT_LT(ball->position().y, -2);
}

TEST_F(Nursery, AThrownToyFlattensTheSpiderForAWhile) {
    look(8);
    auto spider = thing("Spider")->get<WallSpider>();
    Vec2 before = spider->position();
    game.tap(spider);
    game.wait(5);
    EXPECT_NE(spider->position(), before);

    toy(ball)->object().setPosition(spider->position() + Vec2{0, 1});
    toy(ball)->shoot({0, 1});
    game.waitFor([&] { return spider->isFlat; }, 2);
    game.waitFor([&] { return !spider->isFlat; }, 3);
    game.wait(1);
    Vec2 hanging = spider->position();
    game.tap(spider);  // on its way down
    game.wait(0.3f);
    EXPECT_NE(spider->position().x, hanging.x) << "it runs again";
    game.wait(4);

    game.press(toy(ball));
    game.moveTo(spider);  // it runs away
    game.wait(3);
    game.moveTo(spider->position());
    game.lift();
    game.waitFor([&] { return spider->isFlat; }, 0.2f);
}

TEST_F(Nursery, TheListShowsWhatIsStillToBeWon) {
    auto list = findFirst<ToyList>();
    EXPECT_FALSE(list->panel->isShown());
    list->toggle();
    game.wait(0.2f);
    auto& pictures = list->pictures->object().children();
    ASSERT_EQ(pictures.size(), AllToys::get().size()) << "the last toy, too";
    int owned = AllToys::owned();
    EXPECT_EQ(pictures[owned - 1]->child("Picture")->get<Sprite>()->colour.a, 1);
    EXPECT_LT(pictures[owned]->child("Picture")->get<Sprite>()->colour.a, 0.5f);
}

TEST_F(Nursery, TheListMakesRoomForWhatTheChildTouchesAndForANewToy) {
    look(0);
    auto list = findFirst<ToyList>();
    list->toggle();
    game.wait(0.2f);
    game.tap(list->panel->position() + Vec2{0, 2});
    EXPECT_TRUE(list->panel->isShown()) << "its rim belongs to it";
    game.tap(list->panel->position() - Vec2{0, 8});
    EXPECT_FALSE(list->panel->isShown());
    list->toggle();
    game.wait(0.2f);
    ToyStoreGame::instance->balloon->show();
    game.wait(0.1f);
    EXPECT_FALSE(list->panel->isShown());
}

}  // namespace ticket_playroom
