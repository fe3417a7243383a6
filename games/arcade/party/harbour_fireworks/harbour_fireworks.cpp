#include "games/arcade/party/harbour_fireworks/harbour_fireworks.h"

#include "core/back/back_button.h"
#include "core/back/back_key.h"
#include "core/game_manager/game_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace harbour_fireworks {

void HarbourFireworks::started() {
    beginGame();
    letEachFingerHold();
    pet = copy(petTemplate, petPlace)->get<Pet>();
    pet->object().setLocalPosition({0, 0});
    pet->beChosen();
    pet->dress();
    Rocket::onBurst.listen(this, &HarbourFireworks::admire);
    constexpr const char* wayBack = "Menu";
    findFirst<DoubleTapToBack>()->destination.add(this, [] { GameManager::instance->goToScene(wayBack); });
    findFirst<GameBackKey>()->previousSceneName = wayBack;
    every(0.2f, 0.8f, &HarbourFireworks::launch);
}

/// To a place of its own in the sky, where its burst is whole and the back button covers nothing.
void HarbourFireworks::launch() {
    constexpr float hidden = -3.6f, aside = 2.4f, inwards = 0.8f, margin = 2.4f;
    float edge = mainCamera()->view().max.x - margin;
    Vec2 boat = randomOf(boats)->position();
    float goal = std::clamp(boat.x * inwards + randomFloat(-aside, aside), -edge, edge);
    launcher->launch(randomInt(0, 2), {boat.x, hidden}, {goal, randomFloat(1.8f, 3)});
}

void HarbourFireworks::admire(Ref<Rocket> rocket) {
    mirror(*rocket);
    pet->get<Figure>()->lookAt(rocket->burst);
    if (!pet->plays("gasp")) pet->play("gasp");
}

/// The water shows the burst once more, flat and faint.
void HarbourFireworks::mirror(const Rocket& rocket) {
    constexpr float flat = 0.3f, faint = 0.4f;
    float water = shore->position().y;
    auto below =
        copyAt(rocket.burstTemplate, {rocket.position().x, water - (rocket.position().y - water) * flat}, &launcher->object());
    below->setLocalScale(rocket.burst->localScale() * Vec2{1, -flat});
    shiftOrder(below, 110);
    for (auto& sparks : below->allBelow<Particles>()) {
        if (!rocket.isSpecial) sparks->tints = {rocket.colour};
        if (sparks->tints.empty()) sparks->tints = {{1, 1, 1}};
        for (auto& colour : sparks->tints) colour.a = faint;
    }
}

/// Nobody has touched it: at the end of its way it bursts by itself, a little smaller and without a bang.
void HarbourFireworks::burstLate() {
    constexpr float size = 0.8f;
    for (auto& rocket : findAll<Rocket>()) {
        if (rocket->get<MoveObject>()->isMoving) continue;
        rocket->flare();
        rocket->burst->setLocalScale(size);
        mirror(*rocket);
    }
}

// ---- Fingers

void HarbourFireworks::frame() {
    burstLate();
    constexpr float patience = 5, low = -1.2f, high = 3;
    if (standstill.count() < patience) {
        shown = nullptr;
    } else if (!shown || !shown->object().isActive() || shown->position().y > high) {
        shown = nullptr;
        for (auto& rocket : findAll<Rocket>())
            if (Vec2 at = rocket->position(); at.y > low && at.y < 1 && std::abs(at.x) < 5.5f) shown = rocket;
    }
    pointer->setShown(bool(shown));
    if (shown) pointer->setPosition(shown->position() + Vec2{0.2f, -0.4f});
}

}  // namespace harbour_fireworks
