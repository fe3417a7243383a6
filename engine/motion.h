#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/geometry.h"
#include "engine/ref.h"

class Object;
class Component;
class Visual;

/// A delayed call.
class Call {
public:
    struct State;
    Call() = default;
    explicit Call(std::weak_ptr<State> state) : state(std::move(state)) {}
    void stop();
    bool isWaiting() const;

private:
    std::weak_ptr<State> state;
};

enum class Ease {
    linear,
    sineIn,
    sineOut,
    sineInOut,
    quadIn,
    quadOut,
    quadInOut,
    cubicIn,
    cubicOut,
    cubicInOut,
    backIn,
    backOut,
    backInOut,
    bounceIn,
    bounceOut,
    bounceInOut,
};
/// For every tween that names none.
constexpr Ease defaultEase = Ease::quadOut;
float eased(Ease ease, float share);

enum class Loop { again, backAndForth, adding };

/// Something that changes evenly over time. Its settings are given in the frame in which it is made:
/// `move(fish, boat, 0.5f).after(0.2f).ease(Ease::backOut).then([this] { splash(); });`
class Tween {
public:
    struct State;
    Tween() = default;
    explicit Tween(std::shared_ptr<State> state) : state(std::move(state)) {}

    Tween& after(float delay);
    Tween& ease(Ease ease);
    /// So many times; 0 for ever.
    Tween& loops(int count, Loop kind = Loop::again);
    Tween& onStart(std::function<void()> call);  ///< when the delay is over
    Tween& then(std::function<void()> call);     ///< when it has reached its end
    Tween& inRealTime();                         ///< goes on while game time is stopped
    /// Its calls end with this component.
    Tween& ownedBy(Component* owner);

    void stop();    ///< leaves things as they are and calls nothing; only a shake or a punch takes back what it has added
    void finish();  ///< sets the end and calls back
    void pause();
    void goOn();
    bool isRunning() const;

private:
    std::shared_ptr<State> state;
};

/// Motions of anything. Components have the same names as members, whose calls end with the component: use those there.
namespace motion {
Tween move(Ref<Object> what, Vec2 to, float seconds);
Tween moveLocal(Ref<Object> what, Vec2 to, float seconds);
Tween moveBy(Ref<Object> what, Vec2 by, float seconds);
/// The short way round; `turnBy` turns as often as asked.
Tween turnTo(Ref<Object> what, float degrees, float seconds);
Tween turnBy(Ref<Object> what, float degrees, float seconds);
Tween scaleTo(Ref<Object> what, Vec2 scale, float seconds);
Tween scaleTo(Ref<Object> what, float scale, float seconds);
/// The straight way, with an arc of that height for each hop.
Tween jump(Ref<Object> what, Vec2 to, float height, int hops, float seconds);
/// Through all places at even speed, straight or in soft curves; reports each one it reaches, once and in order.
Tween follow(Ref<Object> what, std::vector<Vec2> places, float seconds, bool isSmooth = true,
             std::function<void(int)> reached = {});
Tween fade(Ref<Visual> what, float alpha, float seconds);
Tween tint(Ref<Visual> what, Colour to, float seconds);
/// Any number; ends with `what`.
Tween number(Ref<Object> what, float from, float to, float seconds, std::function<void(float)> set);
/// Swings about its place, its scale or its turn and dies away; nothing else is disturbed.
Tween shake(Ref<Object> what, Vec2 strength, float seconds);
Tween shakeTurn(Ref<Object> what, float degrees, float seconds);
Tween punch(Ref<Object> what, Vec2 by, float seconds);
Tween punchScale(Ref<Object> what, Vec2 by, float seconds);
Tween punchTurn(Ref<Object> what, float degrees, float seconds);

void stopAll(Ref<Object> what);    ///< as `Tween::stop`
void finishAll(Ref<Object> what);  ///< sets the ends and calls back
void stopEverything();             ///< all tweens of the open scenes
bool isAnyRunning(Ref<Object> what);
}  // namespace motion
