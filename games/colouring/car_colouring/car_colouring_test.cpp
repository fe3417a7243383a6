#include "games/colouring/car_colouring/car_colouring.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "engine/palette.h"
#include "engine/play.h"

namespace car_colouring {

namespace {

class CarColouring : public testing::Test {
protected:
    static SceneManagerCarColouring& yard() { return *SceneManagerCarColouring::instance; }
    void choose(size_t car) {
        game.wait(0.5f);
        game.tap(yard().imageSelectMenu->child("Cars")->child(car));
        game.waitFor([] { return yard().playButton->isShown(); });
    }
    void driveOff() {
        game.wait(0.6f);  // until the button has come down
        game.tap(yard().playButton);
        game.waitFor([] { return yard().carMovePanel->isShown(); });
    }
    void fill(const Ref<PaintSurface>& area, size_t colour, Vec2 from, float end = 0) {
        game.tap(yard().box->colourButton.at(colour));
        rub(area, from, end);
    }
    /// To and fro over all of it down to a share of its height, in one stroke that begins there.
    void rub(const Ref<PaintSurface>& area, Vec2 from, float end = 0) {
        constexpr float apart = 0.5f;
        Rect box = area->get<Sprite>()->bounds();
        game.press(from);
        for (float y = box.max.y; y > mix(box.min.y, box.max.y, end); y -= 2 * apart)
            for (Vec2 place : {Vec2{box.min.x, y}, Vec2{box.max.x, y - apart}}) game.moveTo(place);
        game.lift();
    }
    /// To and fro until all mud is gone.
    void washCar() {
        auto mud = yard().carObject->mud;
        Rect dirty = mud->get<Sprite>()->bounds();
        game.wait(0.1f);
        game.press(mud);
        for (float y = dirty.max.y; !mud->isClean() && y > dirty.min.y; y -= 0.7f)
            for (float x : {dirty.min.x, dirty.max.x}) {
                game.moveTo(Vec2{x, y});
                game.wait(0.15f);
            }
        game.lift();
        EXPECT_TRUE(mud->isClean());
    }
    /// With the finger, through some places and back to rest.
    void draw(const std::vector<Vec2>& way) {
        game.press(yard().carObject->position() + Vec2{0, 0.5f});
        for (Vec2 place : way) game.moveTo(place);
        game.lift();
    }
    static std::vector<Vec2> rightWay() {
        std::vector<Vec2> way;
        for (Object* one : yard().course->way->children()) way.push_back(one->position());
        way.push_back(yard().course->garage->position() + Vec2{0, 1});
        return way;
    }
    static Pixel paintAt(const Ref<PaintSurface>& area, Vec2 share) {
        auto& texture = area->seenTexture;
        return texture.at(static_cast<int>(texture.width() * share.x), static_cast<int>(texture.height() * share.y));
    }

    Play game{"CarColouring"};
};

TEST_F(CarColouring, PlaysAColouredCarHome) {
    choose(0);
    game.wait(0.6f);
    auto car = yard().carObject;
    for (auto& wheel : {car->carWheel1ColouringArea, car->carWheel2ColouringArea}) {
        EXPECT_FALSE(yard().land.front()->isOn());
        fill(wheel, 4, wheel->position());
        game.wait(1.7f);
        EXPECT_TRUE(motion::isAnyRunning(wheel)) << "it turns as soon as it has its colour";
    }
    EXPECT_TRUE(yard().land.front()->isOn()) << "with two wheels it gets on";
    EXPECT_EQ(paintAt(car->carWheel1ColouringArea, {0.5f, 0.5f}), Pixel::of(colour("sea")));
    EXPECT_FALSE(car->carBodyColouringArea->hasPainted) << "a stroke stays on the part where it began";
    fill(car->carBodyColouringArea, 2, car->position() + Vec2{-3, 2});
    EXPECT_TRUE(car->carBodyColouringArea->hasPainted);
    fill(car->carBodyColouringArea, 0, car->position() + Vec2{-3, 2}, 0.45f);
    game.wait(0.2f);

    game.tap(yard().playButton);
    yard().carPlayButtonClick();
    yard().goToSubGameMenu();  // too late
    game.waitFor([] { return yard().carMovePanel->isShown(); });
    EXPECT_EQ(game.all<Course>().size(), 1u) << "however often it is tapped";
    game.wait(1.2f);
    draw(rightWay());
    game.waitFor([] { return yard().sponge->object().isShown(); });
    EXPECT_FALSE(yard().tutorialHand->object().isShown()) << "no hand lies over the reward";
    EXPECT_EQ(yard().starCount, static_cast<int>(yard().star.size()));
    washCar();
    touchAll(game);  // the cows
    game.wait(0.3f);
    touchAll(game);  // the car
    game.wait(2.2f);
    for (int leap = 0; leap < 5; leap++) {
        game.tap(car);
        game.wait(1);
    }
    EXPECT_EQ(paintAt(car->carWheel1ColouringArea, {0.5f, 0.5f}), Pixel::of(colour("sea")));
    game.waitFor("MiniGame");
}

TEST_F(CarColouring, StandsStillWithoutThePaintOfAWheel) {
    choose(0);
    game.wait(0.6f);
    auto car = yard().carObject;
    for (auto& wheel : {car->carWheel1ColouringArea, car->carWheel2ColouringArea}) fill(wheel, 4, wheel->position());
    EXPECT_TRUE(yard().land.front()->isOn());
    yard().box->selectEraser();
    rub(car->carWheel2ColouringArea, car->carWheel2ColouringArea->position());
    game.wait(0.2f);
    EXPECT_FALSE(yard().land.front()->isOn());
}

TEST_F(CarColouring, NoRoadLeadsOverACowOrNowhere) {
    choose(0);
    driveOff();
    auto car = yard().carObject;
    auto driver = car->get<DrawnRoad>();
    draw({game.first<Cow>()->position() + Vec2{0, 0.6f}});
    EXPECT_TRUE(driver->isCutShort);
    game.waitFor([&] { return driver->path.empty(); });
    draw({car->position() + Vec2{0, 3}});
    game.waitFor([&] { return driver->path.empty(); });
    EXPECT_EQ(yard().starCount, 0);
}

TEST_F(CarColouring, EveryCourseHasAWayHome) {
    auto courses = yard().courses;
    choose(1);
    for (auto& course : courses) {
        yard().courses = {course};
        driveOff();
        draw(rightWay());
        auto driver = yard().carObject->get<DrawnRoad>();
        EXPECT_TRUE(driver->finish && !driver->isCutShort) << course->name();
        game.tap(yard().carMovePanel);
        game.waitFor([] { return yard().playButton->isShown(); });
        EXPECT_FALSE(yard().course);
    }
}

TEST_F(CarColouring, AStickerFallsBesideTheCarAndIntoTheDustbin) {
    choose(2);
    game.wait(0.6f);
    game.tap(findObject("MoreTools"));
    game.tap(findObject("StickerTool"));
    game.tap(yard().stickerTab->child(size_t(1)));
    game.tap(yard().stickerTab->child(size_t(2)));
    game.wait(1);
    EXPECT_EQ(yard().carObject->stickers->allBelow<StickerOnCar>().size(), 2u);
    for (auto& one : game.all<StickerOnCar>()) one->destroy();
    game.wait(0.1f);
    auto heart = yard().stickerTab->child(size_t(0));
    game.drag(heart, Vec2{-4.4f, 4});
    game.wait(2);
    EXPECT_TRUE(game.all<StickerOnCar>().empty());
    game.tap(heart);
    game.wait(1);
    auto sticker = game.first<StickerOnCar>();
    game.press(sticker);
    game.moveTo(yard().dustbin);
    game.lift();
    game.wait(0.2f);
    EXPECT_FALSE(sticker);
    EXPECT_FALSE(yard().dustbin->isShown());
}

TEST_F(CarColouring, AnyChildCanPlayIt) { childPlays("CarColouring", 300); }

}  // namespace

}  // namespace car_colouring
