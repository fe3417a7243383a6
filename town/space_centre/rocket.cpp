#include "town/space_centre/rocket.h"

#include "core/world/world.h"
#include "engine/animator.h"

namespace space_centre {

void SolarBatteryController::wink() { get<Animator>()->play("wink"); }

// ---- The rack

void BatteryController::started() {
    for (auto& cell : batteryDropPos) {
        cell->onCame.add(this, [this] { changed(); });
        cell->onLeft.add(this, [this] { changed(); });
    }
    changed();
}

std::vector<Ref<Movable>> BatteryController::battery() const {
    std::vector<Ref<Movable>> all;
    for (auto& cell : batteryDropPos)
        if (auto one = cell->first()) all.push_back(one);
    return all;
}

void BatteryController::changed() {
    batteryCount->text = std::to_string(battery().size());
    countBoard->colour = isEnough() ? green : red;
    stopCalls(&BatteryController::slide);
    after(0.5f, &BatteryController::slide);
}

/// Each by one cell; what has moved lets the next ones follow.
void BatteryController::slide() {
    for (size_t i = batteryDropPos.size() - 1; i > 0; i--) {
        auto from = batteryDropPos[i - 1], to = batteryDropPos[i];
        auto one = from->first();
        if (!one || to->first()) continue;
        Vec2 way = from->position() - to->position();
        one->putInto(*to);
        one->setPosition(to->position() + way);
        moveLocal(one, {}, 0.25f);
    }
}

void BatteryController::RemoveBattery(Ref<Object> to) { run(spend(to)); }

Routine BatteryController::spend(Ref<Object> to) {
    for (int i = 0; i < needed; i++) {
        auto all = battery();
        if (all.empty()) co_return;
        auto seen = copyLooks(all[0], this);
        seen->setPosition(all[0]->position());
        moveToLayer(seen, Layer("layerondrag"));
        all[0]->destroy();
        jump(seen, to->position(), 1, 1, 0.6f).then([seen] { seen->destroy(); });
        co_await seconds(0.5f);
    }
}

// ---- Rockets

void SpaceRocketMove::setFlying(bool isFlying) {
    fire->setShown(isFlying);
    dropOnRocket->open(!isFlying);
}

void RocketPlatformController::started() { after(0, &RocketPlatformController::park); }

/// Once the town is as it was left: whoever sits in a rocket is not left above the clouds.
void RocketPlatformController::park() {
    shuffle(rocketList);
    std::ranges::stable_partition(rocketList, [](auto& one) { return bool(one->pilot()); });
    for (auto& one : rocketList) one->setPosition(rocketUpPos->position());
    lastUsedRocket = rocketList[0];
    lastUsedRocket->setPosition(rocketDownPos->position());
}

void RocketPlatformController::heard(const AudioClip& clip) { World::soundFrom(clip, position()); }

void RocketPlatformController::answer() {
    if (isBusy() || !lastUsedRocket) return;
    if (batteryController->isEnough()) {
        flight = run(launch());
        return;
    }
    heard(hungry);
    lastUsedRocket->get<Animator>()->play("rumble");
    solarPanel->wink();
}

Routine RocketPlatformController::launch() {
    auto leaving = lastUsedRocket;
    leaving->setFlying(true);
    leaving->get<Animator>()->play("tap");
    heard(rocketLaunch);
    batteryController->RemoveBattery(leaving);
    for (auto& lamp : glowLight) {
        lamp->show();
        heard(flotingLightSound);
        co_await seconds(rocketFlyTime);
    }
    co_await move(leaving, rocketUpPos->position(), 5).ease(Ease::cubicIn);
    for (auto& lamp : glowLight) lamp->hide();

    std::vector<Ref<SpaceRocketMove>> others;
    for (auto& one : rocketList)
        if (one != leaving) others.push_back(one);
    lastUsedRocket = randomOf(others);
    if (auto pilot = leaving->pilot()) pilot->putInto(*lastUsedRocket->dropOnRocket);
    leaving->setFlying(false);
    leaving->get<Animator>()->play("idle");
    lastUsedRocket->setFlying(true);
    co_await move(lastUsedRocket, rocketDownPos->position(), 3);
    lastUsedRocket->setFlying(false);
    lastUsedRocket->get<Animator>()->play("landed");
}

}  // namespace space_centre
