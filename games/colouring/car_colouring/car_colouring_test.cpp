/*
 * Plays the scene as a finger would: a test taps, drags and waits, then reads the manager's
 * fields, the textures and the objects in the scene. The fixture's helpers bring a car to the
 * yard, send it to a course and draw a road there. They need that order, since the road is read
 * from the course that driveOff() has laid out. Waiting for a button to show stands for waiting
 * until the routine behind it is through.
 */
#include "games/colouring/car_colouring/car_colouring.h"

#include <gtest/gtest.h>

#include "engine/figure.h"
#include "engine/palette.h"
#include "engine/play.h"

namespace car_colouring {

namespace {

class CarColouring : public testing::Test {
protected:
    static CarColouringGame& yard() { return *CarColouringGame::instance; }
    // Comes back when arrive() is through, some 3.5 s after the tap: 1.5 s to drive in, 0.5 s
    // until paint is allowed and 1.5 s more until the play button shows.
    void choose(size_t car) {
        game.wait(0.5f);
        game.tap(yard().carButtons->child(car));
        game.waitFor([] { return yard().playButton->isShown(); });
    }
    void driveOff() {
        game.wait(0.6f);  // until the button has come down
        game.tap(yard().playButton);
        game.waitFor([] { return yard().wayBack->isShown(); });
    }
    /// With the finger, through some places and back to rest.
    void draw(const std::vector<Vec2>& way) {
        // The finger need not hit the middle of the car, as pressed() begins the road at the car's
        // own position.
        game.press(yard().car->position() + Vec2{0, 0.5f});
        for (Vec2 place : way) game.moveTo(place);
        game.lift();
    }
    // The same points that showWay() gives the hand, but without the car, where a road begins by
    // itself. fillView() moves them with the screen, so they have to be read again after a new
    // width.
    static std::vector<Vec2> rightWay() {
        std::vector<Vec2> way;
        for (Object* one : yard().course->way->children()) way.push_back(one->position());
        way.push_back(yard().course->garage->position() + Vec2{0, 1});
        return way;
    }
    // A share runs from 0 to just below 1: on a texture 200 wide, 0.5 reads column 100, but 1
    // would read column 200, one past the last.
    static Pixel paintAt(const Ref<PaintSurface>& area, Vec2 share) {
        auto& texture = area->seenTexture;
        return texture.at(static_cast<int>(texture.width() * share.x), static_cast<int>(texture.height() * share.y));
    }

    Play game{"CarColouring"};
};

TEST_F(CarColouring, WhoSitsInTheCarLaughsWhenTappedAndIsNotInTheWayOfTheRoad) {
    choose(1);
    game.wait(0.6f);
    auto driver = yard().car->driver;
    auto face = [&] { return driver->get<Figure>()->faceArea().middle(); };
    game.tap(face());
    EXPECT_EQ(driver->state(), "drive_giggle");
    driveOff();
    game.press(face());
    game.moveTo(yard().car->position() + Vec2{2, 0});
    // A press alone leaves one point in the path, so a second one shows that the road has grown.
    // It is read before the finger lifts, as the road would then roll up.
    EXPECT_GT(yard().car->get<DrawnRoad>()->path.size(), 1u);
    game.lift();
}

TEST_F(CarColouring, PlaysAColouredCarHome) {
    choose(0);
    game.wait(0.6f);
    auto car = yard().car;
    game.tap(yard().box->colourButton.at(4));
    Vec2 wheel = car->wheel1->position();
    game.press(wheel);
    game.moveTo(wheel + Vec2{0, 2});
    game.lift();
    EXPECT_EQ(paintAt(car->wheel1, {0.5f, 0.5f}), Pixel::of(colour("sea")));
    EXPECT_FALSE(car->body->hasPainted) << "a stroke stays on the part where it began";
    game.drag(car->position() + Vec2{-2, 2}, car->position() + Vec2{1, 2});
    EXPECT_TRUE(car->body->hasPainted);
    game.wait(0.2f);

    game.tap(findObject("StickerTool"));
    game.tap(yard().stickerRow->child(size_t(0)));
    game.tap(yard().stickerRow->child(size_t(1)));
    game.wait(1);
    EXPECT_EQ(car->stickers->allBelow<StickerOnCar>().size(), 2u);

    game.tap(yard().playButton);
    // The tap has set work to nothing, so this call returns before it copies another course. The
    // same value makes canLeavePaint() turn goToMenu() away.
    yard().driveOff();
    yard().goToMenu();  // too late
    game.waitFor([] { return yard().wayBack->isShown(); });
    EXPECT_EQ(game.all<Course>().size(), 1u) << "however often it is tapped";
    game.wait(2);

    auto driver = car->get<DrawnRoad>();
    draw({game.first<Cow>()->position() + Vec2{0, 0.6f}});
    // Still set after the finger has gone: rollUp() clears the path but not this flag, which only
    // the next press resets.
    EXPECT_TRUE(driver->isCutShort);
    game.waitFor([&] { return driver->path.empty(); });
    draw({car->position() + Vec2{0, 3}});
    game.waitFor([&] { return driver->path.empty(); });
    EXPECT_EQ(yard().starCount, 0);
    draw(rightWay());
    game.waitFor([] { return yard().popUp->isShown(); });
    game.wait(3);
    EXPECT_FALSE(yard().wayHand->object().isShown()) << "no hand lies over the reward";
    EXPECT_EQ(yard().starCount, static_cast<int>(yard().starPlaces.size()));
    EXPECT_EQ(paintAt(car->wheel1, {0.5f, 0.5f}), Pixel::of(colour("sea")));
    game.waitFor("MiniGame");
}

TEST_F(CarColouring, BackFromTheCourseTheChildGoesOnWithTheSamePaintAndItsStickers) {
    choose(0);
    EXPECT_TRUE(yard().help->isShown()) << "the first car comes with a hand that shows how to paint";
    game.tap(yard().box->colourButton.at(4));
    // The car leaves with the stickers out, so driveBack() has to bring back the brush and still
    // let the sticker be moved.
    game.tap(findObject("StickerTool"));
    game.tap(yard().stickerRow->child(size_t(0)));
    game.wait(1);
    driveOff();
    game.tap(yard().wayBack);
    game.waitFor([] { return yard().playButton->isShown(); });

    auto car = yard().car;
    game.tap(car->wheel1);
    EXPECT_EQ(paintAt(car->wheel1, {0.5f, 0.5f}), Pixel::of(colour("sea")));
    auto sticker = game.first<StickerOnCar>();
    Vec2 place = sticker->position();
    game.drag(sticker, place + Vec2{0.8f, 0});
    game.wait(0.1f);
    EXPECT_GT(distance(sticker->position(), place), 0.5f);
}

TEST_F(CarColouring, EveryCourseHasAWayHome) {
    // A copy, because the loop puts a list of one in its place, which leaves randomOf() a single
    // course to pick.
    auto courses = yard().courses;
    choose(1);
    for (auto& course : courses) {
        yard().courses = {course};
        driveOff();
        game.wait(0.5f);
        EXPECT_EQ(yard().starCount, 0) << course->name() << ": a star is won before there is a road";
        draw(rightWay());
        auto driver = yard().car->get<DrawnRoad>();
        EXPECT_TRUE(driver->leadsHome && !driver->isCutShort) << course->name();
        // The car is already on its road home, so this also breaks off a drive, and the next round
        // needs the car ready again.
        game.tap(yard().wayBack);
        game.waitFor([] { return yard().playButton->isShown(); });
        EXPECT_FALSE(yard().course);
    }
}

TEST_F(CarColouring, APhoneThatIsFoldedOnTheWayStillHasAWayHome) {
    setScreenWidth(2400);
    choose(3);
    game.wait(0.6f);
    // The helper would come back only after the arrival. One second into the 2.2 s, the car is
    // still heading for the start that belongs to the wide screen.
    game.tap(yard().playButton);
    game.wait(1);
    setScreenWidth(1440);
    game.waitFor([] { return yard().wayBack->isShown(); });
    game.wait(0.1f);
    EXPECT_TRUE(mainCamera()->view().holds(yard().course->garage->position()));
    // fillView() rearranges the course while the car is under way, but the car gets its new start
    // only from awaitRoad(), when it arrives.
    float leftEnd = boundsOf(yard().car->object()).min.x;
    EXPECT_GT(leftEnd, mainCamera()->view().min.x - 0.1f) << "folded while it was on its way there";

    draw(rightWay());
    game.wait(0.5f);
    // Now the way back is shown, so a new width leads to awaitRoad(): the drive is broken off, and
    // the hand is due 0.5 s later, within the second waited below.
    setScreenWidth(2400);
    game.wait(1);
    EXPECT_FALSE(yard().car->smoke->isShown()) << "it waits at its start, and the engine is off";
    EXPECT_TRUE(yard().wayHand->object().isShown());
    draw(rightWay());
    game.waitFor([] { return yard().popUp->isShown(); });
}

TEST_F(CarColouring, AStickerFallsBesideTheCarAndIntoTheDustbin) {
    choose(2);
    game.wait(0.6f);
    game.tap(findObject("StickerTool"));
    auto heart = yard().stickerRow->child(size_t(0));
    for (Vec2 place : {Vec2{-4.4f, 4}, yard().car->wheel1->position()}) {
        game.drag(heart, place);
        game.wait(2);
        EXPECT_TRUE(game.all<StickerOnCar>().empty()) << place.x << ": beside the car, or where a wheel hides it";
    }
    game.tap(heart);
    game.wait(1);
    auto sticker = game.first<StickerOnCar>();
    game.press(sticker);
    game.moveTo(yard().dustbin);
    game.lift();
    game.wait(0.2f);
    EXPECT_FALSE(sticker);
    EXPECT_FALSE(yard().dustbin->isShown());

    game.tap(heart);
    // There is no wait after the tap, so the sticker is in mid-flight. putToolsAside() lands it by
    // way of letStickersMove(false).
    game.tap(findObject("CameraTool"));
    EXPECT_EQ(yard().car->stickers->allBelow<StickerOnCar>().size(), 1u) << "one that still flies is on the picture, too";
    game.wait(0.6f);
    game.tap(findObject("NotNow"));
    game.wait(0.6f);
    sticker = game.first<StickerOnCar>();
    Vec2 place = sticker->position();
    game.drag(sticker, place + Vec2{0.8f, 0});
    game.wait(0.1f);
    EXPECT_GT(distance(sticker->position(), place), 0.5f) << "after a picture stickers can still be moved";
    EXPECT_FALSE(yard().car->body->hasPainted) << "and that paints nothing";
    sticker->object().destroy();
    game.tap(yard().car->body->barestPlace());
    EXPECT_TRUE(yard().car->body->hasPainted) << "after a picture the brush is out again";
}

TEST_F(CarColouring, PagesTakeTheSamePaintsAndStayAsTheyWereLeft) {
    game.wait(0.5f);
    // The row begins with the blank sheet that created() puts first, so this is the first page
    // with a picture.
    auto card = yard().pageCards->child(size_t(1));
    while (!mainCamera()->view().holds(card->position() + Vec2{1, 0})) {
        game.drag(Vec2{2, 0}, Vec2{-2, 0});
        game.wait(0.7f);
    }
    game.tap(card);
    game.wait(0.6f);
    auto& sheet = *yard().sheet;
    auto paint = [&] { return paintAt(sheet.canvas, {0.5f, 0.5f}); };
    game.tap(yard().box->colourButton.at(4));
    game.drag(Vec2{-2, 0.95f}, Vec2{2, 0.95f});
    EXPECT_EQ(paint(), Pixel::of(colour("sea")));
    game.tap(findObject("StickerTool"));
    game.tap(yard().stickerRow->child(size_t(0)));
    game.wait(1);
    ASSERT_EQ(game.all<StickerOnCar>().size(), 1u);
    auto sticker = game.first<StickerOnCar>();
    game.drag(sticker, findObject("PageOn")->position());
    EXPECT_EQ(touchableAt(sticker->position()), Ref<Object>(sticker)) << "the arrow does not hide it";

    std::string first = sheet.page.name;
    auto turn = [&](const char* arrow) {
        game.tap(findObject(arrow));
        // A turn has to be over before the next tap, as turnPage() does nothing while one runs.
        game.wait(0.7f);
    };
    turn("PageOn");
    EXPECT_NE(sheet.page.name, first);
    EXPECT_EQ(paint().a, 0);
    EXPECT_TRUE(game.all<StickerOnCar>().empty());
    turn("PageBack");
    turn("PageBack");
    EXPECT_TRUE(sheet.page.name.empty()) << "the blank one lies before the first";
    turn("PageOn");
    EXPECT_EQ(sheet.page.name, first);
    EXPECT_EQ(paint(), Pixel::of(colour("sea")));
    EXPECT_EQ(game.all<StickerOnCar>().size(), 1u);

    game.tap(findObject("CarsTool"));
    game.wait(0.6f);
    game.tap(yard().carButtons->child(size_t(3)));
    // takeCar() sets the car before it drives in, so no wait is needed.
    EXPECT_TRUE(yard().car);
    EXPECT_FALSE(sheet.object().isShown());
}

TEST_F(CarColouring, AnyChildCanPlayIt) { childPlays("CarColouring", 300); }

}  // namespace

}  // namespace car_colouring
