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

/// What it shows, beside the same frame drawn plainly.
struct Screens {
    gpu::Surface screen{500, 400}, plain{500, 400};
    KeptScreen kept;
    gpu::Frame frame;

    bool draw() {
        frame = paintScenes(screen.framebuffer, area);
        return kept.draw(frame, screen.framebuffer, area);
    }
    /// How many bytes are others, and where the first is.
    std::string difference() {
        for (auto& aim : frame.aims)
            if (aim.framebuffer == screen.framebuffer) aim.framebuffer = plain.framebuffer;
        gpu::draw(frame);
        auto a = screen.read(0, 0, 500, 400), b = plain.read(0, 0, 500, 400);
        if (a == b) return "";
        size_t count = 0, first = SIZE_MAX;
        for (size_t i = 0; i < a.size(); i++)
            if (a[i] != b[i]) count++, first = std::min(first, i / 4);
        return std::to_string(count) + " bytes, from " + std::to_string(first % 500) + " " + std::to_string(first / 500);
    }
};

std::function<void()> eachFrame = [] {};
const bool isWatching = (game::at(game::Phase::end, [] { eachFrame(); }), true);

/// Those that paint into pictures, fade groups, use masks, photographs and second cameras, and two in which all moves.
TEST(KeptScreen, ShowsTheSamePixelsWhileAChildPlays) {
    uint64_t seed = 1;
    for (auto scene : {"0_HomeScreen", "BabyRoom", "CarDecoration", "ColouringPad", "CupCake", "DrawingScene", "DressUp",
                       "GlowColouring", "MerryGoRound", "NailSalon", "PianoParty", "SceneDesign", "SceneJigsaw", "SpaceRocks",
                       "SpaceshipBuilding", "StudioCar", "ThiefHiding", "WhackAVampire"}) {
        Screens screens;
        int frames = 0;
        std::string difference;
        eachFrame = [&] {
            screens.draw();
            if (frames++ % 10 == 0 && difference.empty()) difference = screens.difference();
        };
        childPlays(scene, 3, seed++);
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
