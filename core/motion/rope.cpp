#include "core/motion/rope.h"

#include <numbers>

#include "engine/game.h"

namespace {

/// Back to a place by itself, with a few swings that die away.
void settle(Vec2& place, Vec2& speed, Vec2 to, float stiffness) {
    constexpr float calming = 0.92f;
    speed = (speed + (to - place) * (stiffness * frameSeconds())) * calming;
    place += speed * frameSeconds();
}

Vec2 atMost(Vec2 way, float length) { return way.length() > length ? way.direction() * length : way; }

}  // namespace

Vec2 Rope::rest() const {
    float phase = time / period * 2 * std::numbers::pi_v<float>;
    return top()->localPosition() + turned({0, -length}, (swing + pushed) * std::sin(phase));
}

void Rope::swingOn(float push) {
    constexpr float half = std::numbers::pi_v<float>;
    pulled = nullptr;
    float angle = (hook()->localPosition() - top()->localPosition()).angle() + 90;
    float widest = std::max({std::abs(push), std::abs(angle), swing, 0.01f});
    float phase = std::asin(std::clamp(angle / widest, -1.f, 1.f));
    time = (push < 0 ? half - phase : phase) / (2 * half) * period;
    pushed = widest - swing;
    away = hook()->localPosition() - rest();
    speed = {};
}

void Rope::enabled() {
    if (time == 0) time = randomFloat(0, period);  // several ropes do not swing in step
    lastTop = top()->position();
    away = speed = belly = bellySpeed = {};
    if (!isShot && !pulled) hook()->setLocalPosition(rest());
    lastMiddle = (top()->localPosition() + hook()->localPosition()) / 2;
}

void Rope::frame() {
    if (frameSeconds() == 0) return;
    Vec2 topNow = top()->position(), left = object().world().inverse().direction(topNow - std::exchange(lastTop, topNow));
    if (isShot) return;
    time += frameSeconds();
    constexpr float lost = 0.32f;  // of a push, in each second
    pushed *= 1 - lost * frameSeconds();
    if (pulled) {
        Vec2 place = object().world().inverse()(pulled->position()), from = top()->localPosition();
        hook()->setLocalPosition(reach > 0 ? from + atMost(place - from, reach) : place);
        away = hook()->localPosition() - rest();
        speed = {};
        return;
    }
    constexpr float stiffness = 70, slack = 0.8f;
    constexpr float put = 1;                // further than anything moves in a frame: it was put elsewhere
    if (left.length() < put) away -= left;  // the hook is heavy and comes after
    settle(away, speed, {}, stiffness);
    away.y = std::min(away.y, slack);
    hook()->setLocalPosition(rest() + away);
}

void Rope::lateFrame() { bend(); }

void Rope::bend() {
    constexpr int pieces = 10;
    constexpr float stiffness = 110;
    Vec2 from = top()->localPosition(), to = hook()->localPosition(), middle = (from + to) / 2;
    float now = distance(from, to), slack = std::max(0.f, length - now);
    Vec2 sag{0, -std::min(slack, std::sqrt(slack * (length + now)) / 2)};
    if (frameSeconds() > 0) {
        if (!isShot) belly -= middle - lastMiddle;
        settle(belly, bellySpeed, sag, stiffness);
        // What is pulled tight cannot bend.
        belly = atMost(belly, std::max(-sag.y * 1.3f, now > length ? 0 : now * 0.08f));
    }
    lastMiddle = middle;
    Vec2 control = middle + belly * 2;
    line->points.resize(pieces + 1);
    for (int i = 0; i <= pieces; i++) {
        float share = static_cast<float>(i) / pieces;
        line->points[i] = mix(mix(from, control, share), mix(control, to, share), share);
    }
    if (willTurnHook) hook()->setLocalTurn((to - control).angle() + 90);
}

Tween Rope::shootTo(Vec2 place, float seconds) {
    flight.stop();
    isShot = true;
    return flight = move(hook(), place, seconds).ease(Ease::linear);
}

Tween Rope::comeBack(float seconds) {
    flight.stop();
    isShot = true;
    Vec2 from = hook()->localPosition();
    flight = number(0, 1, seconds, [this, from](float share) {
        hook()->setLocalPosition(mix(from, rest(), share));
        if (share < 1) return;
        isShot = false;
        away = speed = {};
    });
    return flight.ease(Ease::linear);
}
