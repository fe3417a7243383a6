#include "rewards/gifts/gift_list.h"

#include <gtest/gtest.h>

#include "core/analytics/analytics_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/hint_hand/tap_invitation.h"
#include "core/test_app.h"
#include "engine/camera.h"
#include "engine/interface/scroll_view.h"
#include "engine/touch.h"
#include "rewards/gifts/visit.h"

namespace {

/// Counts how often it was chosen.
class CountedGift : public Gift {
public:
    COMPONENT(CountedGift, Gift)
    int count = 0;

protected:
    void chosen() override { count++; }
};

/// Twelve things in a window that shows four of them.
class Shelf : public testing::Test {
protected:
    Shelf() {
        createObject("Camera")->add<Camera>();
        auto view = createObject("View")->add<ScrollView>();
        view->window = {4, 2};
        view->content = createObject("Content", view);
        view->content->add<Row>()->spacing = 0;
        auto item = createObject("Item");
        item->setPosition({50, 0});
        item->add<Box>();
        auto gift = item->add<CountedGift>();
        gift->image = createObject("Image", item);
        gift->image->add<Sprite>();
        list = view->content->add<GiftList>();
        list->item = item;
        list->fill(std::vector<Picture>(12, Picture::from(Texture(300, 100, {255, 0, 0, 255}))), won);
    }
    static void tap(Vec2 place) {
        input::fingerDown(0, place * 108 + Vec2{screenWidth(), screenHeight} / 2);
        game::step();
        input::fingerUp(0);
        TestApp::wait(1);
    }
    int chosen(int id) const { return list->gifts.at(id)->get<CountedGift>()->count; }
    bool isSeen(int id) const { return std::abs(list->gifts.at(id)->position().x) < 2; }

    static constexpr int won = 7;
    TestApp app;
    Ref<GiftList> list;
};

TEST_F(Shelf, AFingerChoosesWhereItPullsAThingOutAndNotWhereItOnlySlips) {
    auto pull = [](std::initializer_list<Vec2> way) {
        for (Vec2 place : way) {
            Vec2 screen = place * 108 + Vec2{screenWidth(), screenHeight} / 2;
            place == *way.begin() ? input::fingerDown(0, screen) : input::fingerMoved(0, screen);
            game::step();
        }
        input::fingerUp(0);
        TestApp::wait(1);
    };
    TestApp::wait(0.1f);
    Vec2 place = list->gifts.at(0)->position();
    pull({place, place + Vec2{0.1f, 0.6f}, place + Vec2{2, 0.6f}});
    EXPECT_EQ(chosen(0), 0) << "a push along the list that began askew";
    pull({place, place + Vec2{0.1f, 0.6f}, place + Vec2{0.1f, 3}});
    EXPECT_EQ(chosen(0), 1);
}

TEST_F(Shelf, NothingLiesOnAnotherInTheFirstPicture) {
    for (size_t i = 1; i < list->gifts.size(); i++)
        EXPECT_GT(list->gifts[i]->position().x, list->gifts[i - 1]->position().x + 0.5f);
}

TEST_F(Shelf, ComesToRestAtTheNewestThingAndBlackOnesLeadBack) {
    list->run(list->present(true));
    TestApp::wait(3);
    auto newest = list->gifts.at(won - 1);
    EXPECT_TRUE(isSeen(won - 1) && newest->get<TapInvitation>());
    EXPECT_NE(newest->image->get<Sprite>()->colour, list->gifts.at(won)->image->get<Sprite>()->colour);
    tap(newest->position());
    EXPECT_EQ(chosen(won - 1), 1);
    EXPECT_FALSE(newest->get<TapInvitation>()) << "it has been found";
    tap(list->gifts.at(won)->position());
    EXPECT_EQ(chosen(won), 0);
    EXPECT_TRUE(isSeen(0));
}

TEST_F(Shelf, AVisitTakesItsOwnBadgeOffTheMenus) {
    auto& player = GameManager::instance->gameData;
    player.showRewardNotification = {true, true, false, true};
    app.managers->add<AnalyticsManager>();
    EXPECT_TRUE(beginVisit(Badge::pizza, {}));
    EXPECT_EQ(player.showRewardNotification, (std::vector<bool>{true, false, false, true}));
    EXPECT_FALSE(beginVisit(Badge::pizza, {}));
}

}  // namespace
