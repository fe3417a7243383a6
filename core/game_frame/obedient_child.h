#pragma once
#include "core/drag/drag.h"
#include "core/hint_hand/sliding_hand.h"
#include "engine/camera.h"
#include "engine/interface/tappable.h"
#include "engine/play.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "engine/window.h"

/// Does what the hand shows, no more and no less: taps where it taps, holds as long as it holds, and drags from where it begins
/// to where it ends. While there is no hand it waits.
class ObedientChild {
public:
    ObedientChild(Play& game, const std::string& scene) : game(game), scene(scene) {}

    bool hasFinished() const { return !isOpen(scene); }

    /// Looks at the hand until it is understood, and does the same. False if there was none.
    bool follow() {
        auto hand = shownHand();
        if (!hand) return false;
        if (auto tapping = hand->object().getAbove<TappingHand>()) return followTap(tapping);
        if (auto way = hand->object().getAbove<SlidingHand>(); way && way->thing && !pointsFromBeside(*way))
            return followWay(way);
        return followMovement(hand);
    }
    std::string done;  ///< what it did last
    int inVain = 0;    ///< how often it has done the same again

private:
    static bool isSeen(const Ref<Sprite>& hand) {
        return hand && hand->isWorking() && hand->object().isActive() && mainCamera()->view().holds(hand->position());
    }
    static Ref<Sprite> shownHand() {
        for (auto& one : findAll<Sprite>())
            if ((one->picture.name() == "hand" || one->picture.name().starts_with("hand ")) && isSeen(one) &&
                !one->object().getAbove<Tappable>())
                return one;
        return nullptr;
    }
    /// As a `TapInvitation` does.
    static bool pointsFromBeside(const SlidingHand& hand) {
        return distance(hand.endPlace - hand.startPlace, {-0.5f, 0.7f}) < 0.01f;
    }

    bool watch(const Ref<Object>& hand, float seconds) {
        for (int frames = static_cast<int>(seconds * 60); frames > 0; frames--) {
            if (!hand || !hand->isActive() || hasFinished()) return false;
            game.wait(1 / 60.f);
        }
        return hand && hand->isActive() && !hasFinished();
    }
    static std::string spot(Vec2 at) {
        return std::to_string(static_cast<int>(std::lround(at.x * 2))) + "," +
               std::to_string(static_cast<int>(std::lround(at.y * 2)));
    }
    static bool isTouched(const Ref<Object>& thing, Vec2 at) {
        auto touched = touchableAt(at);
        const Object *above = touched.get(), *below = thing.get();
        while (above && above != thing.get()) above = above->parent().get();
        while (below && below != touched.get()) below = below->parent().get();
        return above || (touched && below);
    }
    /// Where the hand has brought a thing of its own, a child takes one that looks the same.
    static Ref<Object> twinInView(const Object& thing) {
        for (auto& one : findAll<Drag>())
            if (Vec2 at = pointedAt(one->object());
                one->object().name == thing.name && mainCamera()->view().holds(at) && touchableAt(at) == &one->object())
                return &one->object();
        return nullptr;
    }
    void note(const std::string& what) {
        inVain = what == done ? inVain + 1 : 0;
        done = what;
    }
    static Vec2 onScreen(Vec2 place) { return Rect{{}, {screenWidth(), screenHeight}}.nearest(mainCamera()->toScreen(place)); }
    void press(Vec2 at, float seconds) {
        input::fingerDown(0, onScreen(at));
        game.wait(seconds);
    }
    void lift() {
        game.wait(0.1f);
        input::fingerUp(0);
        game.wait(0.2f);
    }

    bool followTap(Ref<TappingHand> hand) {
        if (!watch(&hand->object(), 0.6f)) return true;
        Vec2 at = hand->position();
        bool isLong = hand->isHolding();
        note((isLong ? "hold " : "tap ") + spot(at));
        press(at, isLong ? 2 : 0.1f);
        lift();
        return true;
    }
    bool followWay(Ref<SlidingHand> hand) {
        if (!watch(&hand->object(), std::min(1.f, hand->animationDelay + hand->animationTime))) return true;
        Ref<Object> thing = hand->thing, goal = hand->goal;
        if (!thing) return true;
        Vec2 from = pointedAt(*thing), end = hand->endPlace;
        if (auto twin = isTouched(thing, from) ? nullptr : twinInView(*thing)) from = pointedAt(*twin);
        note("carry " + thing->path() + " to " +
             (goal == thing ? "above"
              : goal        ? goal->path()
                            : "?") +
             " at " + spot(end) + " from " + spot(from) + (isTouched(thing, from) ? "" : ", where it is not touched"));
        press(from, 0.1f);
        for (int i = 1; i <= 72 && isOpen(scene); i++) {
            if (goal && goal != thing && goal->isActive()) end = pointedAt(*goal);
            input::fingerMoved(0, onScreen(mix(from, end, static_cast<float>(i) / 72)));
            game.wait(1 / 60.f);
        }
        lift();
        return true;
    }
    /// Any other hand: a whole way, from where it begins anew.
    bool followMovement(Ref<Sprite> hand) {
        std::vector<Vec2> way;
        bool hasBegun = false;
        for (int frames = 0; frames < 16 * 60; frames++) {
            if (hasFinished()) return true;
            if (!isSeen(hand)) break;
            if (way.size() > 10 && distance(way.back(), hand->position()) > 0.3f) {
                if (std::exchange(hasBegun, true)) break;
                way.clear();
            }
            if (!hasBegun && way.size() > 6 * 60) break;  // it only taps
            way.push_back(hand->position());
            game.wait(1 / 60.f);
        }
        if (way.size() < 20 || hasFinished()) return true;
        Vec2 first = way.front(), last = way.back();
        float reach = 0;
        for (Vec2 at : way) reach = std::max(reach, distance(first, at));
        if (reach < 1) {
            note("tap at " + spot(last));
            press(last, 0.1f);
        } else {
            note("draw from " + spot(first) + " to " + spot(last));
            press(first, 0.1f);
            for (Vec2 at : way) {
                if (!isOpen(scene)) break;
                input::fingerMoved(0, onScreen(at));
                game.wait(1 / 60.f);
            }
        }
        lift();
        return true;
    }

    Play& game;
    std::string scene;
};
