#include "rewards/ticket_playroom/water_hall/water_hall.h"

#include "engine/body.h"
#include "engine/canvas.h"
#include "engine/touch.h"
#include "rewards/toys/toys.h"
#include "world/world.h"

namespace ticket_playroom {

// ---- The surface

static constexpr float ripples = 0.12f;  ///< their height where it is calm

void WavyPool::started() {
    constexpr float firstSplash = 10;
    springs.resize(waves + 2);
    after(firstSplash, [this] { splashAt(1, 2); });
}

Rect WavyPool::area() const { return get<Collider>()->bounds(); }

void WavyPool::splashAt(int spring, float speed) {
    if (spring >= 0 && spring < static_cast<int>(springs.size())) springs[spring].speed += speed;
}

void WavyPool::frame() {
    float deepest = 1 - area().size().y;
    for (auto& one : springs) {
        one.speed -= stiffness * one.height + dampening * one.speed;
        one.height = std::clamp(one.height + one.speed, deepest, -deepest);
    }
    for (size_t i = 0; i + 1 < springs.size(); i++) {
        float pull = spread * (springs[i + 1].height - springs[i].height);
        springs[i].speed += pull;
        springs[i + 1].speed -= pull;
    }
}

/// Neighbours share in each wave, so that it has no edges.
float WavyPool::level(int spring) const {
    int last = static_cast<int>(springs.size()) - 1;
    auto at = [&](int i) { return springs[std::clamp(i, 0, last)].height; };
    return (at(spring - 2) + 4 * at(spring - 1) + 6 * at(spring) + 4 * at(spring + 1) + at(spring + 2)) / 16;
}

float WavyPool::surfaceAt(float x) const {
    Rect water = area();
    if (springs.empty()) return water.max.y;
    float at = std::clamp((x - water.min.x) / water.size().x, 0.f, 1.f) * static_cast<float>(springs.size() - 1);
    int left = static_cast<int>(at);
    float share = at - static_cast<float>(left), time = static_cast<float>(std::fmod(gameSeconds(), 1e4));
    float ripple = ripples * (0.6f * std::sin(x * 0.9f + time * 1.5f) + 0.4f * std::sin(x * 1.7f - time * 2.1f));
    return water.max.y + ripple + mix(level(left), level(left + 1), share * share * (3 - 2 * share));
}

float WavyPool::highest() const {
    float top = 0;
    for (auto& one : springs) top = std::max(top, one.height);
    return area().max.y + top + ripples;
}

void WavyPool::push(float from, float to, float speed) {
    Rect water = area();
    float gap = water.size().x / static_cast<float>(springs.size() - 1);
    for (size_t i = 0; i < springs.size(); i++)
        if (float x = water.min.x + gap * static_cast<float>(i); x >= from - gap / 2 && x <= to + gap / 2)
            springs[i].speed += speed;
}

/// A finger makes a wave where it comes down.
void WavyPool::pressed() {
    constexpr float strength = -0.45f, width = 1.6f;
    Vec2 finger = touchingFinger().position();
    push(finger.x - width / 2, finger.x + width / 2, strength);
    Vec2 place{finger.x, surfaceAt(finger.x)};
    World::effectAt(splash, place);
    World::soundFrom(sound, place);
}

/// Upwards; 0 for what is held.
static float speedOf(const Collider& thing) {
    auto toy = thing.get<Throwable>();
    return toy && toy->isLoose() ? thing.get<Body>()->speed.y : 0;
}

void WavyPool::letThrough(const Collider& thing) {
    constexpr float resistance = 10;
    Rect lies = thing.bounds();
    push(lies.min.x, lies.max.x, speedOf(thing) / resistance);
}

void WavyPool::contactBegan(Collider& other) {
    constexpr float frightening = -3, near = 6;
    Pool::contactBegan(other);
    letThrough(other);
    if (auto guest = other.get<PlayroomToy>()) guest->swell(true);
    if (speedOf(other) > frightening) return;
    for (auto& fish : findAll<PoolFish>())
        if (std::abs(fish->position().x - other.bounds().middle().x) < near) fish->dart();
}

void WavyPool::contactEnded(Collider& other) { letThrough(other); }

// ---- How water looks

Rect WaterPicture::bounds() const {
    if (!pool) return {};
    Rect water = pool->area();
    return {water.min, {water.max.x, pool->highest() + rise + 0.1f}};
}

void WaterPicture::draw(Canvas& canvas) const {
    constexpr float step = 0.25f;
    Rect water = pool->area(), view = canvas.view();
    float from = std::max(water.min.x, water.min.x + std::floor((view.min.x - water.min.x) / step) * step);
    float to = std::min(water.max.x, view.max.x + step), floor = water.min.y, soft = canvas.pixel();
    Colour upper = (top * colour).faded(colour.a * density), lower = (bottom * colour).faded(colour.a * density);
    for (float x = from; x < to - 0.001f; x += step) {
        float next = std::min(x + step, water.max.x);
        float left = pool->surfaceAt(x) + rise, right = pool->surfaceAt(next) + rise;
        auto band = [&](float above, float below, const Colour& over, const Colour& under) {
            canvas.area({Vec2{x, left + above}, Vec2{next, right + above}, Vec2{next, right + below}, Vec2{x, left + below}},
                        {over * colour, over * colour, under * colour, under * colour});
        };
        canvas.area({Vec2{x, left}, Vec2{next, right}, Vec2{next, floor}, Vec2{x, floor}}, {upper, upper, lower, lower});
        if (rimWidth <= 0) continue;
        band(soft, 0, rim.faded(0), rim);
        band(0, -rimWidth, rim, rim);
        band(-rimWidth, -rimWidth - soft, rim, rim.faded(0));
    }
}

// ---- Fish

void PoolFish::started() { stroll(); }

void PoolFish::stroll() {
    get<Animator>()->play("walk");
    swim(randomFloat(from, to), 1);
}

void PoolFish::answer() {
    World::soundFrom("fish", position());
    dart();
}

void PoolFish::dart() {
    constexpr float pace = 0.24f, near = 2;
    float x = object().localPosition().x, end = randomInt(0, 2) == 0 ? from : to;
    if (std::abs(end - x) < near) end = from + to - end;
    swim(end, pace);
}

void PoolFish::swim(float end, float pace) {
    constexpr float turning = 0.2f;
    motion::stopAll(&object());
    Vec2 at = object().localPosition(), size = object().localScale();
    float whole = std::abs(size.y);
    scaleTo(this, {end < at.x ? -whole : whole, whole}, turning);
    float length = std::max(0.3f, std::abs(at.x - end) * pace);
    moveLocal(this, {end, at.y}, length).ease(Ease::quadOut).then([this] { stroll(); });
}

void Spout::answer() {
    TapProp::answer();
    lets->play();
}

// ---- Tubs

void ToyTub::pressed() {
    Vec2 finger = touchingFinger().position();
    tub->playAnew("wobble");
    World::effectAt(splash, {finger.x, surfaceAt(finger.x)});
    World::soundFrom(sound, finger);
}

void ToyTub::contactBegan(Collider& other) {
    Pool::contactBegan(other);
    auto toy = other.get<Throwable>();
    if (!toy || toy->spot()) return;
    if (!World::instance->isQuiet()) tub->play("wobble");
    if (auto guest = other.get<PlayroomToy>(); guest && swells) guest->swell(true);
}

std::vector<Ref<Throwable>> ToyTub::guests() const {
    Rect water = get<Collider>()->bounds();
    std::vector<Ref<Throwable>> found;
    for (auto& one : collidersInBox(water.middle(), water.size()))
        if (auto toy = one->get<Throwable>(); toy && !toy->spot()) found.push_back(toy);
    return found;
}

/// Between its back and its front, also when they have come to rest; both lie in front of the train.
void ToyTub::lateFrame() {
    for (auto& toy : guests()) moveToLayer(toy, Layer("layerondrag"));
}

void ToyTub::contactEnded(Collider& other) {
    if (auto toy = other.get<Throwable>(); toy && toy->isLoose() && !toy->isFalling()) moveToLayer(toy, Layer());
    if (auto guest = other.get<PlayroomToy>(); guest && swells) guest->swell(false);
}

}  // namespace ticket_playroom
