#include "rewards/ticket_playroom/ticket_hall/ticket_hall.h"

#include "core/game_manager/game_manager.h"
#include "engine/camera.h"
#include "engine/test_device.h"
#include "rewards/ticket_playroom/tower_visit.h"
#include "world/world_camera.h"

namespace ticket_playroom {

namespace {

using Kept = std::pair<int, int>;

struct HallVisit : TowerVisit {
    using TowerVisit::TowerVisit;
    /// What the child would find if the app ended now.
    static Kept kept() {
        auto data = SavedGame::load();
        return {data.avalableTicketCount, data.totalNumberOfActiveToy};
    }
    static float view() { return mainCamera()->position().x; }
};

}  // namespace

TEST(TicketHall, ATicketBecomesAToy) {
    HallVisit child(2, 3);
    auto& hall = HallVisit::hall();
    child.tap(hall.presents[0]);
    child.wait(4);
    EXPECT_FALSE(hall.balloon->object().isShown()) << "presents sleep until the cabinet has eaten";

    child.drag(hall.stand, Vec2{-10, 3});
    child.wait(1);
    EXPECT_EQ(hall.ticket->text, "2") << "it has flown back";
    child.giveTicket();
    child.choosePresent();
    EXPECT_EQ(HallVisit::kept(), Kept(2, 3)) << "who leaves now has lost nothing";
    EXPECT_NEAR(HallVisit::view(), 0, 0.1f);
    child.waitFor([] { return HallVisit::kept() != Kept(2, 3); }, 9);
    EXPECT_EQ(HallVisit::kept(), Kept(1, 4));
    child.wait(1.5f);
    EXPECT_NEAR(HallVisit::view(), 22, 0.1f);
    child.tap(hall.balloon);
    child.wait(3);
    auto won = toy(3 + AllToys::everyones);
    ASSERT_TRUE(won);
    EXPECT_LT(won->position().y, -5) << "it has fallen to the floor";

    mainCamera()->setPosition({0, 0});
    child.giveTicket();
    child.wait(1);
    EXPECT_EQ(HallVisit::kept(), Kept(1, 4)) << "one a visit";
}

TEST(TicketHall, WheneverTheAppEndsTicketAndToyHaveBothChangedOrNeither) {
    constexpr float step = 0.5f, whole = 26, never = 99;
    for (float pops : {0.3f, 2.f, 5.f, 9.f, never}) {  // seconds after the balloon has come
        HallVisit child(1, 0);
        child.giveTicket();
        child.choosePresent();
        bool isPopped = false, wasPaid = false;
        for (float time = 0; time < whole; time += step) {
            if (!isPopped && time + step > pops) {
                child.wait(pops - time);
                child.tap(HallVisit::hall().balloon);
                isPopped = true;
            }
            bool isInRoom = bool(toy(AllToys::everyones));
            ASSERT_EQ(isInRoom, isPopped);
            bool isPaid = HallVisit::kept() == Kept(0, 1);
            ASSERT_TRUE(isPaid || HallVisit::kept() == Kept(1, 0));
            ASSERT_TRUE(isPaid || (!isInRoom && !wasPaid)) << "popped after " << pops << ", ended after " << time;
            wasPaid = isPaid;
            child.wait(step);
        }
        EXPECT_TRUE(wasPaid);
        EXPECT_TRUE(mainCamera()->get<WorldCamera>()->isOn()) << "the child can look about";
    }
}

TEST(TicketHall, AToyWhoseBalloonWasPoppedOnTheWayIsThereTheNextTime) {
    TestDevice tablet;
    {
        HallVisit child(2, 0);
        child.giveTicket();
        child.choosePresent();
        child.wait(1.5f);
        child.tap(HallVisit::hall().balloon);
        child.wait(0.1f);
        tablet.close();
    }
    Play again("TicketPlayroom", [&] { tablet.open(); });
    again.wait(0.1f);
    ASSERT_TRUE(toy(AllToys::everyones));
    EXPECT_GT(toy(AllToys::everyones)->position().x, 20) << "not before the next presents";
    EXPECT_EQ(HallVisit::kept(), Kept(1, 1));
}

TEST(TicketHall, NextLeadsToTheToysWithoutATicket) {
    HallVisit child(0, 0);
    child.drag(HallVisit::hall().stand, HallVisit::hall().guest);
    child.drag(Vec2{0, 0}, Vec2{-8, 0});
    EXPECT_NEAR(HallVisit::view(), 0, 0.1f) << "the view stays until then";
    child.tap(HallVisit::hall().toToys);
    child.wait(1.5f);
    EXPECT_NEAR(HallVisit::view(), 22, 0.1f);
    EXPECT_EQ(HallVisit::kept(), Kept(0, 0));
}

TEST(TicketHall, TheViewGoesAlongWithANewToyAlsoAfterNext) {
    HallVisit child(1, 0);
    child.tap(HallVisit::hall().toToys);
    child.wait(1.5f);
    child.look(0);
    child.giveTicket();
    child.choosePresent();
    child.wait(9);
    EXPECT_NEAR(HallVisit::view(), 22, 0.1f);
}

TEST(TicketHall, NoTicketIsLostWhateverAChildDoes) {
    for (int tickets : {0, 1, 3}) {
        HallVisit child(tickets, 5);
        for (int i = 0; i < 200; i++) {
            Rect view = mainCamera()->view();
            float rim = view.size().x / 4;  // the view may glide on meanwhile
            Rect near{{view.min.x + rim, -8}, {view.max.x - rim, 5}};
            auto anywhere = [&] { return Vec2{randomFloat(near.min.x, near.max.x), randomFloat(near.min.y, near.max.y)}; };
            if (i % 20 == 3)
                child.drag(anywhere(), near.nearest(HallVisit::hall().guest->position() + Vec2{0, 4}));
            else
                child.drag(anywhere(), anywhere());
            child.wait(randomFloat(0, 0.6f));
            auto [left, won] = HallVisit::kept();
            ASSERT_GE(left, 0);
            ASSERT_EQ(left + won, tickets + 5);
        }
        child.wait(10);
        for (int id = 0; id < AllToys::owned(); id++) EXPECT_TRUE(toy(id) || HallVisit::hall().balloon) << id << " is nowhere";
    }
}

}  // namespace ticket_playroom
