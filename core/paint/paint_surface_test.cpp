/*
 * Drives a paint surface with simulated fingers and checks the pixels, counters and events that
 * come of it. A test queues a finger's place, lets the game step so that the surface sees it, and
 * then reads the texture back. The fixture puts a new surface in the middle of the world for each
 * test, with red as the pen's colour. That colour is static and shared by all surfaces, so adding
 * another surface sets it to red again.
 */
#include "core/paint/paint_surface.h"

#include <gtest/gtest.h>

#include "core/test_app.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/interface/button.h"
#include "engine/interface/slider.h"

namespace {

// A default pixel, with its colour channels compared too. After a board was emptied the tests look
// at alpha alone, since an erased pixel can keep its colour.
constexpr Pixel red{255, 0, 0, 255}, blue{0, 0, 255, 255}, none{};

/// A surface 4 wide and 2 high in the middle of the screen, of 400 x 200 pixels.
class Painting : public testing::Test {
protected:
    void SetUp() override { surface = addSurface(Texture(400, 200)); }

    Ref<PaintSurface> addSurface(const Texture& picture) {
        auto thing = createObject("Surface");
        thing->add<Sprite>()->picture = Picture::from(picture);
        thing->add<Box>()->size = Vec2{4, 2};
        PaintSurface::takenColour = {1, 0, 0};
        return thing->add<PaintSurface>();
    }
    // Takes a place in the world, whose origin is the middle of the screen, at 108 screen pixels a
    // unit. A finger that is already down moves there, any other comes down, so a test has to lift
    // a finger before it can begin a new line.
    static void put(int finger, Vec2 place) {
        Vec2 screen = place * 108 + Vec2{screenWidth(), screenHeight} / 2;
        bool isDown = std::ranges::any_of(fingers(), [&](auto& one) { return one.id == finger && !one.isGone; });
        isDown ? input::fingerMoved(finger, screen) : input::fingerDown(finger, screen);
    }
    /// One place a frame.
    static void stroke(std::initializer_list<Vec2> places) {
        for (Vec2 place : places) {
            put(0, place);
            game::step();
        }
        lift();
    }
    // The step after the lift lets the surface notice that the finger is gone.
    static void lift(int finger = 0) {
        input::fingerUp(finger);
        game::step();
    }
    // From the world to the texture: 100 pixels a unit, with the origin at pixel (200, 100). So x
    // = -1.5 is column 50 and 1.99 is column 399, the last one; x = 2 would already lie outside.
    Pixel at(float x, float y) const { return surface->seenTexture.at(int(x * 100) + 200, int(y * 100) + 100); }

    // Declared before the surface, so it is built first and outlives the reference.
    TestApp app;
    Ref<PaintSurface> surface;
};

TEST_F(Painting, FollowsAFastFingerToTheEdgeAndBeginsAnewWhereItComesBack) {
    // The finger leaves over the right edge at x = 2 and comes back lower down. The first piece
    // rises from (-1.5, 0) to (1, 0.5) and so passes (0, 0.3), where no finger was ever reported.
    stroke({{-1.5f, 0}, {1, 0.5f}, {3, 0.5f}, {3, -0.5f}, {1, -0.5f}});
    for (Vec2 painted : {Vec2{-1.5f, 0}, {0, 0.3f}, {1, 0.5f}, {1.99f, 0.5f}, {1.99f, -0.5f}, {1.2f, -0.5f}})
        EXPECT_EQ(at(painted.x, painted.y), red) << painted.x << " " << painted.y;
    EXPECT_EQ(at(1.99f, 0), none) << "the way outside leaves no line";
    EXPECT_EQ(at(-1.5f, 0.08f), red) << "a pixel exactly as far as the radius";
    EXPECT_EQ(at(-1.5f, 0.1f), none);
    EXPECT_TRUE(surface->hasPainted);
}

TEST_F(Painting, ALineGoesUpToTheToolsAndLeavesNoneAlongThem) {
    auto tools = createObject("Tools");
    tools->group = "UI";
    // The tools cover y from -1 to -0.6, so the samples at -0.55 lie just above their edge.
    tools->setPosition({0, -0.8f});
    tools->add<Box>()->size = Vec2{4, 0.4f};
    stroke({{-1, 0}, {-1, -0.8f}, {1, -0.8f}, {1, 0}});
    for (float x : {-1.f, 1.f})
        for (float y : {0.f, -0.55f}) EXPECT_EQ(at(x, y), red) << x << " " << y;
    EXPECT_EQ(at(0, -0.8f), none);
}

TEST_F(Painting, EachFingerDrawsItsOwnLine) {
    put(0, {-1.5f, 0.5f});
    put(1, {-1.5f, -0.5f});
    game::step();
    put(0, {1.5f, 0.5f});
    put(1, {1.5f, -0.5f});
    game::step();
    lift(1);
    put(1, {0, 0});  // the same finger comes down elsewhere
    game::step();
    EXPECT_EQ(at(0, 0.5f), red);
    EXPECT_EQ(at(0, -0.5f), red);
    EXPECT_EQ(at(0, 0), red);
    // Halfway between (1.5, -0.5), where finger 1 was lifted, and (0, 0), where it came down
    // again: a line joining the two would show here.
    EXPECT_EQ(at(0.75f, -0.25f), none);
}

TEST_F(Painting, ASlowFingerLeavesTheSameRimAsAFastOne) {
    surface->setPixels(Texture(400, 200, blue));
    // The slow finger needs 101 places, 2 pixels apart, for the line that the fast one draws in a
    // single piece. Blending each overlapping piece anew would make its rim deeper.
    for (int i = 0; i <= 100; i++) {
        put(0, {-1 + i * 0.02f, 0.503f});
        game::step();
    }
    lift();
    stroke({{-1, -0.497f}, {1, -0.497f}});
    // The lines lie at rows 150.3 and 50.3, with the same fraction of a pixel, so rows 100 apart
    // can be compared.
    for (int row = 40; row < 64; row++) {
        Pixel fast = surface->seenTexture.at(200, row), slow = surface->seenTexture.at(200, row + 100);
        EXPECT_NEAR(fast.r, slow.r, 6) << row;
    }
}

TEST_F(Painting, WhatTheBrushesLeave) {
    using Type = PaintSurface::BrushKind;
    Texture stripes(2, 1);
    stripes.set(0, 0, {1, 2, 3, 255});
    stripes.set(1, 0, {4, 5, 6, 100});
    constexpr Pixel clear{9, 8, 7, 0};
    struct Case {
        Type type;
        bool keepsShape;
        Pixel before, after;
        int covered, cleared;  // whether any pixels were
    };
    // With keepsShape the paint changes the colour but not the alpha: 50 stays 50, and 0 stays 0,
    // which does not count as covered. The sticker replaces the pixel, alpha included, instead of
    // blending with it.
    for (auto& one :
         {Case{Type::colourImage, false, clear, red, 1, 0}, Case{Type::colourImage, true, clear, {255, 0, 0, 0}, 0, 0},
          Case{Type::colourImage, true, {9, 8, 7, 50}, {255, 0, 0, 50}, 0, 0},
          Case{Type::stickerImage, false, blue, {4, 5, 6, 100}, 0, 0}, Case{Type::eraser, false, {9, 8, 7, 50}, clear, 0, 1},
          Case{Type::eraser, false, clear, clear, 0, 0}, Case{Type::stencil, false, blue, blue, 0, 0}}) {
        surface->setPixels(Texture(400, 200, one.before));
        surface->pattern = stripes;
        surface->brushKind = one.type;
        surface->keepsShape = one.keepsShape;
        surface->covered = surface->cleared = 0;
        // This is column 201, and 201 % 2 = 1 picks the second stripe.
        stroke({{0.01f, 0}});
        EXPECT_EQ(surface->seenTexture.at(201, 100), one.after) << int(one.type) << one.keepsShape;
        EXPECT_EQ(surface->covered > 0, one.covered) << int(one.type);
        EXPECT_EQ(surface->cleared > 0, one.cleared) << int(one.type);
    }
}

TEST_F(Painting, AFastCircleIsRound) {
    surface->eraserSize = 4;
    constexpr int places = 10;
    constexpr float radius = 0.8f;
    auto onCircle = [](float turn) { return turned({radius, 0}, turn * 360); };
    // Places are 36 degrees apart, and the last one, at 396, goes beyond the full turn so that the
    // line overlaps its beginning.
    for (int i = 0; i <= places + 1; i++) {
        put(0, onCircle(static_cast<float>(i) / places));
        game::step();
    }
    lift();
    int gaps = 0;
    // Samples lie at 77.6 pixels instead of 80, as a line through so few places may run inside the
    // circle: a straight chord comes as near as 76.1.
    for (int i = 0; i < 360; i++) gaps += at(onCircle(i / 360.f).x * 0.97f, onCircle(i / 360.f).y * 0.97f).a == 0;
    EXPECT_EQ(gaps, 0);
}

TEST_F(Painting, AnEraserBringsBackWhatKeepsItsShape) {
    Texture car(400, 200);
    for (int y = 0; y < 200; y++)
        for (int x = 0; x < 200; x++) car.set(x, y, blue);
    for (bool startsEmpty : {false, true}) {
        surface->hide();
        surface = addSurface(car);
        surface->hide();
        surface->keepsShape = true;
        surface->startsEmpty = startsEmpty;
        // Called by hand because both settings are made only after the component was added.
        surface->created();
        surface->show();
        stroke({{-1, 0}, {1, 0}});
        EXPECT_EQ(at(-0.5f, 0), red) << startsEmpty;
        EXPECT_EQ(at(0.5f, 0).a, 0) << "beside its picture";
        surface->brushKind = PaintSurface::BrushKind::eraser;
        stroke({{-1, 0}, {1, 0}});
        // The eraser brings back the blue of the picture, or nothing where the surface started
        // empty.
        EXPECT_EQ(at(-0.5f, 0).a, startsEmpty ? 0 : 255);
        EXPECT_EQ(at(-0.5f, 0).b, startsEmpty ? 0 : 255);
    }
}

TEST_F(Painting, ATapLeavesNothingWhereOnlyStrokesCount) {
    surface->ignoresTaps = true;
    stroke({{0, 0}, {0, 0}});
    EXPECT_FALSE(surface->hasPainted);
    stroke({{0, 0}, {1, 0}});
    EXPECT_EQ(at(0, 0), red) << "the line begins where the finger came down";
    EXPECT_EQ(at(0.9f, 0), red);
}

TEST_F(Painting, AStrokeStaysOnThePartWhereItBegan) {
    auto wheel = addSurface(Texture(100, 100));
    wheel->get<Box>()->size = Vec2{1, 1};
    surface->keepsStrokes = wheel->keepsStrokes = true;
    int ends = 0;
    surface->onStrokeEnd.listen(surface.get(), [&] { ends++; });
    // Begins where both surfaces lie, and goes on beyond the wheel, which reaches only to x = 0.5.
    // The surface below gets neither paint nor an end of the stroke.
    stroke({{0, 0}, {0.3f, 0}, {1.5f, 0}});
    EXPECT_EQ(wheel->seenTexture.at(60, 50), red);
    EXPECT_FALSE(surface->hasPainted);
    EXPECT_EQ(ends, 0);
    wheel->hasPainted = false;
    // Comes in from outside and touches the large surface first, so it paints on across the wheel.
    stroke({{-3, 0}, {-1.5f, 0}, {0, 0}, {1.5f, 0}});
    EXPECT_EQ(at(0, 0), red);
    EXPECT_FALSE(wheel->hasPainted);
    EXPECT_EQ(ends, 1);
}

TEST_F(Painting, WhatIsRubbedAwayCountsOnce) {
    auto dust = addSurface(Texture(400, 200, blue));
    surface->hide();
    dust->brushKind = PaintSurface::BrushKind::eraser;
    dust->eraserSize = 300;
    // One touch is not enough: from column 100 the far corners are about 316 pixels away, more
    // than the radius of 300. The way back passes over cleared pixels, which must not be counted
    // again.
    stroke({{-1, 0}, {1, 0}, {-1, 0}});
    EXPECT_EQ(dust->cleared, 400 * 200);
    EXPECT_EQ(dust->seenTexture.at(10, 10).a, 0);
    dust->restore();
    EXPECT_EQ(dust->seenTexture.at(10, 10), blue);
    EXPECT_LT(dust->barestPlace().length(), 0.2f) << "a hand begins in the middle";
    dust->resetBoard();
    EXPECT_EQ(dust->seenTexture.at(10, 10).a, 0);
    EXPECT_LT(dust->barestPlace().length(), 0.2f) << "with nothing left, too";
}

TEST_F(Painting, NeonLinesKeepTheirWhiteWhereTheyCross) {
    surface->brushKind = PaintSurface::BrushKind::glowDraw;
    surface->eraserSize = 20;
    stroke({{-1, 0}, {1, 0}});
    Pixel rim = at(0, 0.16f);
    EXPECT_EQ(at(0, 0), (Pixel{255, 255, 255, 255}));
    EXPECT_EQ(rim.r, 255);
    EXPECT_EQ(rim.g, 0);
    EXPECT_TRUE(rim.a > 0 && rim.a < 255);
    PaintSurface::takenColour = {0, 0, 1};
    stroke({{0.12f, -0.5f}, {0.12f, 0.5f}});
    EXPECT_EQ(at(0, 0), (Pixel{255, 255, 255, 255}));
    EXPECT_EQ(at(0.12f, 0.4f), (Pixel{255, 255, 255, 255}));
    // As far from the red line as from the blue one, 10 pixels each, so only their order can
    // decide.
    Pixel between = at(0.22f, 0.1f);
    EXPECT_GT(between.b, between.r + 50) << "the later line is seen, also over many others";
    constexpr Pixel white{255, 255, 255, 255};
    surface->setPixels(Texture(400, 200, white));
    stroke({{-1, 0}, {1, 0}});
    EXPECT_EQ(at(0, 0.1f), white) << "also where all is white";
}

TEST_F(Painting, GlowsOfTwoColoursMixWithoutAnEdge) {
    surface->brushKind = PaintSurface::BrushKind::glowDraw;
    surface->eraserSize = 40;
    stroke({{-1, 0.25f}, {1, 0.25f}});
    PaintSurface::takenColour = {0, 0, 1};
    stroke({{-1, -0.25f}, {1, -0.25f}});
    Pixel middle = at(0, 0);
    EXPECT_GT(middle.r, 150);
    EXPECT_GT(middle.b, 150);
    // These rows lie between the blue line at row 75 and the red one at 125. Colours are weighted
    // by alpha, since the colour of a nearly clear pixel is hardly seen.
    for (int row = 76; row < 124; row++) {
        Pixel one = surface->seenTexture.at(200, row), next = surface->seenTexture.at(200, row + 1);
        EXPECT_NEAR(one.r * one.a / 255, next.r * next.a / 255, 40) << row;
        EXPECT_NEAR(one.b * one.a / 255, next.b * next.a / 255, 40) << row;
    }
}

TEST_F(Painting, WhoWipesInFromTheToolsPaintsButNoTapDoes) {
    auto button = createObject("Button");
    button->group = "UI";
    button->add<Box>();
    int presses = 0;
    surface->onPress.listen(surface.get(), [&] { presses++; });
    stroke({{0, 0}, {0.1f, 0}});
    EXPECT_FALSE(surface->hasPainted);
    EXPECT_EQ(presses, 0);
    stroke({{0, 0}, {1, 0}, {1.5f, 0}});
    EXPECT_EQ(at(1.4f, 0), red);
    EXPECT_EQ(at(0, 0), none);
    EXPECT_EQ(presses, 1);

    surface->resetBoard();
    surface->hasPainted = false;
    put(0, {-1, 0.8f});
    game::step();
    put(0, {-0.5f, 0.8f});
    game::step();
    // Finger 0 is still painting when finger 1 comes over from the button, so this one leaves
    // nothing, unlike the lone finger above.
    put(1, {0, 0});
    game::step();
    put(1, {1, 0});
    game::step();
    lift(1);
    lift(0);
    EXPECT_EQ(at(-0.9f, 0.8f), red);
    EXPECT_EQ(at(1, 0).a, 0) << "a wrist has come along";

    surface->hasPainted = false;
    button->add<Slider>();
    stroke({{0, 0}, {1, 0}, {1.5f, 0}});
    EXPECT_FALSE(surface->hasPainted) << "the finger has something in its hand";
    // Beginning on the surface, the finger holds nothing and may cross the slider.
    stroke({{-1, 0}, {0, 0}, {1, 0}});
    EXPECT_EQ(at(1, 0), red);

    surface->resetBoard();
    surface->get<Collider>()->setOn(false);
    stroke({{-1, 0}, {1, 0}});
    EXPECT_EQ(at(0.9f, 0).a, 0) << "switched off";
}

TEST_F(Painting, AHandThatLiesOnTheToolsWhileItsFingerDrawsTapsNothing) {
    auto button = createObject("Button");
    button->group = "UI";
    button->setPosition({0, -2});
    button->add<Box>();
    int taps = 0;
    button->add<Button>()->onTap.add(surface.get(), [&] { taps++; });
    constexpr int wrist = 1;
    constexpr Vec2 tools{0, -2};
    for (bool isWristFirst : {true, false}) {
        if (isWristFirst) put(wrist, tools);
        game::step();
        put(0, {-1, 0});
        game::step();
        if (!isWristFirst) put(wrist, tools);
        game::step();
        // Finger 0 is still down at (-1, 0), so this continues its line and then lifts it, before
        // the wrist.
        stroke({{0, 0}, {1, 0}});
        lift(wrist);
        EXPECT_EQ(taps, 0) << isWristFirst;
    }
    put(0, {0, -0.5f});
    game::step();
    put(wrist, tools);
    TestApp::wait(0.1f);
    lift();
    lift(wrist);
    EXPECT_EQ(taps, 0) << "a dot";
    put(0, {-1, 0.5f});
    game::step();
    put(0, {1, 0.5f});
    // The long rest is what makes the next touch of the button count as a tap, although finger 0
    // stays down.
    TestApp::wait(1.5f);
    put(wrist, tools);
    game::step();
    lift(wrist);
    EXPECT_EQ(taps, 1) << "the other hand takes something while the finger rests";
}

}  // namespace
