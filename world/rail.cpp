#include "world/rail.h"

#include "engine/animator.h"
#include "engine/touch.h"
#include "world/world.h"

void Rail::created() {
    for (auto& point : points) way.push_back(position() + point);
    if (isRound && !way.empty()) way.push_back(way[0]);
    at = nearestTo(position());
}

float Rail::length() const {
    float sum = 0;
    for (size_t i = 1; i < way.size(); i++) sum += distance(way[i - 1], way[i]);
    return sum;
}

Vec2 Rail::placeAt(float along) const {
    for (size_t i = 1; i < way.size(); i++) {
        float piece = distance(way[i - 1], way[i]);
        if (along <= piece && piece > 0) return mix(way[i - 1], way[i], std::max(0.f, along / piece));
        along -= piece;
    }
    return way.empty() ? position() : way.back();
}

float Rail::nearestTo(Vec2 place, float most) const {
    float best = 0, nearest = 1e9f, before = 0, whole = length();
    for (size_t i = 1; i < way.size(); i++) {
        Vec2 piece = way[i] - way[i - 1];
        float size = piece.length();
        float share = size > 0 ? std::clamp(dot(place - way[i - 1], piece) / (size * size), 0.f, 1.f) : 0;
        float step = before + size * share - at;
        if (isRound && std::abs(step) > whole / 2) step -= step > 0 ? whole : -whole;
        float next = at + std::clamp(step, -most, most);
        if (isRound) next = std::fmod(next + whole, whole);
        if (float far = distance(place, placeAt(next)); far < nearest) {
            nearest = far;
            best = next;
        }
        before += size;
    }
    return best;
}

void Rail::pressed() {
    isHeld = true;
    motion::stopAll(&object());
    if (distance(placeAt(at), position()) > 0.01f) at = nearestTo(position());  // it was put elsewhere
    grip = position() - touchingFinger().position();
}

void Rail::dragged() {
    isFollowing = false;
    if (World::isRestingThumb()) return void(grip = position() - touchingFinger().position());
    float before = at;
    travel(nearestTo(touchingFinger().position() + grip, speed * frameLength));
    isFollowing = at != before;
}

void Rail::released() {
    isHeld = false;
    if (soundOnTap && isTap()) {
        punchTurn(&object(), 6, 1);
        World::soundFrom(soundOnTap, position());
    }
    if (!isTap()) World::soundFrom("drop", position());
    if (!returns) return;
    constexpr float pace = 8, shortest = 0.3f;
    number(at, 0, std::max(shortest, at / pace), [this](float to) { travel(to); }).ease(Ease::sineInOut);
}

void Rail::travel(float to) {
    at = std::clamp(to, 0.f, length());
    setPosition(placeAt(at));
}

// ---- Cars

void PushCar::pressed() {
    Rail::pressed();
    rolling = step = 0;
    if (dirt) dirt->play();
    if (!starting && !sound) return;
    World::loop(starting ? starting : sound, object());
    if (starting)
        after(1, [this] {
            World::endLoop(starting, object());
            World::loop(sound, object());
        });
}

void PushCar::dragged() {
    float before = travelled();
    Rail::dragged();
    step = mix(step, travelled() - before, 0.5f);
}

void PushCar::released() {
    constexpr float fastest = 14;
    if (dirt) dirt->stop();
    stopCalls();
    for (auto& clip : {starting, sound}) World::endLoop(clip, object());
    bool isTapped = isTap();
    rolling = isTapped ? 0 : std::clamp(step / frameLength, -fastest, fastest);  // each push begins anew
    if (horn && isTapped) {
        float strength = std::min(0.06f, 0.3f / boundsOf(object()).size().x);  // a train is long
        punchScale(&object(), object().localScale() * Vec2{strength, -1.4f * strength}, 0.4f);
        World::soundFrom(horn, position());
        blow();
    }
    Rail::released();
}

void PushCar::frame() {
    constexpr float slowest = 0.1f, kept = 0.965f;  // of its speed from frame to frame
    if (blows > 0 && --blows == 0) steam->stop();
    if (rolling == 0 || isHeld) return;
    float before = travelled();
    travel(before + rolling * frameLength);
    rolling = std::abs(rolling) < slowest || travelled() == before ? 0 : rolling * kept;
}

void PushCar::blow() {
    constexpr int frames = 24;
    if (steam && std::exchange(blows, frames) == 0) steam->play();
}

void PushCar::travel(float to) {
    float before = position().x;
    Rail::travel(to);
    if (std::abs(position().x - before) > 0.02f) blow();
    float degrees = (position().x - before) / radius * -57.3f;
    for (auto& wheel : wheels) wheel->setLocalTurn(wheel->localTurn() + degrees * (object().scale().x < 0 ? -1.f : 1.f));
}

// ---- Animals

void WalkingAnimal::pressed() {
    PushCar::pressed();
    reached = position().x;
    if (voice) World::soundFrom(voice, position());
}

/// Only tapped, it is pleased.
void WalkingAnimal::released() {
    if (isTap()) get<Animator>()->playAnew("tap");
    PushCar::released();
}

void WalkingAnimal::frame() {
    PushCar::frame();
    if (++sinceStep == atRest) get<Animator>()->lower("moving");
}

void WalkingAnimal::travel(float to) {
    float before = position().x;
    PushCar::travel(to);
    float step = position().x - before;
    if (std::abs(step) < 0.002f) return;
    if (sinceStep >= atRest) get<Animator>()->raise("moving");
    sinceStep = 0;
    constexpr float tremble = 0.1f;  // of a finger: it does not turn it about
    Vec2 size = object().localScale();
    float back = (reached - position().x) * (size.x < 0 ? -1.f : 1.f);
    if (back > tremble) object().setLocalScale({-size.x, size.y});
    if (back < 0 || back > tremble) reached = position().x;
}
