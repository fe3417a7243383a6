#include "rewards/ticket_playroom/toy_castle/toy_castle.h"

#include "engine/animator.h"
#include "engine/body.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "rewards/toys/toys.h"
#include "world/throwable.h"
#include "world/world.h"

namespace ticket_playroom {

// ---- The windows

DovarWindow::DovarWindow() {
    takes = "Throwable";
    isWide = true;
    size = 0.72f;
}

bool DovarWindow::isBusy() const { return dovar->isBusy; }

void DovarWindow::released() {
    if (!isTap()) return;
    shutter->isOpen ? dovar->peekOut(*this) : rattle();
}

void DovarWindow::contactStays(Collider& other) {
    auto toy = other.get<Throwable>();
    if (!toy || !toy->isFalling() || dovar->hasThrown(*toy)) return;
    if (get<Collider>()->bounds().holds(toy->middle()) && wants(*toy)) toy->putInto(*this);
}

void DovarWindow::came(Movable& toy) { dovar->serve(*this, toy); }

void DovarWindow::rattle() {
    World::soundFrom("ratchet", position());
    for (auto& leaf : shutter->leaves) shake(leaf.part, {0.1f, 0}, 0.3f);
}

// ---- Dovar

void WindowDovar::started() {
    object().setParent(windows.front()->place, false);
    object().setLocalPosition({});
}

void WindowDovar::peekOut(DovarWindow& window) {
    if (!isBusy) {
        stopRoutines();
        if (object().parent() != window.place) return void(run(goTo(&window)));
        get<Animator>()->play("giggle");
    } else
        punchScale(&object(), {-0.12f, 0.12f}, 0.3f);
    World::soundFrom("dovar-laugh", position());
}

/// Down behind the sill, and up in that window.
Routine WindowDovar::goTo(Ref<DovarWindow> window) {
    constexpr float hidden = -6.5f;
    motion::stopAll(&object());
    co_await moveLocal(&object(), {0, hidden}, 0.22f).ease(Ease::quadIn);
    object().setParent(window->place, false);
    object().setLocalPosition({0, hidden});
    if (!isBusy) World::soundFrom("peekaboo", position());
    co_await moveLocal(&object(), {}, 0.4f).ease(Ease::backOut);
}

const WindowDovar::Opinion& WindowDovar::opinionOf(const Movable& thing) const {
    auto toy = thing.get<PlayroomToy>();
    auto found = std::ranges::find(opinions, toy ? toy->kind().opinion : "", &Opinion::of);
    return found == opinions.end() ? opinions.front() : *found;
}

void WindowDovar::serve(DovarWindow& window, Movable& toy) {
    isBusy = true;
    window.open(window.isOpen);  // nothing can be taken out by hand now
    stopRoutines();
    run(bringBack(&window, &toy));
}

Routine WindowDovar::bringBack(Ref<DovarWindow> window, Ref<Movable> toy) {
    constexpr float below = -4.5f, letsGo = 0.92f;
    for (auto& other : windows)
        if (other != window) other->shutter->setOpen(false);
    if (window->thought->isShown()) scaleTo(window->thought, 0, 0.25f).then([window] { window->thought->hide(); });

    turnBy(toy, -200, 0.4f);
    moveLocal(toy, {0, below}, 0.4f).ease(Ease::quadIn);
    co_await seconds(0.35f);
    World::soundFrom("things-tumble", window->position());
    co_await seconds(0.4f);
    toy->object().setLocalTurn(0);
    held = toy;
    auto animator = get<Animator>();
    animator->play("idle");
    co_await run(goTo(window));

    auto& opinion = opinionOf(*toy);
    World::soundFrom(opinion.says, position());
    animator->play(opinion.does);
    if (opinion.shows) World::effectAt(opinion.shows, get<Figure>()->point("hat"));
    co_await seconds(1.3f);
    animator->play("throw");
    co_await seconds(letsGo);
    World::soundFrom("whoosh", position());
    if (std::exchange(held, nullptr)) {
        toy->get<Throwable>()->shoot({-randomFloat(9, 18), 3});
        thrown = toy;
    }
    co_await seconds(0.9f);
    isBusy = false;
    for (auto& one : windows) one->shutter->setOpen(true);
}

void WindowDovar::frame() {
    if (thrown && !thrown->isFalling()) thrown = nullptr;
    watchWhatIsCarried();
}

void WindowDovar::watchWhatIsCarried() {
    auto carried = isBusy ? nullptr : draggedObject();
    if (carried == watched) return;
    watched = carried;
    watched ? get<Figure>()->lookAt(watched) : get<Figure>()->lookAround();
}

/// In his hand, or beside him on the sill.
void WindowDovar::lateFrame() {
    if (held && !held->spot()) held = nullptr;  // the child has it again
    if (!held) return;
    Rect picture = held->get<Sprite>()->box();
    auto& place = held->object().world();
    Vec2 grip = place(picture.middle()), hand = get<Figure>()->point("hand_r");
    Vec2 corner = held->spot()->get<Collider>()->bounds().min + grip - place(picture.min);
    held->setPosition(held->position() + Vec2{std::min(hand.x, corner.x), std::max(hand.y, corner.y)} - grip);
}

// ---- The cannon

CannonSlot::CannonSlot() {
    takes = "Throwable";
    size = 0.75f;
    whenFull = WhenFull::refuses;
}

bool CannonSlot::wants(const Movable& thing) const {
    auto toy = thing.get<PlayroomToy>();
    return Spot::wants(thing) && (!toy || toy->kind().fitsCannon);
}

bool CannonSlot::tapped(Movable&) {
    object().getAbove<ToyCannon>()->shoot();
    return true;
}

void CannonSlot::came(Movable&) { object().getAbove<Animator>()->raise("full"); }
void CannonSlot::left(Movable&) { object().getAbove<Animator>()->lower("full"); }

void ToyCannon::stepped(float degrees) { ratchet(degrees, 12); }

/// It opens its mouth for what it can shoot.
void ToyCannon::frame() {
    auto toy = Movable::inFinger();
    bool hopes = toy && !slot->first() && slot->wants(*toy);
    if (std::exchange(isHungry, hopes) != hopes) get<Animator>()->setFlag("hungry", hopes);
}

void ToyCannon::shoot() {
    constexpr float speed = 45;
    auto toy = slot->first();
    get<Animator>()->play(toy ? "fire" : "cough");
    World::soundFrom(toy ? "firework-bang" : "sneeze", position());
    World::effectAt(objectTemplate("core/effects/puff"), muzzle->position());
    if (!toy) return;
    auto shot = toy->get<Throwable>();
    float turn = object().turn();
    shot->setOwnTurn(turn);
    shot->shoot(::turned({0, speed}, turn));
}

// ---- The beams

void TyreBeam::contactBegan(Collider& other) {
    constexpr float slow = 3, more = 10;
    auto toy = other.get<Throwable>();
    auto body = other.get<Body>();
    if (!toy || !toy->isFalling() || body->speed.length() < slow) return;
    body->speed += body->speed.direction() * more;
    World::soundFrom("boing", position());
    punchScale(&object(), {0.12f, -0.1f}, 0.4f);
}

}  // namespace ticket_playroom
