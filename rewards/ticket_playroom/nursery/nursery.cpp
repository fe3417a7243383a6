#include "rewards/ticket_playroom/nursery/nursery.h"

#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "engine/while.h"
#include "rewards/tickets/tickets.h"
#include "rewards/toys/toys.h"
#include "world/world.h"

namespace ticket_playroom {

// ---- The spider

void WallSpider::crawl() {
    constexpr float pace = 0.25f;  // seconds for each unit
    if (isFlat) return;
    Vec2 goal{randomFloat(from.x, to.x), randomFloat(from.y, to.y)};
    motion::stopAll(&object());
    thread->hide();
    World::soundFrom("squeak", position());
    World::loop("footsteps", object());
    get<Animator>()->play("crawl");
    Vec2 way = goal - object().localPosition();
    turnTo(this, way.angle() + 90, 0.15f);
    float seconds = std::max(0.3f, way.length() * pace);
    moveLocal(this, goal, seconds).ease(Ease::linear).then([this] {
        get<Animator>()->play("idle");
        World::endLoop("footsteps", object());
    });
}

void WallSpider::contactBegan(Collider& other) {
    auto toy = other.get<Throwable>();
    if (!toy || isFlat) return;
    if (!toy->isLoose()) return crawl();
    run(beFlat());
}

/// The child has let it go right here.
void WallSpider::contactStays(Collider& other) {
    if (auto toy = other.get<Throwable>(); toy && toy->isFalling() && !isFlat) run(beFlat());
}

Routine WallSpider::beFlat() {
    While flat(isFlat);
    constexpr float ceiling = 11.5f;
    motion::stopAll(&object());
    thread->hide();
    World::endLoop("footsteps", object());
    World::soundFrom("drop", position());
    get<Animator>()->play("flat");
    co_await seconds(1.6f);
    get<Animator>()->play("peel");
    co_await moveLocal(this, {object().localPosition().x, -12}, 0.9f).ease(Ease::quadIn);
    float x = randomFloat(from.x, to.x);
    object().setLocalPosition({x, ceiling});
    object().setLocalTurn(0);
    get<Animator>()->play("idle");
    thread->show();
    moveLocal(this, {x, randomFloat(from.y, to.y)}, 2).ease(Ease::backOut);
}

// ---- The balls

void BallRack::frame() {
    if (isPointerPressed()) {
        auto touched = touchableAt(pointer().position());
        isBallPressed = touched && touched->get<Throwable>() && get<Collider>()->holds(pointer().position());
    }
    if (isPointerReleased() && std::exchange(isBallPressed, false) && isAboutThere(pointer())) answer();
}

void BallRack::answer() {
    constexpr float open = -65, seconds = 0.3f;
    isOpen = !isOpen;
    World::soundFrom("click", position());
    turnTo(flap, isOpen ? open : 0, seconds).ease(Ease::backOut);
    flap->isTrigger = isOpen;
}

// ---- The list

void ToyPicture::tapped() {
    isWon ? punchScale(image, Vec2{0.25f, 0.25f} * image->localScale(), 0.4f) : punchTurn(image, 10, 0.5f);
    play(isWon ? "boing-small" : "rattle");
}

void ToyList::started() {
    std::vector<Picture> all;
    for (auto& kind : AllToys::get()) all.push_back(kind.picture);
    pictures->fill(all, AllToys::owned());
    panel->hide();
}

void ToyList::toggle() {
    playClick();
    panel->setShown(!panel->isShown());
}

void ToyList::frame() {
    auto& hall = *ToyStoreGame::instance;
    bool hadNewToy = std::exchange(hasNewToy, hall.balloon && hall.balloon->object().isShown());
    bool isRising = hasNewToy && !hadNewToy, isPointedAt = hasNewToy && hall.help->isShown();
    bool isWorldTouched = isPointerPressed() && !isPointerOverInterface();
    if (isRising || isPointedAt || isWorldTouched) panel->hide();
    int owned = AllToys::owned();
    for (auto& toy : pictures->gifts) toy->setWon(toy->id < owned);
}

}  // namespace ticket_playroom
