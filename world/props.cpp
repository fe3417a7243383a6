#include "world/props.h"

#include <ctime>

#include "engine/animator.h"
#include "engine/touch.h"
#include "world/rail.h"
#include "world/world.h"

void showBusy(Component& busy) { busy.punchScale(&busy.object(), {0.04f, -0.04f}, 0.3f); }

void TapProp::created() {
    if (!get<Animator>()) object().add<Animator>();
}

std::string TapProp::mistakeInScene() const {
    auto animator = get<Animator>();
    bool isKnown = animator ? animator->knows(does) : Repertoire::of({"parts/things"}).find(does) != nullptr;
    return isKnown ? SceneTap::mistakeInScene() : "it has no movement " + does;
}

/// Deaf while it plays.
void TapProp::answer() {
    if (get<Rail>() && !isTap()) return;
    auto animator = get<Animator>();
    if (way == Way::each && animator->state() == does && !animator->hasEnded()) return;
    isActive = way != Way::toggle || !isActive;
    isActive ? animator->playAnew(does) : animator->reset();
    World::soundFrom(sound, position());
    onTap();
}

Shower::Shower() {
    way = Way::toggle;
    does = "rain";
}

void Shower::answer() {
    TapProp::answer();
    isActive ? World::loop("water", object()) : World::endLoop("water", object());
}

// ---- Held

void HoldProp::pressed() {
    auto thing = get<Movable>();
    if (thing && thing->height() > 1) return;
    works = true;
    if (!does.empty()) get<Animator>()->play(does);
    if (drops) drops->play();
    if (sound) World::loop(sound, object());
}

void HoldProp::stop() {
    if (!std::exchange(works, false)) return;
    if (auto animator = does.empty() ? nullptr : get<Animator>()) animator->play("idle");
    if (drops) drops->stop();
    World::endLoop(sound, object());
}

std::string HoldProp::mistakeInScene() const {
    auto animator = get<Animator>();
    return does.empty() || (animator && animator->knows(does)) ? "" : "there is no animator that knows " + does;
}

// ---- Clocks

void Clock::started() {
    showTime();
    every(1, 1, &Clock::showTime);
}

void Clock::showTime() {
    std::time_t now = std::time(nullptr);
    std::tm local{};
    tzset();  // the family may have flown to another zone
    localtime_r(&now, &local);
    hours->setLocalTurn(-30 * (static_cast<float>(local.tm_hour % 12) + static_cast<float>(local.tm_min) / 60));
    minutes->setLocalTurn(-6 * static_cast<float>(local.tm_min));
    if (seconds) seconds->setLocalTurn(-6 * static_cast<float>(local.tm_sec));
}

void Clock::answer() {
    punchScale(&object(), Vec2{-0.1f, -0.1f}, 0.4f);
    World::soundFrom(tap, position());
}

// ---- Posters

void Poster::started() { get<Sprite>()->picture = pictures[0]; }

void Poster::answer() {
    auto sprite = get<Sprite>();
    auto old = createObject("Old poster");
    old->setPosition(position());
    old->setLocalScale(object().scale());
    old->setDepth(World::depthAt(-5));
    auto flying = old->add<Sprite>();
    flying->picture = sprite->picture;
    index = (index + 1) % pictures.size();
    sprite->picture = pictures[index];
    float side = randomInt(0, 2) ? 1.f : -1.f;
    motion::jump(old, position() + Vec2{side * 3, 4}, 1, 1, 1.4f);
    motion::turnBy(old, side * -200, 1.4f);
    motion::fade(flying, 0, 1.4f).ease(Ease::quadIn).then([old] { old->destroy(); });
    punchScale(&object(), Vec2{0.1f, 0.1f}, 0.4f);
    World::soundFrom("whoosh", position());
    World::effectAt(objectTemplate("core/effects/pop"), position());
}

// ---- Doors

void Shutter::created() {
    if (look) leaves[0].part->get<Sprite>()->picture = look;
    for (auto& leaf : leaves) shut.push_back({leaf.part->localPosition(), leaf.part->localScale(), leaf.part->localTurn()});
}

void Shutter::started() {
    for (auto& spot : opens) spot->open(isOpen);
    if (isOpen) move(0);
}

void Shutter::keepShut(bool keeps) {
    isKept = keeps;
    if (keeps) setOpen(false);
}

void Shutter::answer() { isKept ? rattle() : toggle(); }

void Shutter::rattle() {
    World::soundFrom("ratchet", position());
    for (auto& leaf : leaves) shake(leaf.part, {0.05f, 0}, 0.3f);
}

void Shutter::setOpen(bool open) {
    if (isOpen == open) return;
    isOpen = open;
    for (auto& spot : opens) spot->open(isOpen);
    World::soundFrom(sound, position());
    move(seconds);
    onTurned();
}

void Shutter::move(float overSeconds) {
    for (size_t i = 0; i < leaves.size(); i++) {
        auto& leaf = leaves[i];
        auto& from = shut[i];
        motion::stopAll(leaf.part);
        moveLocal(leaf.part, from.place + (isOpen ? leaf.moves : Vec2{}), overSeconds);
        scaleTo(leaf.part, isOpen ? from.scale * leaf.scale : from.scale, overSeconds);
        turnTo(leaf.part, from.turn + (isOpen ? leaf.turns : 0), overSeconds);
    }
}
