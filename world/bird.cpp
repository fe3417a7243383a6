#include "world/bird.h"

#include "engine/animator.h"
#include "engine/touch.h"
#include "world/ground.h"
#include "world/props.h"
#include "world/world.h"

static bool isGrains(const Spot* spot) { return dynamic_cast<const Grains*>(spot); }

bool Bird::fits(const Spot& spot) const { return &spot != takenFrom.get() && (!isFlicked || isGrains(&spot)); }

void Bird::started() {
    Animal::started();
    if (auto animator = get<Animator>()) animator->playFrom("idle", randomFloat(0, 2));  // not all in step
}

void Bird::pressed() {
    takenFrom = isGrains(spot().get()) ? nullptr : spot();
    Animal::pressed();
}

/// Carried only a little, it was sent off, and no seat nearby takes it.
void Bird::released() {
    constexpr float flick = 100;  // pixels
    auto& finger = touchingFinger();
    isFlicked = isCarried() && !isTouchLost() && distance(finger.screen, finger.start) < flick;
    auto home = takenFrom;
    Animal::released();
    if (!std::exchange(isFlicked, false) || isGrains(spot().get())) return;
    takenFrom = home;  // it may have stood on a roof for a moment
    flyAway();
}

/// To a perch that is seen from here, or else to the nearest one.
void Bird::flyAway() {
    constexpr float near = 14;
    auto away = [&](auto& perch) { return distance(perch->position(), position()); };
    auto perches = findAll<Perch>();
    std::erase_if(perches, [&](auto& one) { return !one->isFree() || !fits(*one) || isGrains(one.get()); });
    if (perches.empty()) {
        takenFrom = nullptr;  // better its own than none
        return spot() ? does("happy") : letGo();
    }
    std::ranges::sort(perches, {}, away);
    auto tooFar = std::ranges::find_if(perches, [&](auto& one) { return away(one) > near; });
    flyOver(*perches[randomInt(0, std::max(1, static_cast<int>(tooFar - perches.begin())))]);
}

void Bird::flyOver(Spot& to) {
    flyTo(to);
    flyingTo = &to;
    float side = to.position().x < position().x ? -1.f : 1.f;
    object().setLocalScale({side * ownSize(), ownSize()});
}

/// The wings are heard as long as it is in the air.
void Bird::moved() {
    const AudioClip flapping("flutter");
    Animal::moved();
    if (!isCarried() && !isFalling()) takenFrom = nullptr;
    if (isFalling() == isFlapping) return;
    isFlapping = isFalling();
    isFlapping ? World::loop(flapping, object()) : World::endLoop(flapping, object());
    if (!isFlapping) flyingTo = nullptr;
}

Routine Bird::missing(Vec2) {
    Vec2 from = position();
    if (Ground::at(from) || Ground::on(from, from - Vec2{0, 4}, {}).ground) {
        co_await fall({});
        if (!dynamic_cast<Water*>(Ground::at(position()).get())) co_return;
        co_await seconds(0.4f);
    } else
        co_await fly(from - Vec2{0, 2}, 2);
    flyAway();
}

bool Perch::isFree() const {
    auto birds = findAll<Bird>();
    return content().empty() && std::ranges::none_of(birds, [&](auto& one) { return one->goal() == this; });
}

// ---- Food

Grains::Grains() { does = "eating"; }

void Grains::started() {
    Perch::started();
    if (!first()) run(call());
}

Routine Grains::call() {
    constexpr float lasts = 10;  // seconds without a bird
    for (float left = lasts; left > 0; left -= 0.5f) {
        co_await seconds(0.5f);
        if (calls && isFree()) callNearest();
        if (!calls || !isFree()) left = lasts;
    }
    co_await vanish();
}

/// Who is shut in does not come.
void Grains::callNearest() {
    Ref<Bird> nearest;
    float way = range;
    for (auto& one : findAll<Bird>())
        if (auto seat = one->spot(); seat && seat->isOpen && !isGrains(seat.get()))
            if (float away = distance(one->position(), position()); away < way) nearest = one, way = away;
    if (nearest) nearest->flyOver(*this);
}

void Grains::came(Movable& bird) {
    stopRoutines();
    run(feed(bird.get<Bird>()));
}

/// Taken away from its food, it leaves the rest to others.
void Grains::left(Movable&) {
    if (isEaten) return;
    stopRoutines();
    run(call());
}

Routine Grains::feed(Ref<Bird> bird) {
    co_await seconds(meal);
    isEaten = true;
    if (bird) bird->flyAway();
    if (auto stays = first()) pushOut(*stays);
    co_await vanish();
}

Routine Grains::vanish() {
    isOpen = false;
    co_await scaleTo(&object(), 0, 0.3f);
    object().destroy();
}

void FoodPacketForBirds::answer() {
    std::erase_if(heaps, [](auto& heap) { return !heap; });
    if (pouring.isRunning() || !heaps.empty()) return showBusy(*this);
    pouring = run(pour());
}

Routine FoodPacketForBirds::pour() {
    Vec2 home = position();
    for (auto& place : places) {
        co_await move(this, place->position() + Vec2{1.2f, 1.7f}, 0.5f);
        co_await turnTo(&object(), 125, 0.4f);  // its opening is above the place then
        World::soundFrom("rattle", position());
        grains->play();
        co_await seconds(0.3f);
        auto heap = copyAt(grainHeap, place->position());
        heap->get<Grains>()->calls = false;  // until the last one is poured
        heaps.push_back(heap);
        heap->setLocalScale({0.4f, 0.1f});
        co_await scaleTo(heap, 1, 0.7f);
        co_await turnTo(&object(), 0, 0.4f);
    }
    co_await move(this, home, 0.5f);
    for (auto& heap : heaps)
        if (heap) heap->get<Grains>()->calls = true;
}
