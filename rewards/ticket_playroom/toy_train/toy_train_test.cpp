#include "rewards/ticket_playroom/toy_train/toy_train.h"

#include "engine/test_device.h"
#include "rewards/ticket_playroom/magnet_crane/magnet_crane.h"
#include "rewards/ticket_playroom/tower_visit.h"
#include "rewards/ticket_playroom/toy_castle/toy_castle.h"

namespace ticket_playroom {

namespace {

Ref<Object> train() { return findObject("ToyTrain"); }
Ref<Spot> wagon() { return train()->child("Load")->get<Spot>(); }
Ref<Spot> stage() { return train()->child("Stage")->get<Spot>(); }
Vec2 over(const Ref<Spot>& spot) { return spot->get<Collider>()->bounds().middle(); }

struct ToyTrain : TowerRegion {
    ToyTrain() : TowerRegion("ToyTrain") { look(6); }
};

/// With the finger at the edge of the screen, however wide that is, the view comes along.
void ride(Play& game, float to) {
    constexpr float atEdge = 0.8f;
    Vec2 hold = train()->position() + Vec2{6.5f, 4.9f};  // above the toys on the floor
    InWorld::look({hold.x, 0});
    game.wait(0.1f);
    game.press(hold);
    float side = to > train()->position().x ? 1.f : -1.f;
    for (int frames = 0; frames < 1500 && (to - train()->position().x) * side > 0; frames++) {
        Rect view = mainCamera()->view();
        game.moveTo(Vec2{side > 0 ? view.max.x - atEdge : view.min.x + atEdge, view.middle().y - 6});
        game.wait(1 / 60.f);
    }
    game.lift();
    game.wait(2);
}

}  // namespace

TEST_F(ToyTrain, ToysSitSideBySide) {
    for (int id : {bell, monkey, boat, ball}) {
        bring(id, 15);
        game.drag(toy(id), over(wagon()));
        game.wait(0.5f);
    }
    ASSERT_EQ(wagon()->content().size(), 4u);
    auto areaOf = [](auto& toy) { return toy->template get<Collider>()->bounds(); };
    for (auto& one : wagon()->content())
        for (auto& other : wagon()->content()) EXPECT_TRUE(one == other || !areaOf(one).meets(areaOf(other)));
    game.drag(toy(monkey), Vec2{middle + 15, 0});
    game.wait(0.5f);
    EXPECT_FALSE(toy(monkey)->spot());

    toy(monkey)->setPosition(over(wagon()) + Vec2{0, 1});
    toy(monkey)->shoot({});
    game.waitFor([] { return toy(monkey)->spot() == wagon(); }, 2);
}

TEST_F(ToyTrain, OnlyThoseWhoLikeTrainsSeeThemselvesInTheMirror) {
    bring(bell, 15);
    game.drag(toy(bell), over(stage()));
    EXPECT_FALSE(toy(bell)->spot());
    auto images = [] { return train()->child("Glass")->children().size(); };
    bring(monkey, 15);
    game.drag(toy(monkey), train()->child("Glass"));  // before the mirror, too
    game.wait(0.5f);
    EXPECT_EQ(toy(monkey)->spot(), stage());
    ASSERT_EQ(images(), 1u);
    Vec2 image = train()->child("Glass")->children()[0]->position();
    game.press(toy(monkey));
    game.moveTo(toy(monkey)->middle() + Vec2{0, 1.1f});
    game.wait(0.1f);
    EXPECT_LT(train()->child("Glass")->children()[0]->position().y, image.y) << "the other way round, as mirrors do";
    game.moveTo(toy(monkey)->middle() + Vec2{0, 4});
    game.wait(0.1f);
    EXPECT_EQ(images(), 0u);
    game.lift();
}

TEST(TicketPlayroom, ATicketBecomesAToyThatIsShotCaughtAndTakenHome) {
    constexpr int trumpet = 27;
    TestDevice tablet;
    float home = 0;
    {
        TowerVisit child(1, trumpet - AllToys::everyones);
        child.giveTicket();
        child.choosePresent();
        child.wait(9);
        child.tap(TowerVisit::hall().balloon);
        child.wait(3);
        ASSERT_TRUE(toy(trumpet));

        InWorld::look({toy(trumpet)->middle().x, 0});
        if (!toy(trumpet)->spot()) child.drag(toy(trumpet), over(wagon()));
        child.wait(0.5f);
        ASSERT_EQ(toy(trumpet)->spot(), wagon());
        ride(child, 124);
        EXPECT_EQ(toy(trumpet)->spot(), wagon()) << "what rides comes through the wall";

        auto cannon = findFirst<ToyCannon>();
        InWorld::look({114, 0});
        child.drag(toy(trumpet), cannon);
        ASSERT_EQ(toy(trumpet)->spot(), cannon->slot);
        child.tap(toy(trumpet));
        child.wait(10);
        EXPECT_FALSE(toy(trumpet)->spot() == cannon->slot);

        auto magnet = findFirst<CraneMagnet>();
        InWorld::look(magnet->position());
        toy(trumpet)->lieAt({magnet->position().x + 3, -7.6f});
        child.wait(0.5f);
        child.drag(toy(trumpet), magnet->position() + Vec2{0, -5});
        child.waitFor([&] { return toy(trumpet)->spot() == magnet; }, 1);
        ride(child, 159);
        InWorld::look({159, 0});
        child.drag(toy(trumpet), over(wagon()));
        child.wait(0.5f);
        ASSERT_EQ(toy(trumpet)->spot(), wagon());
        ride(child, 30);
        home = train()->position().x;
        EXPECT_LT(home, 33);
        tablet.close();
    }
    Play again("TicketPlayroom", [&] { tablet.open(); });
    again.wait(1);
    EXPECT_NEAR(train()->position().x, home, 0.01f);
    EXPECT_EQ(toy(trumpet)->spot(), wagon());
    again.tap(TicketHall::instance->toToys);
    again.wait(1.5f);
    ride(again, 60);
    EXPECT_GT(train()->position().x, 59) << "it goes on from there";
    EXPECT_LT(train()->position().x, 90);
}

}  // namespace ticket_playroom
