#include "town/fair/rides.h"

#include "core/helpers/draw.h"
#include "engine/touch.h"
#include "world/creature.h"
#include "world/ground.h"
#include "world/world.h"

namespace fair {

namespace {
/// Whoever sits there.
void laugh(const Object& seat) {
    if (auto rider = seat.getBelow<Creature>()) {
        rider->does("excited");
        rider->say("laugh");
    }
}
}  // namespace

// ---- The carousel

CarouselHorse::CarouselHorse() {
    takes = "Creature";
    pose = Pose::sit;
    size = 0.8f;
}

void CarouselHorse::came(Movable& rider) {
    constexpr float inFront = 0.527f;  // how large the horse is there
    float scale = rider.ownSize() * size / inFront;
    rider.object().setLocalScale({std::copysign(scale, rider.object().localScale().x), scale});
}

void FairCarousel::started() {
    speed = 0;
    Carousel::started();
    for (auto& horse : saddles) {
        horse->onCame.add(this, [this, horse] {
            World::soundFrom("neigh", horse->position());
            changed(true);
        });
        horse->onLeft.add(this, [this] { changed(false); });
    }
    changed(true);
    every(4, 6, &FairCarousel::cheer);
}

void FairCarousel::changed(bool isNew) {
    bool isRidden = std::ranges::any_of(saddles, [](auto& horse) { return bool(horse->first()); });
    speed = isRidden ? 1.f : 0.f;
    if (!isRidden)
        World::instance->endTune(object());
    else if (isNew)
        World::instance->playTune("fair", &object());
}

void FairCarousel::cheer() {
    laugh(randomOf(saddles)->object());
    // A singer elsewhere has had the music meanwhile.
    if (speed > 0 && World::loudness(position()) > 0 && !World::instance->isTuneOf(object()))
        World::instance->playTune("fair", &object());
}

// ---- Cups

void Cup::pressed() {
    Rail::pressed();
    World::loop("cart", object());
}

/// Of two children the one who pulls takes both along; the other one only has a finger on her cup.
void Cup::dragged() {
    Vec2 finger = touchingFinger().screen;
    bool rests = std::exchange(fingerBefore, finger) == finger;
    if (rests && other->isHeld) return void(grip = position() - touchingFinger().position());
    Rail::dragged();
}

void Cup::released() {
    if (isTap()) {
        punchScale(&object(), {0.06f, -0.08f}, 0.4f);
        World::soundFrom("boing-small", position());
    }
    Rail::released();
    World::endLoop("cart", object());
    laugh(object());
}

void Cup::travel(float to) {
    go(to);
    other->go(to);
}

void Cup::go(float to) {
    Rail::travel(to);
    // In front of the track, and of the other one where it is further down.
    object().setLocalDepth(object().localPosition().y * 0.004f - 0.008f);
    float angle = to * 1.2f;
    handle->setLocalScale({std::cos(angle), 1});
    handle->setLocalDepth(std::sin(angle) > 0 ? 0.001f : -0.001f);
}

// ---- The slide

Slide::Slide() {
    pose = Pose::sit;
    size = 0.8f;
}

void Slide::came(Movable&) { ride = run(slide()); }

void Slide::left(Movable&) {
    ride.stop();
    motion::stopAll(&object());
    object().setLocalPosition({});
}

Routine Slide::slide() {
    World::soundFrom("slide-whistle-down", position());
    std::vector<Vec2> places;
    for (auto& point : waypoints) places.push_back(position() + point);
    auto way = follow(&object(), places, 2).ease(Ease::quadIn);
    co_await way;
    after(0, [this] {  // the ride is over then
        auto rider = first();
        if (rider && rider->get<Creature>())
            rider->letGo({1.6f, 1.5f});
        else if (rider)
            pushOut(*rider);
    });
}

// ---- The dunk tank

void DunkSeat::dunk() {
    motion::stopAll(plank);
    turnTo(plank, -80, 0.15f);
    turnTo(plank, 0, 0.4f).after(1.4f).ease(Ease::backOut);
    if (!isDown && first()) bath = run(bathe());
}

Routine DunkSeat::bathe() {
    constexpr float depth = 1.7f, deepest = 1.1f;  // how far he falls, and where he comes up
    auto who = first();
    float mouth = who->get<Figure>()->point("mouth").y - who->position().y;
    float floating = std::min(deepest, mouth);  // a chick's beak is above the water, too
    isDown = true;
    co_await moveLocal(&object(), {0, -depth}, 0.35f).ease(Ease::quadIn);
    World::effectAt(splash, position() + Vec2{0, depth});
    World::soundFrom("splash", position());
    laugh(object());
    co_await moveLocal(&object(), {0, -floating}, 0.7f).ease(Ease::sineInOut);
    moveLocal(&object(), {0, -floating - 0.1f}, 1.2f).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
}

void DunkSeat::left(Movable&) {
    isDown = false;
    bath.stop();
    motion::stopAll(&object());
    moveLocal(&object(), {}, 0.4f);
}

void DunkTarget::answer() {
    TapProp::answer();
    World::soundFrom("slide-whistle-down", position());
    seat->dunk();
}

// ---- The octopus

void OctopusFace::answer() {
    face = drawOther(static_cast<int>(expressions.size()), {face});
    get<Animator>()->play(expressions[face]);
    World::soundFrom(animSound[face], position());
}

}  // namespace fair
