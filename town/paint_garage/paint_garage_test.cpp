#include "town/paint_garage/paint_garage.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/palette.h"
#include "engine/play.h"
#include "world/creature.h"

namespace {

struct Garage : testing::Test {
    Play game{"citygame"};
    Ref<SprayedSurface> van = game.first<SprayedSurface>();
    Garage() { mainCamera()->setPosition({58.5f, 0}); }

    size_t painted() const {
        return std::ranges::count_if(van->seenTexture.pixels(), [](Pixel one) { return one.a > 200 && one.r > one.b + 80; });
    }
    /// The finger goes round the wheel, by so many degrees.
    void wind(const Ref<Object>& wheel, float degrees) {
        auto at = [&](float turn) {
            float angle = turn * 3.14159f / 180;
            return wheel->position() + Vec2{std::cos(angle), std::sin(angle)} * 0.6f;
        };
        game.press(at(0));
        for (int step = 1; step <= 24; step++) game.moveTo(at(degrees * static_cast<float>(step) / 24));
        game.lift();
    }
};

}  // namespace

TEST_F(Garage, ACanPaintsTheVanUntilTheShutterWashesIt) {
    Ref<SprayCan> red;
    for (auto& one : game.all<SprayCan>())
        if (one->rainbow.empty() && one->canColour == colour("poppy")) red = one;
    size_t before = painted();
    // The nozzle is up and to the left of the finger.
    game.drag(red, van->position() + Vec2{0, 1.2f});
    EXPECT_GT(painted(), before + 2000);
    game.wait(2);
    size_t then = painted();
    game.drag(findObject("PaintGarage")->child("Painter"), van->position() + Vec2{1, 1});
    EXPECT_EQ(painted(), then) << "people leave no paint";

    auto wheel = game.first<paint_garage::GarageWheel>();
    game.drag(red, van->position() + Vec2{-1, -1.4f});
    game.wait(2);
    wind(&wheel->object(), 350);
    EXPECT_LE(painted(), before) << "white again";
    then = painted();
    game.drag(red, van->position() + Vec2{1, 1.2f});
    EXPECT_LE(painted(), then + 100) << "the shutter keeps the paint off, but for a bumper that looks out";
    wind(&wheel->object(), -350);
    game.drag(red, van->position() + Vec2{0, 1.2f});
    EXPECT_GT(painted(), then + 2000);
}

TEST_F(Garage, TwoCansPaintAtOnceEachInItsColour) {
    game.wait(0.5f);
    std::vector<Pixel> colours;
    for (auto& one : game.all<SprayCan>()) {
        auto can = one->get<Movable>();
        if (!one->rainbow.empty() || colours.size() == 2 || !mainCamera()->view().holds(can->middle())) continue;
        int finger = static_cast<int>(colours.size());
        Vec2 to = van->position() + Vec2{finger ? 1.5f : -1.5f, 1.2f};
        input::fingerDown(finger, mainCamera()->toScreen(can->middle()));
        game.wait(0.05f);
        for (float up : {0.f, 0.2f, 0.4f}) {
            input::fingerMoved(finger, mainCamera()->toScreen(to + Vec2{0, up}));
            game.wait(0.2f);
        }
        colours.push_back(Pixel::of(one->canColour));
    }
    ASSERT_EQ(colours.size(), 2u);
    auto paintOf = [&](size_t can, bool isOnItsSide) {
        auto pixels = van->seenTexture.pixels();
        size_t width = van->seenTexture.width(), count = 0;
        for (size_t i = 0; i < pixels.size(); i++)
            count += pixels[i].a > 200 && pixels[i] == colours[can] && ((i % width < width / 2) == (can == 0)) == isOnItsSide;
        return count;
    };
    size_t own[] = {paintOf(0, true), paintOf(1, true)}, others = paintOf(0, false) + paintOf(1, false);
    for (int i = 0; i < 20; i++) {
        for (int finger : {0, 1}) {
            Vec2 to{finger ? 1.5f : -1.5f, 1.6f - static_cast<float>(i) * 0.12f};
            input::fingerMoved(finger, mainCamera()->toScreen(van->position() + to));
        }
        game.wait(0.02f);
    }
    for (size_t can : {0, 1}) EXPECT_GT(paintOf(can, true), own[can] + 500) << can;
    EXPECT_LE(paintOf(0, false) + paintOf(1, false), others) << "no line goes from one to the other";
    for (int finger : {0, 1}) input::fingerUp(finger);
}

TEST_F(Garage, WheelsOpenAStoreAndLiftWhateverStandsOnTheJack) {
    auto robot = findObject("Warehouse")->getBelow<Person>(true);  // hidden while its door is shut
    auto inside = robot->spot();
    EXPECT_FALSE(inside->isOpen);
    wind(findObject("Warehouse")->child("Wheel"), -350);
    EXPECT_TRUE(inside->isOpen);
    auto plate = findObject("Plate");
    game.drag(robot, plate->position() + Vec2{0, 1.1f});
    ASSERT_EQ(robot->spot(), plate->child("Place")->get<Spot>());
    float height = robot->position().y;
    wind(plate->child("Handle"), -350);
    EXPECT_GT(robot->position().y, height + 1);
}

/// Its wheel sits on the plate that it moves.
TEST_F(Garage, ThePlateOfTheJackGoesWithTheFingerAndNeverLeaps) {
    auto plate = findObject("Plate");
    auto handle = plate->child("Handle");
    mainCamera()->setPosition({plate->position().x, 0});
    float least = plate->position().y, most = least, height = least;
    for (float side : {0.05f, -0.05f, 0.3f, -0.3f}) {  // right across its middle, or beside it
        Vec2 from = handle->position() + Vec2{-0.6f, side};
        game.press(from);
        for (int step = 1; step <= 40; step++) {
            input::fingerMoved(0, mainCamera()->toScreen(from + Vec2{0.03f * static_cast<float>(step), 0}));
            game.wait(frameLength);
            EXPECT_LT(std::abs(plate->position().y - height), 0.2f) << side;
            height = plate->position().y;
            least = std::min(least, height), most = std::max(most, height);
        }
        game.wait(0.2f);
        EXPECT_EQ(plate->position().y, height) << "it rests with the finger";
        game.lift();
    }
    EXPECT_GT(most - least, 0.1f);
}
