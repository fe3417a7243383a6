/*
 * Checks that a screen which is drawn again in parts shows the same bytes as one drawn whole. Each
 * draw() paints the scenes into a frame, lets the kept screen draw it, copies the drawn parts to a
 * display and then clears the screen's area, so that nothing can be taken from there later.
 * difference() draws the last frame once more onto a plain surface and compares. It turns that
 * frame's aims away from the screen, so it follows a draw().
 */
#include "engine/kept_screen.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/content.h"
#include "engine/draw_list.h"
#include "engine/play.h"
#include "engine/sprite.h"

namespace {

/// Beside it lies what belongs to others.
constexpr gpu::Area area{10, 20, 480, 360};

/// What comes to the display, beside the same frame drawn plainly.
struct Screens {
    // The area leaves 10 pixels at each side and 20 above and below (10 + 480 = 490 of 500), and
    // the comparison takes in that margin too.
    gpu::Surface screen{500, 400}, display{500, 400}, plain{500, 400};
    KeptScreen kept;
    gpu::Frame frame;

    explicit Screens(bool showsParts = false) { kept.showsParts = showsParts; }
    bool draw() {
        // The frame is stored before the early return, so difference() compares with the newest
        // one even if nothing was drawn.
        frame = paintScenes(screen.framebuffer, area);
        if (!kept.draw(frame, screen.framebuffer, area)) return false;
        gpu::Frame shown;
        auto aim = [&](const gpu::Aim& one) {
            shown.commands.push_back({.kind = gpu::Command::aim, .first = uint32_t(shown.aims.size())});
            shown.aims.push_back(one);
        };
        for (auto& part : kept.drawnParts())
            aim({.framebuffer = display.framebuffer, .area = area, .part = part, .copied = screen.framebuffer});
        // What is beside the parts may be lost.
        aim({.framebuffer = screen.framebuffer, .area = area, .clearsColour = true, .cleared = area});
        gpu::draw(shown);
        return true;
    }
    /// How many bytes are others, and where the first is.
    std::string difference() {
        // Aims at other framebuffers stay as they are, since the frame also paints into pictures
        // that it uses itself.
        for (auto& aim : frame.aims)
            if (aim.framebuffer == screen.framebuffer) aim.framebuffer = plain.framebuffer;
        gpu::draw(frame);
        auto a = display.read(0, 0, 500, 400), b = plain.read(0, 0, 500, 400);
        if (a == b) return "";
        size_t count = 0, first = SIZE_MAX;
        for (size_t i = 0; i < a.size(); i++)
            if (a[i] != b[i]) count++, first = std::min(first, i / 4);
        // A pixel has four bytes and a row 500 pixels: byte 8010 lies in pixel 2002, which is
        // column 2 of row 4.
        return std::to_string(count) + " bytes, from " + std::to_string(first % 500) + " " + std::to_string(first / 500);
    }
};

// The call registered below stays for the whole run and looks here each time, so a test can change
// what happens after a frame.
std::function<void()> eachFrame = [] {};
const bool isWatching = (game::at(game::Phase::end, [] { eachFrame(); }), true);

/// Those that paint into pictures, fade groups, use masks, photographs and second cameras, and two in which all moves.
TEST(KeptScreen, ShowsTheSamePixelsWhileAChildPlays) {
    uint64_t seed = 1;
    bool showsParts = false;
    for (auto scene : {"0_HomeScreen", "BabyRoom", "CarDecoration", "ColouringPad", "CupCake", "DrawingScene", "DressUp",
                       "GlowColouring", "MerryGoRound", "NailSalon", "PianoParty", "SceneDesign", "SceneJigsaw", "SpaceRocks",
                       "SpaceshipBuilding", "StudioCar", "ThiefHiding", "WhackAVampire"}) {
        Screens screens(showsParts = !showsParts);
        int frames = 0;
        std::string difference;
        eachFrame = [&] {
            screens.draw();
            // Compares frames 0, 10, 20 and so on, until the first difference, which is kept for
            // the message.
            if (frames++ % 10 == 0 && difference.empty()) difference = screens.difference();
        };
        childPlays(scene, 3, seed++);
        // The call holds references to this round's screens and text, so it has to go before they
        // do.
        eachFrame = [] {};
        EXPECT_EQ(difference, "") << scene;
    }
}

TEST(KeptScreen, DrawsOnlyWhenSomethingChanged) {
    createObject("Camera")->add<Camera>();
    Texture texture(20, 20, {255, 0, 0, 255});
    auto sprite = createObject("Square")->add<Sprite>();
    sprite->picture = Picture::from(texture, 10);
    Screens screens;
    EXPECT_TRUE(screens.draw());
    for (int i = 0; i < 60; i++) EXPECT_FALSE(screens.draw()) << i;
    struct Case {
        const char* what;
        std::function<void()> change;
    };
    // The cases build on one another: when the last one comes the sprite is hidden already, so it
    // is the forgetting alone that makes draw() return true.
    for (auto& [what, change] : std::initializer_list<Case>{{"painted in place",
                                                             [&] {
                                                                 texture.set(3, 3, {0, 0, 255, 255});
                                                             }},
                                                            {"moved",
                                                             [&] {
                                                                 sprite->setPosition({1, 1});
                                                             }},
                                                            {"gone", [&] { sprite->object().hide(); }},
                                                            {"what was drawn is lost", [&] { screens.kept.forget(); }}}) {
        change();
        EXPECT_TRUE(screens.draw()) << what;
        EXPECT_EQ(screens.difference(), "") << what;
        EXPECT_FALSE(screens.draw()) << what;
    }
    game::reset();
}

}  // namespace
