/*
 * Turns a finger's stroke into a road and sends the car along it. Press, drag and lift share one
 * path: pressed() starts it, growTo() extends it until a cow or the garage stops it, and
 * released() starts a routine that rolls it up or drives it. While that routine runs, isBusy keeps
 * new strokes out. The course spreads itself to the width of the screen, and its stars tell the
 * game when the car touches them.
 */
#include "games/colouring/car_colouring/drive.h"

#include "core/helpers/small_hands.h"
#include "core/scene_components/in_between.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/line_drawing.h"
#include "engine/touch.h"
#include "engine/while.h"
#include "games/colouring/car_colouring/car_colouring.h"

namespace car_colouring {

namespace {

constexpr float pace = 0.15f;  ///< of car and road, in each frame

CarColouringGame& game() { return *CarColouringGame::instance; }

template <class T>
Ref<T> firstAt(Vec2 place) {
    for (auto& one : collidersAt(place))
        if (auto found = one->get<T>()) return found;
    return nullptr;
}

/// Takes so much off its beginning.
void shorten(std::vector<Vec2>& path, float by) {
    size_t gone = 0;
    // The last point always stays. With points at x = 0, 0.1 and 0.5 and 0.15 to take, the first
    // piece uses up 0.1, and the remaining 0.05 moves the second point an eighth of the way, to x
    // = 0.15.
    while (gone + 1 < path.size()) {
        float piece = distance(path[gone], path[gone + 1]);
        if (piece > by) {
            path[gone] = mix(path[gone], path[gone + 1], by / piece);
            break;
        }
        by -= piece;
        gone++;
    }
    path.erase(path.begin(), path.begin() + static_cast<long>(gone));
}

}  // namespace

void Cow::wake() {
    play(AudioClip("moo"));
    playInBetween(*this, get<Animator>(), "scared");
}

void CarColouringStar::started() { scaleTo(this, object().localScale() * 0.75f, 0.8f).loops(0, Loop::backAndForth); }

void CarColouringStar::contactBegan(Collider& other) {
    if (!other.get<DrawnRoad>()) return;
    game().starCaught(position());
    hide();
}

void Course::fillView() {
    constexpr float tablet = 13.33f, widest = 1.5f, share = 0.6f;
    // Changes are relative to the last width, so calling it again on the same screen alters
    // nothing. A view 16 wide gives 1.2: x = 5 becomes 6, but sizes grow only to 1.12.
    float now = std::clamp(mainCamera()->view().size().x / tablet, 1.f, widest), before = std::exchange(width, now);
    auto spread = [&](Object& one) { one.setLocalPosition({one.localPosition().x * now / before, one.localPosition().y}); };
    for (Object* one : object().children()) {
        spread(*one);
        one->setLocalScale(one->localScale() * (mix(1.f, now, share) / mix(1.f, before, share)));
    }
    way->setLocalScale(1);
    for (Object* one : way->children()) spread(*one);
}

// ---- The road

void DrawnRoad::pressed() {
    if (isBusy) return;
    game().hideWay();
    path = {position()};
    isCutShort = leadsHome = false;
    play(game().drawingSound, {.loops = true});
}

void DrawnRoad::dragged() {
    constexpr float least = 0.25f;
    Vec2 finger = touchingFinger().position();
    // The path is also empty if standStill() has taken the road away under a finger that is still
    // down; its further moves then draw nothing.
    if (isBusy || path.empty() || leadsHome || distance(finger, path.back()) <= least) return;
    // Behind a cow the road has stopped, but a finger that goes on to the garage is understood.
    if (isCutShort)
        leadsHome = bool(firstAt<CarGarage>(finger));
    else
        growTo(finger);
    showLine();
}

void DrawnRoad::growTo(Vec2 finger) {
    alongWay(path.back(), finger, [this](Vec2 place) {
        // The cow is looked for before the point is added, so the road stops short of her. The
        // garage is looked for afterwards, so the last point lies in it.
        if (auto cow = firstAt<Cow>(place)) {
            cow->wake();
            isCutShort = true;
            return false;
        }
        path.push_back(place);
        leadsHome = bool(firstAt<CarGarage>(place));
        return !leadsHome;
    });
}

void DrawnRoad::released() {
    if (isBusy || path.empty()) return;
    hush(game().drawingSound);
    run(leadsHome ? driveHome() : rollUp());
}

void DrawnRoad::showLine() const {
    for (auto& line : game().line->allBelow<LineDrawing>()) line->points = path;
}

void DrawnRoad::standStill() {
    // The routines stop first, or they would go on moving the car. Its size may be left halfway
    // into the garage; the callers set or animate it anew.
    stopRoutines();
    motion::stopAll(this);
    get<Car>()->setDriving(false);
    hush(game().drawingSound);
    hush(game().erasingSound);
    endRoad();
}

void DrawnRoad::endRoad() {
    path.clear();
    showLine();
    object().setTurn(0);
    object().setFlip(0, 0);
}

/// It rolls up like a tape measure.
Routine DrawnRoad::rollUp() {
    While rolling(isBusy);
    play(game().erasingSound, {.loops = true});
    while (path.size() > 1) {
        // shorten() takes from the front, so the path is turned round to lose its far end, then
        // back to begin at the car again.
        std::ranges::reverse(path);
        shorten(path, pace);
        std::ranges::reverse(path);
        showLine();
        co_await nextFrame();
    }
    hush(game().erasingSound);
    endRoad();
    rolling.end();
    game().showWay(3);
}

/// Along its road, which ends behind it, and into the garage. From a road that a cow has cut short it hops there.
Routine DrawnRoad::driveHome() {
    constexpr size_t ahead = 5;
    auto car = get<Car>();
    While driving(isBusy);
    car->setDriving(true);
    while (path.size() > 1) {
        shorten(path, pace);
        turnTowards(path[std::min(ahead, path.size() - 1)] - path[0]);
        setPosition(path[0]);
        showLine();
        co_await nextFrame();
    }
    endRoad();
    Vec2 gate = game().course->garage->position();
    if (isCutShort) co_await jump(this, gate, 1.6f, 1, 0.6f);
    scaleTo(this, object().localScale() * 0.55f, 0.3f);
    co_await move(this, gate, 0.3f);
    car->setDriving(false);
    driving.end();
    game().arriveHome();
}

/// It climbs and rolls down, and never drives on its roof.
void DrawnRoad::turnTowards(Vec2 way) {
    constexpr float steepest = 40, degrees = 57.29578f;
    if (way.length() < pace) return;
    // On a nearly upright piece the car keeps the side it faces, so it does not flip to and fro.
    if (std::abs(way.x) > pace) object().setFlip(0, way.x < 0 ? 180 : 0);
    bool isBack = object().flip().y != 0;
    // For a way of (-1, 1) the car faces left and 45 degrees are cut to 40. The turn aims at -40
    // and goes a fifth of the rest in a frame: from 0 to -8 first.
    float slope = std::clamp(std::atan2(way.y, std::abs(way.x)) * degrees, -steepest, steepest);
    object().setTurn(mix(object().localTurn(), isBack ? -slope : slope, 0.2f));
}

}  // namespace car_colouring
