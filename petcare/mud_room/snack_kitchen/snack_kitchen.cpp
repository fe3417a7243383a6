#include "petcare/mud_room/snack_kitchen/snack_kitchen.h"

#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/touch.h"
#include "engine/while.h"
#include "world/tint.h"
#include "world/world.h"

namespace snack_kitchen {

// ---- The fridges

void Fridge::restock() {
    for (auto& place : places) place->grow();
}

void Fridge::doorTurned() {
    stopCalls();
    if (!door->isOpen) after(door->seconds, &Fridge::restock);
}

void Fridge::frame() {
    if (!door->isOpen) return;
    constexpr float away = 2.5f;
    bool isEmpty = true, isRobbed = false;
    for (auto& place : places) {
        auto food = place->lastTaken();
        isEmpty &= !place->first();
        isRobbed |= food && food->isCarried() && distance(food->middle(), place->position()) > away;
    }
    if (isEmpty || isRobbed) door->setOpen(false);
}

// ---- The dish

void ServingDish::started() {
    front = lid->localDepth();
    meal->open(false);
    after(0.1f, [this] { meal->grow(); });
}

void ServingDish::answer() {
    if (!isBusy && !meal->isOpen) return void(run(uncover()));
    World::soundFrom("rattle", position());
    punchScale(lid, {0.06f, -0.06f}, 0.3f);
}

Routine ServingDish::uncover() {
    constexpr float secondTap = 0.6f;  // is still meant for the lid
    While opening(isBusy);
    co_await run(moveLid(true));
    punchScale(meal->first(), meal->first()->object().localScale() * 0.15f, 0.4f);
    co_await seconds(secondTap);
    meal->open(true);
}

void ServingDish::mealTaken() { run(serveNext()); }

Routine ServingDish::serveNext() {
    While serving(isBusy);
    meal->open(false);
    co_await run(moveLid(false));
    co_await seconds(1.1f);
    meal->grow();
    punchScale(lid, {0.12f, -0.12f}, 0.5f);
}

Routine ServingDish::moveLid(bool toBack) {
    constexpr Vec2 above{0.1f, 1.35f}, behind{0.35f, 0.12f};
    World::soundFrom(toBack ? "lever-clack" : "whoosh", position());
    co_await moveLocal(lid, above, 0.2f).ease(Ease::quadOut);
    lid->setLocalDepth(toBack ? 0.0001f : front);
    turnTo(lid, toBack ? -9 : 0, 0.2f);
    co_await moveLocal(lid, toBack ? behind : Vec2{}, 0.2f).ease(Ease::quadIn);
    World::soundFrom("click", position());
    punchScale(lid, {0.08f, -0.08f}, 0.3f);
}

// ---- The toaster

void SliceLauncher::started() {
    Supply::started();
    run(toast());
}

void SliceLauncher::left(Movable& thing) {
    Supply::left(thing);
    run(toast());
}

Routine SliceLauncher::toast() {
    constexpr float inside = -1.1f, high = 0.9f;
    open(false);
    object().setLocalPosition({0, 0});
    co_await seconds(0.4f);
    toaster->play("breath");
    World::soundFrom("inflate", position());
    co_await seconds(1.5f);
    grow();
    auto slice = first();
    if (!slice) co_return;
    motion::stopAll(&slice->object());
    slice->object().setLocalScale(slice->ownSize());
    slice->object().setLocalPosition({0, inside});
    toaster->play("phew");
    World::soundFrom("pop", position());
    co_await moveLocal(slice, {0, high}, 0.22f).ease(Ease::quadOut);
    co_await moveLocal(slice, {}, 0.25f).ease(Ease::quadIn);
    time = 0;
    open(true);
}

void SliceLauncher::frame() {
    if (!isOpen) return;
    constexpr float height = 0.09f, rounds = 6;
    time += frameLength;
    object().setLocalPosition({0, height * std::sin(time * rounds)});
}

// ---- Ice cream and drinks

TreatMachine::TreatMachine() {
    takes = "cone, cup";
    change = Conversion::cold;
    seconds = 2;
    throwsOut = false;
    whenFull = WhenFull::refuses;
    sound = "motor";
}

void TreatMachine::came(Movable& thing) {
    auto filling = thing.object().child("Filling");
    if (!filling) return;
    if (thing.object().tag == "cone") thing.get<Tint>()->take(tastes.at(next++ % tastes.size()));
    stream->colour = thing.get<Tint>()->colour;
    stream->object().setShown(true);
    filling->show();
    Vec2 full = filling->localScale();
    filling->setLocalScale(full * Vec2{0.35f, 0.05f});
    scaleTo(filling, full, seconds);
    object().getAbove<Animator>()->play("work");
    World::soundFrom(thing.object().tag == "cone" ? "milk-squirt" : "milk-pours", position());
    Machine::came(thing);
}

void TreatMachine::left(Movable& thing) {
    thing.missed = Missed::sinks;
    stream->object().setShown(false);
    Machine::left(thing);
}

void TreatMachine::done(Ref<Movable> thing) {
    stream->object().setShown(false);
    object().getAbove<Animator>()->play("proud");
    World::soundFrom("bell", position());
    punchScale(thing, thing->object().localScale() * 0.2f, 0.5f);
}

/// There is still something in it.
void TreatMachine::refused(Movable&) {
    World::soundFrom("hmm", position());
    if (isWorking()) return;
    object().getAbove<Animator>()->play("no");
    if (auto thing = first()) punchScale(thing, thing->object().localScale() * 0.2f, 0.5f);
}

// ---- The mouse

void PantryMouse::started() {
    for (auto& cheek : cheeks) cheek->hide();
}

/// For whatever it sees in the child's hand.
void PantryMouse::frame() {
    auto held = draggedObject();
    bool sees = held && held->get<Food>();
    if (sees == begs) return;
    begs = sees;
    auto figure = get<Figure>();
    begs ? figure->lookAtFinger() : figure->lookAround();
    auto animator = get<Animator>();
    if (begs && animator->state() == "idle") animator->play("beg");
    if (!begs && animator->state() == "beg") animator->play("idle");
}

/// On its way to the plate it only squeaks.
void PantryMouse::answer() {
    World::soundFrom("squeak", position());
    if (get<Animator>()->state() == "walk") return;
    if (!isEating()) return get<Animator>()->playAnew("giggle");
    for (auto& cheek : cheeks)
        if (cheek->isShown()) punchScale(cheek, {0.3f, 0.3f}, 0.3f);
}

void PantryMouse::shakeHead() {
    get<Animator>()->play("no");
    World::soundFrom("squeak", position());
}

/// With one cheek still full, it goes into the other.
void PantryMouse::eat() {
    auto cheek = std::ranges::find_if(cheeks, [](auto& one) { return !one->isShown(); });
    if (cheek != cheeks.end()) {
        (*cheek)->setLocalScale(0.2f);
        (*cheek)->show();
    }
    eating.stop();
    eating = run(chew());
}

Routine PantryMouse::chew() {
    constexpr int bites = 4;
    get<Animator>()->play("chew");
    World::soundFrom("munch", position());
    for (int bite = 0; bite < bites; bite++) {
        for (size_t i = 0; i < cheeks.size(); i++)
            if (cheeks[i]->isShown()) scaleTo(cheeks[i], bite % cheeks.size() == i ? 1.2f : 0.8f, 0.22f);
        co_await seconds(0.28f);
    }
    World::soundFrom("gulp", position());
    for (auto& cheek : cheeks) scaleTo(cheek, 0, 0.2f).ease(Ease::backIn);
    punchScale(&object(), object().localScale() * Vec2{0.14f, -0.1f}, 0.5f);
    co_await seconds(0.25f);
    for (auto& cheek : cheeks) cheek->hide();
    get<Animator>()->play("happy");
}

void MouseMouth::swallowed(Movable&) { mouse().eat(); }

void MouseMouth::refused(Movable&) { mouse().shakeHead(); }

void MousePlate::came(Movable&) {
    if (!isOut) run(fetch());
}

Routine MousePlate::fetch() {
    constexpr float steps = 0.8f;
    While fetching(isOut);
    auto body = mouse->get<Animator>();
    Vec2 home = mouse->position();
    while (first()) {
        World::soundFrom("squeak", mouse->position());
        body->play("walk");
        co_await move(mouse, position() + Vec2{0, 0.3f}, steps);
        body->play("idle");
        while (auto food = first()) {
            food->flyTo(*mouth);
            co_await seconds(2);
        }
        body->play("walk");
        co_await move(mouse, home, steps);
        body->play("idle");
    }
}

}  // namespace snack_kitchen
