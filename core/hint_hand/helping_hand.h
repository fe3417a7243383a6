#pragma once
#include <functional>

#include "core/hint_hand/sliding_hand.h"

/// Shows the child what comes next: soon when something new begins, after five seconds of standstill, and soon again after a mere
/// tap where a thing is to be carried. Copy `core/hint_hand/help` into the scene and say in `next` what the game waits for; a
/// `MiniGameManager` says it in `nextMove`. The hands lie in front of panels, and point from above at what lies low. Tests can
/// play by it, too, and those of `core/game_frame` do so in every scene.
class HelpingHand : public Component {
public:
    COMPONENT(HelpingHand, Component, patience, way, tap)
    /// A thing and where it belongs. Without a goal it is tapped or held.
    struct Move {
        Ref<Object> thing, goal;
        bool operator==(const Move&) const = default;
    };
    std::function<Move()> next;  ///< no thing, as long as the game plays by itself
    float patience = 5;          ///< seconds
    Ref<SlidingHand> way;
    Ref<Object> tap;  ///< can be missing where nothing is tapped

    /// The next hint comes in a moment, as for something that the child has not done yet.
    void hurry();
    /// The next hint comes when the child has stood still for a while.
    void takeTime() { cause = standstill; }
    /// For `next`, of things that come and go: the same one as long as it is among them. Between two of them is a moment without
    /// any, in which the hand waits on.
    Ref<Object> keepTo(const std::vector<Ref<Object>>& things);
    /// For `next`, of things that are equally good: the first one that no list has scrolled away.
    template <class Things>
    static Ref<Object> firstInView(const Things& things) {
        for (auto& one : things)
            if (Ref<Object> thing(one); isInView(*thing)) return thing;
        return {};
    }
    /// Another page has opened over it and takes its touches: no hand points there.
    static bool isBehindPage(const Object& thing);
    bool isShown() const { return way->object().isShown() || (tap && tap->isShown()); }
    void showMove(const Move& move);
    void hideHands();

    void frame() override;

private:
    static bool isInView(const Object& thing);
    /// What the child has scrolled away comes back into its window. Says whether it is on its way.
    static bool comesIntoView(const Ref<Object>& thing);
    Move awaited;
    Ref<Object> kept;
    Ref<Object> tapped;  ///< the hand that taps goes along with it
    float waited = 0;
    enum { standstill, news, trial } cause = news;  ///< of the next hint; a trial is a mere tap on what is to be carried
    bool isBroughtByFinger = false;                 ///< news that came below one, and is still new when it lifts
    bool hasPointed = false;                        ///< what is shown is its own hint, not one that the game has begun
};
