#include "world/places.h"

#include "engine/animator.h"
#include "engine/collider.h"
#include "world/creature.h"
#include "world/props.h"
#include "world/world.h"

// ---- Doors and windows

float Door::sizeOf(const Movable& thing) const { return thing.get<Creature>() ? size : 1; }

bool Door::tapped(Movable&) {
    for (auto& shutter : findAll<Shutter>())
        if (std::ranges::count(shutter->opens, Ref<Spot>(this))) return shutter->toggle(), true;
    return false;
}

void Door::opened() {
    stopCalls();
    if (!isOpen && !World::instance->isQuiet()) {
        after(0.6f, &Door::showContent);  // once the door is shut
        return;
    }
    showContent();
    if (isOpen && !World::instance->isQuiet()) after(0.25f, &Door::greet);
}

void Door::greet() {
    auto inside = first();
    auto who = inside ? inside->get<Creature>() : nullptr;
    if (!who) return;
    who->does("hello");
    who->say("hello");
}

void Door::showContent() {
    hides = !isOpen;
    for (auto& thing : content()) thing->object().setShown(isOpen);
}

void Window::came(Movable& who) {
    if (!who.get<Person>() || pose != Pose::stand) return;
    constexpr float lower = 0.5f, sill = 0.2f;
    float mouth = who.get<Figure>()->point("mouth").y - who.position().y;
    who.object().setLocalPosition({0, -std::clamp(mouth - sill, 0.f, lower)});
}

// ---- The stage

void SingingPlace::came(Movable& singer) {
    does = randomInt(0, 2) ? "singing1" : "singing2";
    stopCalls();
    if (singer.get<Person>()) every(0, 5, &SingingPlace::sing);
}

void SingingPlace::left(Movable&) {
    if (first()) return;
    stopCalls();
    World::instance->endTune(object());
}

/// As soon as somebody can hear it, and no other music.
void SingingPlace::sing() {
    if (World::loudness(position()) > 0 && !World::instance->isTuneHeard()) World::instance->playTune(randomOf(songs), &object());
}

// ---- The trampoline

void Trampoline::came(Movable& who) {
    last = &who;
    run(jumping());
}

void Trampoline::left(Movable&) {
    if (first()) return;
    stopRoutines();
    object().setLocalPosition({});
}

Routine Trampoline::jumping() {
    constexpr float gravity = 11, upwards = 6;
    while (first()) {
        object().getAbove<Animator>()->play("Play");
        World::soundFrom("boing-low", position());
        for (float time = 0; time < 2 * upwards / gravity; time += frameLength) {
            object().setLocalPosition({0, upwards * time - gravity * time * time / 2});
            co_await nextFrame();
        }
        object().setLocalPosition({});
    }
}

// ---- Wells

Well::Well() {
    refuses = "Creature";
    room = 10;
    whenFull = WhenFull::refuses;
}

void Well::came(Movable& thing) {
    if (World::instance->isQuiet()) return thing.hide();
    World::soundFrom("gulp", position());
    run(swallow(&thing));
}

Routine Well::swallow(Ref<Movable> thing) {
    thing->get<Collider>()->setOn(false);
    thing->object().setLocalPosition({0, 1.6f});
    moveLocal(thing, {}, 0.5f).ease(Ease::quadIn);
    co_await scaleTo(thing, thing->object().localScale() * 0.2f, 0.5f);
    if (!thing || thing->spot() != this) co_return;
    thing->hide();
    punchScale(object().parent(), {0.1f, -0.1f}, 0.4f);
    if (isFull()) World::soundFrom("burp", position());
}

Ref<Movable> Well::giveBack() {
    auto inside = content();
    if (inside.empty() || isBusy()) return nullptr;
    auto last = inside.back();
    last->lieAt(position() + Vec2{0, 1.4f});
    last->throwOut({World::openSide(position()) * 2.4f, 4});
    Vec2 full = last->object().localScale();
    last->object().setLocalScale(full * 0.2f);
    scaleTo(last, full, 0.4f);
    World::soundFrom("pop", position());
    return last;
}
