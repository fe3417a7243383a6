/*
 * Turns fingers on the open nail into dabs on its surface, in the manner of the tool taken up.
 * Each frame passes fingers on the nail to `follow`, which moves the tool, and then to `paint`,
 * which dabs or hands over to pouring, spraying or throwing. The brush only follows here and
 * leaves no dabs. Pouring and throwing finish in later callbacks, which keep their own reference
 * to the nail because the tool may be put down meanwhile.
 */
#include "games/dressup/nail_salon/paint_tool.h"

#include <cmath>

#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/collider.h"
#include "engine/motion.h"
#include "engine/touch.h"

namespace nail_salon {

namespace {
constexpr float halfWidth = 1.5f, halfHeight = 2.75f;  // of an open nail, in the world

bool takesPaint(const NailSurface& nail) { return nail.takesPaintFreely() && nail.get<Collider>()->isWorking(); }

}  // namespace

// Numbers beyond the last look start over: with five looks, 7 gives 2, the sponge. `looks` must
// not be empty and must be in the order of `Way`.
void PaintTool::takeUp(const Ref<Nail>& which, int number) {
    nail = which;
    current = static_cast<Way>(number % static_cast<int>(looks.size()));
    nail->surface->hasTool = current != brush;
    for (size_t i = 0; i < looks.size(); i++) looks[i]->setShown(i == static_cast<size_t>(current));
    setPosition(home);
}

void PaintTool::putDown() {
    nail = nullptr;
    for (auto& one : looks) one->hide();
}

void PaintTool::frame() {
    constexpr float patience = 0.7f;
    if (!nail) return;
    auto& surface = *nail->surface;
    bool isUsed = takesPaint(surface);
    looks[current]->setShown(isUsed);
    if (!isUsed) return;
    idle += frameSeconds();
    for (auto& finger : playingFingers()) {
        Vec2 place = finger.position();
        bool isOverInterface = !collidersAt(place, {.group = "UI"}).empty();
        auto& stroke = strokes[finger.id];
        // A finger that came down on the interface stays ignored until it comes down anew, even if
        // it slides onto the nail.
        if (finger.isNew) stroke = {.isOurs = !isOverInterface};
        if (!stroke.isOurs || isOverInterface || !surface.get<Collider>()->holds(place)) continue;
        idle = 0;
        follow(place);
        if (current == brush) continue;
        finger.isGone ? surface.onStrokeEnd() : paint(place, stroke.last);
        if (!nail) return;  // that was the last stroke
    }
    if (idle > patience) rest();
}

void PaintTool::rest() {
    constexpr float pace = 0.15f;
    setPosition(mix(position(), home, pace));
}

/// So that the child sees what it does.
void PaintTool::follow(Vec2 finger) {
    // By `Way`; the entries for pot and splat are never read.
    constexpr Vec2 besideFinger[] = {{1.1f, 1.1f}, {0, 0}, {0, 0.3f}, {-1.5f, -1.1f}, {0, 0}};
    if (current == pot) return setPosition({finger.x - 0.5f, nail->position().y + halfHeight - 0.9f});
    if (current != splat) setPosition(finger + besideFinger[current]);
}

// `last` lives in the finger's stroke, so spacing holds across frames: a pot dragged 0.4 pours
// nothing more, at 0.5 it pours again.
void PaintTool::paint(Vec2 finger, std::optional<Vec2>& last) {
    constexpr float paces[] = {0, 0.5f, 0.75f, 0, 1.1f};
    if (current == can) return spray(finger);
    if (last && distance(finger, *last) < paces[current]) return;
    last = finger;
    nail->surface->onMove(finger);
    if (current == pot) return pour(finger);
    if (current == splat) return throwAt(finger);
    constexpr float size = 66;
    nail->surface->dab(finger, size);
    punchScale(looks[current], {0.25f, -0.3f}, 0.3f);
    playApart("squeak", 0.1f);
}

/// From the tip down, wherever it was touched.
void PaintTool::pour(Vec2 finger) {
    constexpr float seconds = 0.6f;
    constexpr float size = 33;
    float x = std::clamp(finger.x, nail->position().x - halfWidth, nail->position().x + halfWidth);
    playApart("paint-splat", 0.1f);
    // A share of 0 is the tip, 0.5 the middle, 1 the lower end; the sine makes the trail sway.
    auto run = [nail = nail, x](float share) {
        if (!takesPaint(*nail->surface)) return;
        float y = nail->position().y + halfHeight * (1 - 2 * share);
        nail->surface->dab({x + 0.06f * std::sin(share * 14), y}, size);
    };
    number(0, 1, seconds, run).ease(Ease::quadIn).then([nail = nail] { nail->surface->onStrokeEnd(); });
}

void PaintTool::spray(Vec2 finger) {
    constexpr int drops = 16;
    constexpr float reach = 1.05f, untilLook = 0.5f;
    for (int i = 0; i < drops; i++) {
        // The root spreads drops evenly over the disc; without it they would crowd in the middle.
        // A random 0.25 lands at half the reach.
        Vec2 place = finger + turned({reach * std::sqrt(randomFloat(0, 1)), 0}, randomFloat(0, 360)) - nail->position();
        place = {std::clamp(place.x, -halfWidth, halfWidth), std::clamp(place.y, -halfHeight, halfHeight)};
        nail->surface->dab(nail->position() + place, randomFloat(5, 12));
    }
    playApart("spray-hiss", 0.25f);
    nail->surface->onMove(finger);
    // A finger may stay down for long, so the stroke end is reported after each half second of
    // spraying; shorter bursts add up.
    sprayed += frameSeconds();
    if (sprayed < untilLook) return;
    sprayed = 0;
    nail->surface->onStrokeEnd();
}

void PaintTool::throwAt(Vec2 finger) {
    constexpr float seconds = 0.28f, reach = 1.25f;
    auto ball = copyAt(thrown, home);
    turnBy(ball, 360, seconds);
    jump(ball, finger, 1.2f, 1, seconds).then([nail = nail, ball, finger] {
        ball->destroy();
        if (!takesPaint(*nail->surface)) return;
        nail->surface->dab(finger, 78);
        // A ring of seven drops, or eight if the first angle is below 3.
        for (float angle = randomFloat(0, 50); angle < 360; angle += 51)
            nail->surface->dab(finger + turned({reach, 0}, angle), randomFloat(10, 22));
        copyAt(objectTemplate("core/effects/pop"), finger);
        playApart("paint-splat", 0.05f);
        nail->surface->onStrokeEnd();
    });
}

}  // namespace nail_salon
