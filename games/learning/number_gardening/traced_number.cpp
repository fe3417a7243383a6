#include "games/learning/number_gardening/traced_number.h"

#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/palette.h"
#include "engine/touch.h"

namespace number_gardening {

namespace {

constexpr float betweenPlaces = 0.5f;

/// A soft way through all points.
std::vector<Vec2> bent(const std::vector<Vec2>& points) {
    constexpr int steps = 8;
    std::vector<Vec2> way;
    auto at = [&](int i) { return points[std::clamp(i, 0, static_cast<int>(points.size()) - 1)]; };
    for (int i = 0; i + 1 < static_cast<int>(points.size()); i++)
        for (int step = 0; step < steps; step++) {
            float t = static_cast<float>(step) / steps;
            Vec2 a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
            way.push_back((b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) /
                          2);
        }
    way.push_back(points.back());
    return way;
}

/// Places along a way, all equally far from each other; the first and the last point are among them.
std::vector<Vec2> spaced(const std::vector<Vec2>& way) {
    float length = 0;
    for (size_t i = 1; i < way.size(); i++) length += distance(way[i - 1], way[i]);
    int count = std::max(1, static_cast<int>(std::lround(length / betweenPlaces)));
    std::vector<Vec2> places{way[0]};
    float walked = 0;
    for (size_t i = 1; i < way.size(); i++) {
        float part = distance(way[i - 1], way[i]);
        while (static_cast<int>(places.size()) < count) {
            float due = length * static_cast<float>(places.size()) / static_cast<float>(count) - walked;
            if (due > part) break;
            places.push_back(mix(way[i - 1], way[i], due / part));
        }
        walked += part;
    }
    places.push_back(way.back());
    return places;
}

}  // namespace

// ---- A stroke

void Stroke::created() {
    LineDrawing::created();
    if (isRound) points = bent(points);
    places = spaced(points);
    auto rim = createObject("Rim", this)->add<LineDrawing>();
    rim->points = points;
    rim->width = width + 0.3f;
    rim->colour = ::colour("sand-mid");
    rim->order = order - 1;
    rim->layer = layer;
}

std::vector<Vec2> Stroke::inWorld() const {
    std::vector<Vec2> all;
    for (Vec2 place : places) all.push_back(object().world()(place));
    return all;
}

// ---- An instrument

void Instrument::getReady(Vec2 place) {
    object().setLocalScale(1);
    setPosition(place);
    get<Group>()->colour.a = 0;
}

void Instrument::appear(bool byFinger) {
    isHeld = byFinger;
    show();
    fade(get<Group>(), isHeld, 0.5f);
}

void Instrument::goTo(Vec2 place) {
    way.push_back(place);
    startWork();
}

void Instrument::frame() {
    if (way.empty()) {
        if (!isHeld) stopWork();
        return;
    }
    float left = distance(position(), way.front()) + betweenPlaces * static_cast<float>(way.size() - 1);
    float step = std::max(3.f, left * 7) * frameSeconds();
    while (!way.empty() && step > 0) {
        float part = distance(position(), way.front());
        setPosition(towards(position(), way.front(), step));
        step -= part;
        if (step < 0) break;
        way.pop_front();
    }
}

void Instrument::startWork() {
    if (std::exchange(isAtWork, true)) return;
    instrument->play(works);
    play(audio, {.loops = true});
    effect->play();
}

void Instrument::stopWork() {
    if (!std::exchange(isAtWork, false)) return;
    instrument->play(rests);
    hush(audio);
    effect->stop();
}

Routine Instrument::leave(Vec2 to) {
    isHeld = false;
    while (!way.empty()) co_await nextFrame();
    co_await move(this, to, 1).ease(Ease::sineIn);
    co_await scaleTo(this, 0, 0.3f);
    hide();
}

// ---- The number

/// The grass grows when the strokes are there.
void TracedNumber::enabled() {
    if (!highGrass.empty()) return;
    for (auto& stroke : strokes()) {
        auto& row = highGrass.emplace_back();
        seeds.emplace_back();
        for (Vec2 place : stroke->places) {
            auto tuft = copy(grass.at(row.size() % 3 == 1 ? 1 : 0), this);
            tuft->setLocalPosition(place - Vec2{0, 0.42f});
            shiftOrder(tuft, -static_cast<int>(place.y * 10));  // those in front hide those behind
            tuft->show();
            row.push_back(tuft);
        }
    }
}

void TracedNumber::begin(Pass to, Ref<Instrument> with) {
    pass = to;
    instrument = with;
    count = index = 0;
    isEarly = true;
    instrument->getReady(from->position());
    waitAtNext();
}

std::vector<Vec2> TracedNumber::wayAhead() const {
    constexpr int least = 4;  // along less the hand would hardly move, as if it asked for a tap
    auto places = strokes().at(count)->inWorld();
    return {places.begin() + std::clamp(static_cast<int>(places.size()) - least, 0, index), places.end()};
}

void TracedNumber::waitAtNext() {
    next->setShown(pass != none);
    if (pass == none) return;
    next->setPosition(strokes().at(count)->inWorld().at(index));
    if (pass == mud) thingAt(highGrass)->get<Animator>()->play("waving");
}

void TracedNumber::pressed() {
    isEarly = hasEndedPass = false;
    onStart();
    if (pass != none) instrument->appear(true);
    finger = touchingFinger().position();
    follow(finger, finger);
    if (pass == none)
        say();
    else if (instrument->isWaiting())
        callFromNext();
}

void TracedNumber::say() { play(AudioClip("words/" + std::to_string(value))); }

/// To a finger that came down elsewhere.
void TracedNumber::callFromNext() {
    play(AudioClip("boing-small"));
    auto ring = next->child(0);
    scaleTo(ring, 1.8f, 0.2f).then([this, ring] { scaleTo(ring, 1, 0.3f); });
}

/// A finger that waits there gets the instrument when that comes.
void TracedNumber::dragged() {
    if (isEarly && !hasEndedPass) return pressed();
    Vec2 now = touchingFinger().position();
    follow(finger, now);
    finger = now;
}

/// A stroke that lacks only its last place is done.
void TracedNumber::released() {
    if (pass == none || isEarly) return;
    if (index + 1 == static_cast<int>(strokes().at(count)->places.size())) reach();
    if (pass == none) return;  // all see the instrument leave
    instrument->appear(false);
    onPause();
}

/// Marks each place that the finger has passed, in their order and however fast it was.
void TracedNumber::follow(Vec2 from, Vec2 to) {
    while (pass != none && !isEarly) {
        Vec2 place = strokes().at(count)->inWorld().at(index), way = to - from;
        float length = way.squaredLength();
        float share = length > 0 ? std::clamp(dot(place - from, way) / length, 0.f, 1.f) : 0;
        Vec2 nearest = from + way * share;
        if (distance(nearest, place) > reachable) return;
        from = nearest;
        reach();
    }
}

void TracedNumber::reach() {
    Vec2 place = strokes().at(count)->inWorld().at(index);
    instrument->goTo(place);
    if (pass == mud) {
        auto tuft = thingAt(highGrass);
        tuft->get<Animator>()->play("falls");
        playApart("grass-falls", 0.2f);
    } else if (pass == seed) {
        auto sown = copyAt(seedTemplate, place, this);
        sown->show();
        seeds.at(count).push_back(sown);
        playApart("seed-drops", 0.2f);
    } else {
        auto sown = thingAt(seeds);
        scaleTo(sown, 1.3f, 0.5f).ease(Ease::backOut);  // it has drunk
        copyAt(objectTemplate("core/effects/splash"), place)->setLocalScale(0.35f);
    }
    auto all = strokes();
    if (++index == static_cast<int>(all.at(count)->places.size())) {
        index = 0;
        if (++count == static_cast<int>(all.size())) run(passDone());
    }
    waitAtNext();
}

Routine TracedNumber::passDone() {
    Pass done = std::exchange(pass, none);
    count = 0;
    hasEndedPass = true;
    playRight();
    co_await instrument->run(instrument->leave(to->position()));
    if (done == water) co_await fadeBed();
    onPassDone(done);
}

/// Seeds and outline go; then the sprouts come up on bare soil.
Routine TracedNumber::fadeBed() {
    constexpr float fading = 1;
    for (auto& stroke : strokes()) fade(stroke->object().child("Rim")->get<Visual>(), 0, fading);
    for (auto& row : seeds)
        for (auto& seed : row) scaleTo(seed, 0, 0.5f).ease(Ease::backIn).then([seed] { seed->destroy(); });
    co_await seconds(fading);
}

}  // namespace number_gardening
