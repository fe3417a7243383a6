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

    void wait(float seconds);

    void tap(Vec2 place, bool isLong);

    /// As long as the scene is open. What gets lost is taken up again where `whereIsIt` says, or else where it was lost.
    void carry(const Way& way, int frames, const std::function<Vec2(Vec2)>& whereIsIt = {});

private:
    static constexpr int thumb = 8;

    int roll(int count) { return static_cast<int>(luck() % static_cast<uint64_t>(count)); }
    bool chance(int oneOf) { return areSmall && roll(oneOf) == 0; }
    float share() { return static_cast<float>(roll(1000)) / 1000; }
    /// On the glass of a phone, or of a tablet, in pixels.
    static float millimetre() { return screenWidth() > screenHeight * 1.7f ? 16.5f : 7.2f; }
    /// So far away, in any direction; nowhere for steady hands.
    Vec2 aside(float way) { return areSmall ? turned({way, 0}, static_cast<float>(roll(360))) : Vec2{}; }
    Vec2 within(float reach) { return aside(reach * share()); }
    Vec2 besideIt() { return within(60); }

    static Vec2 inGlass(Vec2 screen) { return Rect{{}, {screenWidth(), screenHeight}}.nearest(screen); }
    static Vec2 onScreen(Vec2 place) { return inGlass(mainCamera()->toScreen(place)); }

    /// Says how far beside the place.
    Vec2 takeUp(Vec2 place);

    /// It lies at one side, where there is no button, until the child has got on without lifting it.
    void moveThumb();

    Play& game;
    bool areSmall = false, isThumbDown = false;
    Vec2 thumbPlace;
    std::mt19937_64 luck;
};
