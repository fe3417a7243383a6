#include "farm/garden/garden.h"

#include "engine/animator.h"
#include "engine/touch.h"
#include "engine/while.h"
#include "world/bird.h"
#include "world/ground.h"
#include "world/world.h"

namespace garden {

// ---- The high grass

void GrassTuft::answer() {
    World::soundFrom("step-grass", position());
    punchTurn(&object(), 9, 0.6f);
}

void GrassTuft::cut() {
    constexpr float stubble = 0.14f;
    stopCalls();
    after(randomFloat(7, 15), [this] {
        isCut = false;
        scaleTo(this, 1, randomFloat(5, 10)).ease(Ease::sineInOut);
    });
    if (std::exchange(isCut, true)) return;
    motion::stopAll(&object());
    scaleTo(this, {1, stubble}, 0.08f);
}

HidingPlace::HidingPlace() {
    isOpen = false;
    push = {8, 20};
}

void HidingPlace::started() {
    Spot::started();
    copyAt(randomOf(animals), position())->get<Movable>()->putInto(*this);
    every(randomFloat(2, 5), randomFloat(6, 8), &HidingPlace::peek);
}

void HidingPlace::peek() {
    constexpr float height = 0.5f;
    if (first() && !motion::isAnyRunning(&object())) jump(&object(), position(), height, 1, 0.9f);
}

void HidingPlace::setFree() {
    auto who = first();
    if (!who) return;
    pushOut(*who);
    if (auto animal = who->get<Creature>()) {
        animal->say("surprised");
        World::effectAt(objectTemplate("core/effects/puff"), position() + Vec2{0, 0.6f});
    }
}

void GrassMuncher::pressed() {
    Rail::pressed();
    World::soundFrom("click", position());
    World::loop(munching, object());
    head->play("munch");
}

void GrassMuncher::frame() {
    if (!isHeld) return;
    constexpr float reach = 0.6f;
    float x = head->position().x;
    auto isBelow = [&](const Component& one) { return std::abs(one.position().x - x) < reach; };
    bool eats = false;
    for (auto& tuft : grass->allBelow<GrassTuft>())
        if (isBelow(*tuft)) {
            eats |= tuft->isHigh();
            tuft->cut();
        }
    if (eats) clippings->play();
    for (auto& place : grass->allBelow<HidingPlace>())
        if (isBelow(*place)) place->setFree();
}

void GrassMuncher::released() {
    Rail::released();
    World::endLoop(munching, object());
    head->reset();
}

// ---- Birds

void BirdFoodPacket::landed(Ground& ground) {
    if (dynamic_cast<Water*>(&ground)) return;
    World::soundFrom("rattle", position());
    World::effectAt(pouring, position() + Vec2{0, 0.4f});
    bool isServed = !findAll<Grains>().empty();
    for (int i = 0; i < heaps; i++) {
        auto place = dryPlaceOf(i);
        if (!place) continue;
        auto heap = copyAt(isServed ? spilt : grains, *place);
        heap->setLocalScale(0.1f);
        motion::scaleTo(heap, 1, 0.4f).after(0.05f * i).ease(Ease::backOut);
        if (isServed) motion::scaleTo(heap, 0, 0.3f).after(2).then([heap] { heap->destroy(); });
    }
    destroy();
}

/// In a row to both sides of it, where things lie about; at the pond on the bank behind it, if that is near.
std::optional<Vec2> BirdFoodPacket::dryPlaceOf(int heap) const {
    constexpr float apart = 1.3f, front = -3.3f, back = -2.3f;
    auto isDry = [](Vec2 at) {
        auto below = Ground::at(at);
        return below && !dynamic_cast<Water*>(below.get());
    };
    Vec2 place = position() + Vec2{(heap - (heaps - 1) / 2.f) * apart, heap % 2 ? 0.3f : -0.15f};
    place.y = std::clamp(place.y, front, back);
    if (!isDry(place)) place.y = std::max(place.y, position().y);
    return isDry(place) ? std::optional(place) : std::nullopt;
}

// ---- The scarecrow

bool Scarecrow::isWhole() const {
    return std::ranges::all_of(places, [](auto& one) { return bool(one->first()); });
}

void Scarecrow::lookAtMyself() {
    if (World::instance->isQuiet()) return;
    auto animator = get<Animator>();
    if (!isWhole()) return animator->play("hop");
    stopCalls();
    animator->play("dance");
    after(3.2f, [animator] { animator->reset(); });
    World::soundFrom("ho-ho", position());
    World::effectAt(objectTemplate("core/effects/hearts"), position() + Vec2{0, 3});
}

// ---- Tyre swing

void TyreSwing::pressed() {
    Vec2 top = rope()->top()->position();
    angle = (position() - top).angle() + 90;
    grip = (touchingFinger().position() - top).angle() + 90 - angle;
    World::soundFrom("click", position());
}

void TyreSwing::dragged() {
    if (isTap()) return;
    Vec2 top = rope()->top()->position();
    float to = std::remainder((touchingFinger().position() - top).angle() + 90 - grip, 360.f);
    angle = std::clamp(to, -widest, widest);
    rope()->pulled = &object();
    setPosition(top + turned({0, -rope()->length}, angle));
}

void TyreSwing::released() {
    World::soundFrom("whoosh", position());
    rope()->swingOn(rope()->pulled ? 0 : angle < 0 ? -38 : 38);
    for (auto& seat : object().allBelow<Spot>())
        if (auto rider = seat->first())
            if (auto who = rider->get<Creature>()) who->say("happy");
}

// ---- See-saw

void Snail::started() { home = object().localPosition(); }

void Snail::look(bool isToTheRight) {
    float size = std::abs(object().localScale().x);
    object().setLocalScale({isToTheRight ? size : -size, size});
}

void Snail::answer() {
    World::soundFrom("squeak", position());
    punchScale(&object(), {0.15f, -0.12f}, 0.7f);
    if (place != Place::crawling && !isSliding) get<Animator>()->play("tap");
}

void Snail::frame() {
    constexpr float steep = 4, level = 1;
    if (isSliding) return;
    bool tips = std::abs(tilt()) > steep;
    if (tips && place != Place::ground) {
        stopRoutines();
        motion::stopAll(&object());
        run(slideOff());
    } else if (std::abs(tilt()) < level && place == Place::ground) {
        stopRoutines();
        run(crawlHome());
    }
}

/// Down the plank, and over its edge to the ground in front of it.
Routine Snail::slideOff() {
    While sliding(isSliding);
    auto animator = get<Animator>();
    animator->play("scared");
    Vec2 ground = way.front();
    if (place == Place::home) {
        side = tilt() > 0 ? -1 : 1;
        look(side > 0);
        World::soundFrom("slide-whistle-down", position());
        Vec2 edge = home + Vec2{side * 0.8f, -0.2f};
        turnTo(this, tilt(), 0.3f);
        co_await moveLocal(&object(), edge, 0.45f).ease(Ease::quadIn);
    }
    turnTo(this, 0, 0.35f);
    co_await jump(&object(), object().parent()->world()(Vec2{side * ground.x, ground.y}), 0.35f, 1, 0.5f);
    World::soundFrom("land", position());
    punchScale(&object(), {0.12f, -0.2f}, 0.5f);
    co_await seconds(0.6f);
    animator->play("sulk");
    place = Place::ground;
}

Routine Snail::crawlHome() {
    place = Place::crawling;
    auto animator = get<Animator>();
    animator->play("sulk");
    co_await seconds(1);
    look(side < 0);
    animator->play("trudge");
    float whole = 0;
    for (size_t i = 0; i < way.size(); i++) whole += distance(way[i], i + 1 < way.size() ? way[i + 1] : home);
    for (size_t i = 1; i <= way.size(); i++) {
        Vec2 to = i < way.size() ? Vec2{side * way[i].x, way[i].y} : home;
        Vec2 step = to - object().localPosition();
        bool climbs = step.y > std::abs(step.x);
        turnTo(this, climbs ? side * -80 : 0, 0.3f);
        co_await moveLocal(&object(), to, std::max(0.1f, 5 * step.length() / whole)).ease(Ease::linear);
    }
    turnTo(this, 0, 0.3f);
    animator->play("happy");
    place = Place::home;
}

// ---- Fireflies

void RefillingJar::answer() {
    punchTurn(&object(), 8, 0.9f);
    if (motion::isAnyRunning(filler)) return World::soundFrom("click", position());
    World::soundFrom("sparkle", position());
    escaping->play();
    scaleTo(filler, {1, 0}, seconds);
    scaleTo(filler, 1, seconds).after(seconds + pause).ease(Ease::sineInOut);
}

}  // namespace garden
