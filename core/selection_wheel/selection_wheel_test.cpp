#include "core/selection_wheel/selection_wheel.h"

#include <gtest/gtest.h>

#include "core/unused/picture_ring.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/text.h"
#include "engine/touch.h"

namespace {

struct SelectionWheel : testing::Test {
    Ref<ChoiceWheel> wheel;
    Ref<ScrollView> list;

    void SetUp() override {
        game::reset();
        createObject("Camera")->add<Camera>();
        list = createObject("List")->add<ScrollView>();
        list->content = createObject("Content", list);
        list->isEndless = true;
        auto object = createObject("Wheel");
        object->add<Circle>()->radius = 3;
        wheel = object->add<ChoiceWheel>();
        wheel->scrollRect = list;
        for (int i = 0; i < 8; i++) {
            auto item = createObject("Item", list->content);
            item->setLocalPosition({2.f * static_cast<float>(i), 0});
            wheel->items.push_back(item);
        }
        steps(2);
    }
    void TearDown() override { game::reset(); }
    static void steps(int count) {
        while (count--) game::step();
    }
    /// The finger takes the wheel at its right and goes round by so many degrees, with the clock for less than 0.
    static void turn(float degrees) {
        auto at = [](float angle) { return mainCamera()->toScreen(turned({2, 0}, angle)); };
        input::fingerDown(0, at(0));
        steps(2);
        for (int i = 1; i <= 10; i++) {
            input::fingerMoved(0, at(degrees * static_cast<float>(i) / 10));
            steps(1);
        }
        input::fingerUp(0);
        steps(40);
    }
};

}  // namespace

TEST_F(SelectionWheel, RestsOnTheNearestItemAndBringsItToTheMiddleOfTheList) {
    struct {
        float by, rest, place;
    } cases[] = {{-40, -45, -2}, {10, -45, -2}, {-100, -135, -6}, {130, 0, -6}, {50, 45, -14}};
    for (auto& one : cases) {
        turn(one.by);
        EXPECT_NEAR(wheel->object().localTurn(), one.rest, 0.1f) << one.by;
        EXPECT_NEAR(list->place(), one.place, 0.01f) << one.by;
        EXPECT_FALSE(list->isLocked);
    }
    wheel->turnToItem(3, false);
    steps(40);
    EXPECT_NEAR(std::remainder(wheel->object().localTurn() + 135, 360.f), 0, 0.1f);
}

TEST_F(SelectionWheel, FollowsAFingerThatTakesItWhileItStillTurns) {
    wheel->object().setLocalTurn(-20);
    wheel->released();
    steps(2);
    float turn = wheel->object().localTurn();
    input::fingerDown(0, mainCamera()->toScreen({2, 0}));
    steps(6);
    EXPECT_NEAR(wheel->object().localTurn(), turn, 0.1f);
}

TEST_F(SelectionWheel, ATapBringsAnItemToTheTopAndAHandThatOnlyLayThereDoesNot) {
    input::fingerDown(0, mainCamera()->toScreen({2, 0}));
    steps(10);
    input::allLost();
    steps(40);
    EXPECT_NEAR(wheel->object().localTurn(), 0, 0.1f);
    turn(0);
    EXPECT_NEAR(wheel->object().localTurn(), 90, 0.1f);
}

TEST_F(SelectionWheel, ItsRingIsEvenToWholeDegrees) {
    auto item = createObject("Item");
    auto image = createObject("Image", item);
    image->add<Sprite>();
    createObject("Number", image)->add<Text>();
    auto ring = createObject("Ring")->add<PictureRing>();
    ring->imageTemplate = item;
    ring->pictures.resize(7);
    steps(2);
    ASSERT_EQ(ring->object().children().size(), 7);
    EXPECT_NEAR(std::remainder(ring->object().children()[2]->localTurn() - (-360 + 2 * 51), 360.f), 0, 0.01f);
}
