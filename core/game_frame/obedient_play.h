#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/hands_play.h"
#include "core/hint_hand/sliding_hand.h"
#include "engine/interface/tappable.h"
#include "engine/sprite.h"

/// Does what the hand shows, no more and no less: taps where it taps, holds as long as it holds, and drags from where it begins
/// to where it ends. While there is no hand it waits.
class ObedientChild {
public:
    ObedientChild(Play& game, const std::string& scene) : ObedientChild(ChildsHands(game), scene) {}
    ObedientChild(ChildsHands hands, const std::string& scene) : hands(std::move(hands)), scene(scene) {}

    bool hasFinished() const { return !isOpen(scene); }
    void wait(float seconds) { hands.wait(seconds); }

    /// Looks at the hand until it is understood, and does the same. False if there was none.
    bool follow();
    std::string done;  ///< what it did last
    int inVain = 0;    ///< how often it has done the same again

private:
    static bool isSeen(const Ref<Sprite>& hand);
    static Ref<Sprite> shownHand();
    /// As a `TapInvitation` does.
    static bool pointsFromBeside(const SlidingHand& hand);

    bool watch(const Ref<Object>& hand, float seconds);
    static std::string spot(Vec2 at);
    static bool isTouched(const Ref<Object>& thing, Vec2 at);
    /// Where the hand has brought a thing of its own, a child takes one that looks the same.
    static Ref<Object> twinInView(const Object& thing);
    void note(const std::string& what);
    bool followTap(Ref<TappingHand> hand);
    bool followWay(Ref<SlidingHand> hand);
    /// Any other hand: a whole way, from where it begins anew.
    bool followMovement(Ref<Sprite> hand);

    ChildsHands hands;
    std::string scene;
};
