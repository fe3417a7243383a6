#include "core/game_manager/game_manager.h"
#include "core/motion/scroll_cam.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "rewards/ticket_playroom/magnet_crane/magnet_crane.h"
#include "rewards/ticket_playroom/tower_visit.h"
#include "world/rail.h"
#include "world/world.h"

namespace ticket_playroom {

namespace {

struct Explorer : TowerVisit {
    using TowerVisit::TowerVisit;
    static Ref<Throwable> toyInView() {
        std::vector<Ref<Throwable>> seen;
        for (auto& one : findAll<Throwable>())
            if (mainCamera()->view().holds(one->middle())) seen.push_back(one);
        return seen.empty() ? nullptr : randomOf(seen);
    }
    /// Whether a finger gets hold of it, or of what lies or stands before it and can be moved away.
    bool canReach(const PlayroomToy& toy) {
        look(toy.middle().x);
        Rect lies = toy.get<Collider>()->bounds(), view = mainCamera()->view();
        for (int i = 0; i < 49; i++) {
            Vec2 at = lies.min + lies.size() * Vec2{(i % 7 + 0.5f) / 7, (i / 7 + 0.5f) / 7};
            if (!view.holds(at) || !toy.get<Collider>()->holds(at)) continue;
            auto touched = touchableAt(at);
            if (!touched) continue;
            if (touched->get<Movable>() || touched->get<Rail>() || touched->get<CraneMagnet>()) return true;
        }
        return false;
    }
};

}  // namespace

TEST(TowerStories, AChildWithANewTabletFindsAllSixtyThreeToys) {
    Explorer child(0, 56);
    ASSERT_EQ(AllToys::owned(), 63);
    for (int id = 0; id < 63; id++) EXPECT_TRUE(child.canReach(*toy(id))) << id;
    child.wait(5);
    for (int id = 0; id < 63; id++) EXPECT_TRUE(child.canReach(*toy(id))) << id << " after a while";
}

TEST(TowerStories, LongPlayLosesNeitherTicketsNorToys) {
    for (int tickets : {0, 3}) {
        Explorer child(tickets, 30);
        auto& hall = *TicketHall::instance;
        if (tickets > 0) {
            child.giveTicket();
            child.choosePresent();
        } else
            child.tap(hall.toToys);
        child.waitFor([] { return mainCamera()->get<ScrollCam>()->isOn(); }, 20);
        child.wait(1.2f);
        for (int moves = 0; moves < 500; moves++) {
            child.look(randomFloat(World::instance->from.x, World::instance->to.x));
            Rect view = mainCamera()->view();
            auto anywhere = [&] { return Vec2{randomFloat(view.min.x + 1, view.max.x - 1), randomFloat(-8, 6)}; };
            Vec2 from = anywhere(), to = randomInt(0, 4) == 0 ? from : anywhere();
            if (auto seen = Explorer::toyInView(); seen && randomInt(0, 3) > 0) from = seen->middle();
            // The view may move meanwhile, so the finger keeps to the screen.
            Vec2 down = mainCamera()->toScreen(from), up = mainCamera()->toScreen(to);
            input::fingerDown(0, down);
            for (int step = 1; step <= 4; step++) {
                child.wait(0.02f);
                input::fingerMoved(0, mix(down, up, step / 4.f));
            }
            child.wait(0.02f);
            input::fingerUp(0);
            child.wait(randomFloat(0.05f, 0.8f));
        }
        child.wait(8);
        auto& player = GameManager::instance->gameData;
        EXPECT_GE(player.avalableTicketCount, 0);
        EXPECT_EQ(player.avalableTicketCount + player.totalNumberOfActiveToy, tickets + 30);
        for (int id = 0; id < AllToys::owned(); id++) {
            auto owned = toy(id);
            if (!owned && hall.balloon) continue;  // it still hangs on its balloon
            ASSERT_TRUE(owned) << id;
            for (int i = 0; i < 10 && !child.canReach(*owned); i++) child.wait(3);  // Dovar may just have it in his window
            EXPECT_TRUE(child.canReach(*owned))
                << owned->kind().picture.name() << " is at " << owned->middle().x << " " << owned->middle().y;
        }
    }
}

struct Tower : InWorld {
    Tower() : InWorld("TicketPlayroom") {}
};

TEST_F(Tower, HoldsWhateverAChildDoes) { playAtRandom(300); }

TEST(TowerStories, ASuddenEndTakesNoMoreThanTenSeconds) {
    TestDevice tablet;
    {
        TowerVisit child(0, 50);
        tablet.losePower();
    }
    constexpr float tumbles = 8;  // a heap, when it is set up again
    playWithSuddenEnds("TicketPlayroom", 8, PlayroomToy::type(), tablet, tumbles);
}

/// Also what has come to lie on top of others, behind which the train stands.
TEST_F(Tower, GivesBackWhateverAChildThrowsAbout) {
    for (int id = AllToys::everyones; id < static_cast<int>(AllToys::get().size()); id++)
        ToyKeeper::instance->add(id, {randomFloat(22, 236), randomFloat(0, 7)})->letGo();
    playAtRandom(200);
    takeAllThatIsSeen(0);
}

}  // namespace ticket_playroom
