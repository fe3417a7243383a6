#pragma once
#include <functional>
#include <random>

#include "core/scene_components/screen.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/play.h"
#include "engine/touch.h"
#include "engine/window.h"

/// How a scripted child touches the glass: just as it is told, or as small children do. Their fingers come down beside what they
/// mean, slide while they tap, and tremble; what they carry gets lost on the way and is taken up again, or is let go too early;
/// and a thumb that holds the device shifts now and then.
class ChildsHands {
public:
    explicit ChildsHands(Play& game) : game(game) {}
    /// Small ones, with the luck of this number.
    ChildsHands(Play& game, uint64_t seed) : game(game), areSmall(true), luck(seed) {}

    void wait(float seconds) {
        for (int frames = std::max(1, static_cast<int>(std::lround(seconds * 60))); frames > 0; frames--) {
            if (areSmall) moveThumb();
            game.wait(1 / 60.f);
        }
    }

    void tap(Vec2 place, bool isLong) {
        int frames = isLong ? 126 : areSmall ? 3 + below(57) : 12;
        Vec2 from = onScreen(place) + besideIt(), slide = within(3 * millimetre());
        input::fingerDown(0, from);
        for (int i = 1; i <= frames; i++) {
            wait(1 / 60.f);
            move(from + slide * (static_cast<float>(i) / static_cast<float>(frames)));
        }
        input::fingerUp(0);
        wait(0.2f);
    }

    /// Along a way from 0 to 1, as long as `goesOn`. What was lost on it is taken up again where `lost` says.
    void carry(const std::function<Vec2(float)>& way, int frames, const std::function<bool()>& goesOn,
               const std::function<Vec2(Vec2)>& lost = {}) {
        constexpr float early = 120;  // pixels
        float losesAt = chance(3) ? 0.2f + luckyShare() * 0.6f : 2, lostAt = 0, reach = chance(4) ? early * luckyShare() : 0;
        Vec2 beside = besideIt(), away;
        input::fingerDown(0, onScreen(way(0)) + beside);
        wait(0.1f);
        for (int i = 1; i <= frames && goesOn(); i++) {
            float share = static_cast<float>(i) / static_cast<float>(frames);
            if (share > losesAt) {
                input::fingerUp(0);
                wait(0.1f + luckyShare() * 0.4f);
                if (!goesOn()) return;
                losesAt = 2;
                lostAt = share;
                beside = besideIt();
                if (lost) away = lost(way(share)) - way(share);
                input::fingerDown(0, onScreen(way(share) + away) + beside);
                wait(0.1f);
            }
            Vec2 place = way(share) + away * ((1 - share) / (1 - lostAt));
            if (share > 0.5f && distance(onScreen(place), onScreen(way(1))) < reach) break;
            move(onScreen(place) + beside + within(millimetre()));
            wait(1 / 60.f);
        }
        wait(0.1f);
        input::fingerUp(0);
        wait(0.2f);
    }

private:
    static constexpr int thumb = 8;

    int below(int count) { return static_cast<int>(luck() % static_cast<uint64_t>(count)); }
    bool chance(int oneOf) { return areSmall && below(oneOf) == 0; }
    float luckyShare() { return static_cast<float>(below(1000)) / 1000; }
    /// On the glass of a phone, or of a tablet, in pixels.
    static float millimetre() { return screenWidth() > screenHeight * 1.7f ? 16.5f : 7.2f; }
    /// Somewhere at most so far away; nowhere for steady hands.
    Vec2 within(float reach) { return areSmall ? turned({reach * luckyShare(), 0}, static_cast<float>(below(360))) : Vec2{}; }
    Vec2 besideIt() { return within(60); }

    static Vec2 inGlass(Vec2 screen) { return Rect{{}, {screenWidth(), screenHeight}}.nearest(screen); }
    static Vec2 onScreen(Vec2 place) { return inGlass(mainCamera()->toScreen(place)); }
    static void move(Vec2 screen) { input::fingerMoved(0, inGlass(screen)); }

    /// It lies at one side, where there is no button.
    void moveThumb() {
        constexpr int shifts = 120, lifts = 1800;  // once in so many frames
        if (isThumbDown && chance(lifts)) {
            input::fingerUp(thumb);
            isThumbDown = false;
        } else if (isThumbDown && chance(shifts)) {
            input::fingerMoved(thumb, inGlass(thumbPlace + within(3 * millimetre())));
        } else if (!isThumbDown && mainCamera() && chance(shifts)) {
            float inwards = 8 * millimetre() * luckyShare();
            thumbPlace = {chance(2) ? inwards : screenWidth() - inwards, screenHeight * (0.2f + 0.6f * luckyShare())};
            if (!collidersAt(mainCamera()->toWorld(thumbPlace), {.group = "UI"}).empty()) return;
            input::fingerDown(thumb, thumbPlace);
            isThumbDown = true;
        }
    }

    Play& game;
    bool areSmall = false, isThumbDown = false;
    Vec2 thumbPlace;
    std::mt19937_64 luck;
};
