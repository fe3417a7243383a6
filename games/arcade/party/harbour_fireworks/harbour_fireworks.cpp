#include "games/arcade/party/harbour_fireworks/harbour_fireworks.h"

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

/// The rocket that has come last into the middle of the view.
HelpingHand::Move HarbourFireworks::nextMove() {
    constexpr Rect inSight{{-5.5f, -1.2f}, {5.5f, 3}};
    std::vector<Ref<Object>> rockets;
    for (auto& rocket : findAll<Rocket>())
        if (inSight.holds(rocket->position())) rockets.insert(rockets.begin(), rocket);
    return {help->keepTo(rockets)};
}

}  // namespace harbour_fireworks
