#include "games/mazes/drawing_hand.h"

#include "engine/animator.h"

namespace {

constexpr Vec2 beside{0.5f, -0.5f};  ///< from what is touched to the hand's place

/// So much of a way that the rest is left to find; all of it where little is left. A very short one goes on past its end, or the
/// hand would only seem to tap.
std::vector<Vec2> firstStep(const std::vector<Vec2>& way) {
    constexpr float usual = 2, least = 1.2f;
    float left = 0;
    for (size_t i = 1; i < way.size(); i++) left += distance(way[i - 1], way[i]);
    if (left < least) return {way.front(), way.front() + (way.back() - way.front()).direction() * least};
    if (left > 2 * usual) left = usual;
    std::vector<Vec2> step{way.front()};
    for (size_t i = 1; i < way.size() && left > 0; i++) {
        step.push_back(towards(way[i - 1], way[i], left));
        left -= distance(way[i - 1], way[i]);
    }
    return step;
}

}  // namespace

void DrawingHand::waitAt(Ref<Object> thing) {
    constexpr float patience = 5;
    coming.stop();
    coming = after(patience, [this, thing] { showAt(thing); });
}

void DrawingHand::showAt(Ref<Object> thing) {
    if (!thing) return;
    setPosition(thing->position() + beside);
    show();
}

void DrawingHand::leave() {
    coming.stop();
    hide();
}

void DrawingHand::enabled() {
    motion::stopAll(this);
    if (auto places = way ? way() : std::vector<Vec2>(); places.size() > 1) run(draw(firstStep(places)));
}

Routine DrawingHand::draw(std::vector<Vec2> places) {
    constexpr float untilPressed = 0.45f, drawing = 0.9f;
    auto animator = get<Animator>();
    for (Vec2& place : places) place += beside;
    for (;;) {
        setPosition(places.front());
        animator->play("leading");
        co_await seconds(untilPressed);
        co_await follow(this, places, drawing, false).ease(Ease::linear);
        co_await until([animator] { return animator->progress() >= 1; });
    }
}
