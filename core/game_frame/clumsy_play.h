#pragma once
#include <random>

#include "core/drag/drag.h"
#include "core/hint_hand/helping_hand.h"
#include "core/hint_hand/line_hand.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/play.h"
#include "engine/touch.h"
#include "engine/window.h"

/// Plays as small children do, badly and without the back button, and now and then does what the hand shows.
class ClumsyChild {
public:
    ClumsyChild(Play& game, const std::string& scene, uint64_t seed)
        : game(game), scene(scene), first(mainCamera()), luck(seed) {}

    /// Still in the game that it has begun.
    bool isThere() const { return activeScene() == scene && first && mainCamera(); }

    void playBadly();

    /// What the hand shows now or would show soon. False if there is no hand.
    bool followHand();
    int inVain = 0;  ///< how often the hand has shown the same again
    std::string said() const { return shown.thing->path() + (shown.goal ? " to " + shown.goal->path() : ""); }

    /// Where no hand shows anything: whatever can be touched, one thing after the other.
    void tryAnything() { chance(3) ? tap(anything(), chance(3) ? 2 : 0.05f) : drag(anything(), anyTarget(), chance(4) ? 1 : 0); }

    int roll(size_t count) { return static_cast<int>(luck() % std::max<size_t>(count, 1)); }

private:
    /// What the hand shows or would show soon, as far as the child can do it.
    HelpingHand::Move asked() const;
    bool chance(int oneOf) { return roll(oneOf) == 0; }

    static Vec2 middleOf(const Object& thing);
    Vec2 anywhere();
    Vec2 anything();
    /// What things may be carried to, touchable or not.
    Vec2 anyTarget();

    /// Fingers do not leave the screen.
    static Vec2 onScreen(Vec2 place) { return Rect{{}, {screenWidth(), screenHeight}}.nearest(mainCamera()->toScreen(place)); }
    void step(int finger, Vec2 screen);
    void tap(Vec2 at, float held = 0.05f);
    void hurry();
    /// With a rest at the end the finger also rubs about there.
    void drag(Vec2 from, Vec2 to, float rubbed = 0);
    /// Something that can be carried: to a target, right or wrong, to anywhere, halfway, or out of the screen.
    void carry();
    /// What is asked for, up to four times more than it is, and with the next thing, too.
    void overdo();
    void useTwoHands();
    void leaveTheApp();
    /// Or opens it, or lays it down beside the next screen.
    void foldPhone();
    /// With the finger along the way of a hand, until that begins anew.
    void followMoving(Ref<Object> hand);

    Play& game;
    std::string scene;
    Ref<Camera> first;
    HelpingHand::Move shown;
    Vec2 goal;
    std::mt19937_64 luck;
};
