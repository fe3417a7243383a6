#pragma once
#include <functional>

#include "core/hint_hand/helping_hand.h"
#include "core/hint_hand/standstill.h"
#include "core/motion/track.h"

/// A thing that the child steers: it goes where the finger is, and catches whatever it comes to. Others follow in its track.
/// `co_await steered->catchAll(stars, caught)` ends when nothing is left. A child that only looks on sees it find them by itself.
class Steered : public Component {
public:
    COMPONENT(Steered, Component, speed, reach, patience, leap, apart, low, high, inRow, looksLeft, turnsAbout)
    float speed = 9;                   ///< at most, in a second
    Vec2 reach{1.8f, 1.8f};            ///< so near is near enough
    float patience = 2.5f;             ///< seconds until it goes by itself
    float leap = 0;                    ///< as high as it hops on its way
    float apart = 3;                   ///< how far behind each other the followers are
    Vec2 low{2.5f, 2}, high{2.5f, 3};  ///< it stays so far from the left and lower, and from the right and upper edge
    bool inRow = false;                ///< the followers stay on its left, also on the way back, and catch things, too
    bool looksLeft = false;            ///< as it was drawn
    bool turnsAbout = false;           ///< towards where it goes
    std::vector<Ref<Object>> followers;

    Routine catchAll(std::vector<Ref<Object>> things, std::function<void(Ref<Object>)> caught);
    /// Nothing is to be caught any more, for whoever ends the routine early.
    void stop();
    const std::vector<Ref<Object>>& left() const { return waiting; }
    /// For the helping hand: from itself to the nearest that is left.
    HelpingHand::Move nextMove() const;
    void frame() override;

private:
    Ref<Object> nearest() const;
    void go(Vec2 to, float fastest);
    void lead();
    bool reaches(const Object& thing) const;
    std::vector<Ref<Object>> waiting;
    std::function<void(Ref<Object>)> onCaught;
    Track track;
    Standstill standstill;
    Vec2 place, goal;  ///< without its hops
    bool isSteering = false;
};
