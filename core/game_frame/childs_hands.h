#pragma once
#include <functional>
#include <random>

#include "core/scene_components/screen.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/play.h"
#include "engine/window.h"

/// How a scripted child touches the glass: just as it is told, or as small children do. Their fingers come down beside what they
/// mean, slide while they tap, and tremble; what they carry gets lost on the way and is taken up again, or is let go too early;
/// and a thumb that holds the device shifts now and then.
class ChildsHands {
public:
    using Way = std::function<Vec2(float)>;  ///< from 0 to 1

    explicit ChildsHands(Play& game) : game(game) {}
    /// Small ones, with the luck of this number.
    ChildsHands(Play& game, uint64_t seed) : game(game), areSmall(true), luck(seed) {}

    void wait(float seconds) {
        for (int frames = std::max(1, static_cast<int>(std::lround(seconds * 60))); frames > 0; frames--) {
            constexpr int shifts = 120;  // once in so many frames
            if (isThumbDown && chance(shifts)) input::fingerMoved(thumb, inGlass(thumbPlace + within(3 * millimetre())));
            game.wait(1 / 60.f);
        }
    }

    void tap(Vec2 place, bool isLong) {
        moveThumb();
        int frames = isLong ? 126 : areSmall ? 3 + below(57) : 12;
        Vec2 from = onScreen(place) + besideIt(), slide = aside(3 * millimetre() * (0.5f + share() / 2));
        input::fingerDown(0, inGlass(from));
        for (int i = 1; i <= frames; i++) {
            wait(1 / 60.f);
            input::fingerMoved(0, inGlass(from + slide * (static_cast<float>(i) / static_cast<float>(frames))));
        }
        input::fingerUp(0);
        wait(0.2f);
    }

    /// As long as the scene is open. What gets lost is taken up again where `whereIsIt` says, or else where it was lost.
    void carry(const Way& way, int frames, const std::function<Vec2(Vec2)>& whereIsIt = {}) {
        constexpr float early = 120;  // pixels
        moveThumb();
        float losesAt = chance(3) ? 0.2f + share() * 0.6f : 2, reach = chance(4) ? early * share() : 0;
        std::string scene = activeScene();
        Vec2 beside = takeUp(way(0)), away;
        float lostAt = 0;
        for (int i = 1; i <= frames && isOpen(scene); i++) {
            float gone = static_cast<float>(i) / static_cast<float>(frames);
            if (gone > losesAt) {
                input::fingerUp(0);
                wait(0.1f + share() * 0.4f);
                if (!isOpen(scene)) return;
                lostAt = std::exchange(losesAt, 2);
                if (whereIsIt) away = whereIsIt(way(gone)) - way(gone);
                beside = takeUp(way(gone) + away);
            }
            Vec2 place = way(gone) + away * ((1 - gone) / (1 - lostAt));
            if (gone > 0.5f && distance(onScreen(place), onScreen(way(1))) < reach) break;
            input::fingerMoved(0, inGlass(onScreen(place) + beside + within(millimetre())));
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
    float share() { return static_cast<float>(below(1000)) / 1000; }
    /// On the glass of a phone, or of a tablet, in pixels.
    static float millimetre() { return screenWidth() > screenHeight * 1.7f ? 16.5f : 7.2f; }
    /// So far away, in any direction; nowhere for steady hands.
    Vec2 aside(float way) { return areSmall ? turned({way, 0}, static_cast<float>(below(360))) : Vec2{}; }
    Vec2 within(float reach) { return aside(reach * share()); }
    Vec2 besideIt() { return within(60); }

    static Vec2 inGlass(Vec2 screen) { return Rect{{}, {screenWidth(), screenHeight}}.nearest(screen); }
    static Vec2 onScreen(Vec2 place) { return inGlass(mainCamera()->toScreen(place)); }

    /// Says how far beside the place.
    Vec2 takeUp(Vec2 place) {
        Vec2 beside = besideIt();
        input::fingerDown(0, inGlass(onScreen(place) + beside));
        wait(0.1f);
        return beside;
    }

    /// It lies at one side, where there is no button, until the child has got on without lifting it.
    void moveThumb() {
        if (!chance(4)) return;
        if (std::exchange(isThumbDown, false)) return input::fingerUp(thumb);
        float inwards = 8 * millimetre() * share();
        thumbPlace = {chance(2) ? inwards : screenWidth() - inwards, screenHeight * (0.2f + 0.6f * share())};
        isThumbDown = collidersAt(mainCamera()->toWorld(thumbPlace), {.group = "UI"}).empty();
        if (isThumbDown) input::fingerDown(thumb, thumbPlace);
    }

    Play& game;
    bool areSmall = false, isThumbDown = false;
    Vec2 thumbPlace;
    std::mt19937_64 luck;
};
