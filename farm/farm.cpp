#include "farm/farm.h"

#include "core/world/creature.h"
#include "core/world/world.h"
#include "core/world/world_camera.h"
#include "engine/camera.h"
#include "engine/palette.h"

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

// ---- Ill and well

static Colour pale() { return mix(Colour{}, colour("mint-mid"), 0.55f); }

void Illness::begin() {
    feelsBad = true;
    get<Figure>()->colour = pale();
    get<Animator>()->raise("ill");
    for (auto& sign : signs) {
        motion::stopAll(sign);
        sign->show();
        scaleTo(sign, 1, 0.3f);
    }
}

void Illness::end() {
    if (!std::exchange(feelsBad, false)) return;
    get<Animator>()->lower("ill");
    number(0, 1, 0.8f, [this](float share) { get<Figure>()->colour = mix(pale(), Colour{}, share); });
    for (auto& sign : signs) scaleTo(sign, 0, 0.3f).then([sign] { sign->hide(); });
    after(randomFloat(again.x, again.y), &Illness::begin);
}

void Healing::started() {
    Component::after(after, [this] {
        auto who = get<Creature>();
        if (auto illness = get<Illness>()) illness->end();
        World::effectAt(objectTemplate("core/effects/hearts"), who->middle() + Vec2{0, 0.6f});
        World::soundFrom("complete-1", position());
        who->does("happy");
        who->say("happy");
        remove();
    });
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

// ---- The rain

void RainCloud::started() { home = position().x; }

void RainCloud::frame() {
    if (!isOverSun || isFlying) return;
    Plant::rainFrom(position(), 999);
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
    if (all.empty()) return;
    auto who = randomOf(all);
    who->does("giggle");
    who->say("laugh");
}

void RainCloud::answer() {
    if (!isFlying) fly(!isOverSun);
}

void RainCloud::fly(bool toSun) {
    isFlying = true;
    isOverSun = toSun;
    rained = laughsAt = 0;
    findFirst<WorldCamera>()->darken(toSun);
    toSun ? rain->play() : rain->stop();
    if (toSun) World::loop(storm, object());
    move(this, {toSun ? sun->position().x : home, position().y}, 1).ease(Ease::sineInOut).then([this] {
        isFlying = false;
        if (!isOverSun) World::endLoop(storm, object());
    });
}

}  // namespace farm
