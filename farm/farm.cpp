#include "farm/farm.h"

#include "engine/camera.h"
#include "engine/keyboard.h"
#include "world/bird.h"
#include "world/creature.h"
#include "world/world.h"
#include "world/world_camera.h"

namespace farm {

// ---- Water

void Plant::rainFrom(Vec2 place, float toEachSide) {
    for (auto& plant : findAll<Plant>()) {
        Vec2 at = plant->position();
        if (std::abs(at.x - place.x) > toEachSide || at.y > place.y || gameSeconds() < plant->thirstyAt || !plant->isThirsty())
            continue;
        plant->thirstyAt = gameSeconds() + plant->sip;
        plant->drink();
    }
}

// ---- Medicine

void Healing::frame() {
    auto who = get<Creature>();
    after -= frameSeconds();
    if (after > 0 || who->isEating()) return;
    World::effectAt(objectTemplate("core/effects/hearts"), who->middle() + Vec2{0, 0.6f});
    World::soundFrom("complete-1", position());
    who->does("happy");
    who->say("happy");
    remove();
}

void Medicine::arrived(Spot& mouth) {
    auto who = dynamic_cast<Gulp*>(&mouth) ? mouth.holder() : nullptr;
    if (who && who->get<Creature>() && !who->get<Healing>()) who->object().add<Healing>();
}

// ---- The magic bush

void MagicTwig::started() {
    Spot::started();
    if (!first()) after(randomFloat(2, 4), &MagicTwig::wake);
}

void MagicTwig::left(Movable&) { after(randomFloat(every.x, every.y), &MagicTwig::wake); }

void MagicTwig::wake() {
    isAwake = true;
    glitter->play();
}

void MagicTwig::grow() {
    if (!std::exchange(isAwake, false)) return;
    glitter->stop();
    World::soundFrom("wand", position());
    Grower::grow();
}

// ---- The lotus

void Lotus::started() {
    bee->onTap.add(this, [this] { sendOff(); });
}

void Lotus::answer() {
    auto animator = get<Animator>();
    bool isShut = animator->state() == "idle";
    World::soundFrom(isShut ? "boing" : "boing-small", position());
    isShut ? animator->play("open") : void(punchScale(&object(), Vec2{0.06f, -0.06f}, 0.4f));
}

/// Inside the flower she is a part of it.
void Lotus::sendOff() {
    auto animator = get<Animator>();
    if (animator->state() != "wait") return answer();
    animator->play("fly");
    World::soundFrom("bee", bee->position());
}

// ---- The birds

void Flock::started() {
    for (auto& bird : findAll<Bird>()) {
        auto perches = findAll<Perch>();
        std::erase_if(perches, [](auto& one) { return !one->isFree(); });
        if (!perches.empty()) bird->putInto(*randomOf(perches));
    }
}

// ---- Light and rain

void KeyLight::enabled() { keyboard::onLetter.listen(this, &KeyLight::toggle); }
void KeyLight::disabled() { keyboard::onLetter.forget(this); }
void KeyLight::toggle(char key) {
    if (key == 'l') light->setShown(!light->isShown());
}

void RainCloud::started() { home = position().x; }

void RainCloud::frame() {
    if (!isOverSun || isFlying) return;
    rained += frameSeconds();
    if (rained > laughsAt) {
        laughsAt = rained + randomFloat(1, 2);
        delight();
    }
    if (rained > lasts) fly(false);
}

/// Somebody who is seen enjoys it.
void RainCloud::delight() {
    Rect view = mainCamera()->view();
    auto all = findAll<Creature>();
    std::erase_if(all, [&](auto& one) { return one->isCarried() || one->isEating() || !view.holds(one->middle()); });
    if (!all.empty()) randomOf(all)->laugh();
}

void RainCloud::answer() {
    if (!isFlying) fly(!isOverSun);
}

void RainCloud::fly(bool toSun) {
    isFlying = true;
    isOverSun = toSun;
    rained = laughsAt = 0;
    findFirst<WorldCamera>()->darken(toSun);
    toSun ? World::loop(storm, object()) : rain->stop();
    move(this, {toSun ? sun->position().x : home, position().y}, 1).ease(Ease::sineInOut).then([this] {
        isFlying = false;
        isOverSun ? rain->play() : World::endLoop(storm, object());
    });
}

}  // namespace farm
