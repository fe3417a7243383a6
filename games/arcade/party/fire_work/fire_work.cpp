#include "games/arcade/party/fire_work/fire_work.h"

#include "core/back/back_button.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace fire_work {

void FireWorkManager::started() {
    beginGame();
    letEachFingerHold();
    pet = copy(prefabPet, petPlace)->get<Pet>();
    pet->object().setLocalPosition({0, 0});
    pet->beChosen();
    pet->dress();
    stars->show(portraits[0]);
    Rocket::onBlast.listen(this, &FireWorkManager::admire);
    findFirst<DoubleTapToBack>()->destination.add(this, [] { GameManager::instance->goToScene("Menu", false); });
    every(0.2f, 0.7f, &FireWorkManager::launch);
}

void FireWorkManager::launch() {
    float edge = mainCamera()->view().max.x - 1.2f;
    Vec2 boat = boats[launches++ % boats.size()]->position();
    constexpr float hidden = -3.6f, above = 6.5f, backButton = 2.4f;  // none flies behind it
    float goal = std::clamp(boat.x + randomFloat(-1.5f, 1.5f), backButton - edge, edge);
    auto rocket = launcher->rocketSpawn(randomInt(0, 2), {boat.x, hidden}, {goal, above});
    rocket->get<MoveObject>()->speed = 1.7f;  // none overtakes another
}

void FireWorkManager::admire(Ref<Rocket> rocket) {
    constexpr float burstsOnTheWay = 24;  // past three shores
    constexpr int starsOfABurst = 5;
    Journey::getAllOn(static_cast<float>(++bursts) / burstsOnTheWay);
    rocket->burst->setLocalScale(2.1f);
    lightUp(*rocket);
    mirror(*rocket);
    after(0.2f, [this, from = rocket->position()] { setOffNeighbours(from); });
    if (met < friends.size() && !stars->isWhole()) {
        for (int i = 0; i < starsOfABurst; i++) stars->add(rocket->position());
        if (stars->isWhole()) run(comeDown());
    }
    pet->get<Figure>()->lookAt(rocket->burst);
    if (!pet->plays("gasp")) pet->play("gasp");
}

void FireWorkManager::setOffNeighbours(Vec2 from) {
    constexpr float reach = 2.8f, shore = -1;
    for (auto& rocket : findAll<Rocket>())
        if (rocket->position().y > shore && distance(rocket->position(), from) < reach) rocket->fireWorkBlast();
}

Routine FireWorkManager::comeDown() {
    co_await seconds(1.2f);
    auto& guest = friends[met++];
    Vec2 place = guest->position();
    stars->clear();
    if (met < friends.size())
        stars->show(portraits[met]);  // bursts go on meanwhile
    else
        stars->object().child("Cloud")->hide();
    guest->setPosition(stars->position());
    guest->show();
    guest->get<Animator>()->play("happy");
    co_await jump(guest, place, 1.5f, 1, 0.9f);
    guest->get<Animator>()->play("dance");
    pet->play("happy");
    if (met == friends.size()) run(launchLargest());
}

/// It waits for a finger as long as it is in sight.
Routine FireWorkManager::launchLargest() {
    constexpr float size = 3.6f, speed = 1.3f, highest = 2.6f;
    auto largest = launcher->rocketSpawn(0, {0, -5}, {0, 6.5f});
    largest->object().setLocalScale(size);
    largest->get<MoveObject>()->speed = speed;
    co_await until([largest] { return largest->burst || largest->position().y > highest; });
    if (!largest->burst) largest->fireWorkBlast();
    largest->burst->setLocalScale(5);
    co_await run(celebrate());
}

/// Every rocket that now rises bursts by itself, high above the dance.
Routine FireWorkManager::celebrate() {
    constexpr int volleys = 11;
    constexpr float across[] = {-0.8f, 0.3f, -0.25f, 0.85f};  // none bursts over the last one
    isCelebrating = true;
    float edge = mainCamera()->view().max.x - 2.5f;
    for (int i = 0; i < volleys; i++) {
        Vec2 sky{edge * across[i % std::size(across)], randomFloat(1.2f, 3)};
        launcher->rocketSpawn(i % 2, sky, sky + Vec2{0, 1})->fireWorkBlast();
        pet->play("happy");
        co_await seconds(0.6f);
    }
    isCelebrating = false;
}

/// Sky and town shine in the colour of the burst.
void FireWorkManager::lightUp(const Rocket& rocket) {
    auto light = copyAt(glare, rocket.position(), this)->get<Particles>();
    constexpr float gentle = 0.25f;  // the sky stays dark behind the figures
    Colour colour = rocket.isSpecial ? Colour{} : rocket.blastColour;
    colour.a = gentle;
    light->tints = {colour};
}

/// The water shows the burst once more, flat and faint.
void FireWorkManager::mirror(const Rocket& rocket) {
    constexpr float flat = 0.3f, faint = 0.4f;
    float water = shore->position().y;
    auto below =
        copyAt(rocket.blastPrefab, {rocket.position().x, water - (rocket.position().y - water) * flat}, &launcher->object());
    below->setLocalScale({1.5f, -1.5f * flat});
    shiftOrder(below, 110);
    for (auto& sparks : below->allBelow<Particles>()) {
        if (!rocket.isSpecial) sparks->tints = {rocket.blastColour};
        if (sparks->tints.empty()) sparks->tints = {{1, 1, 1}};
        for (auto& colour : sparks->tints) colour.a = faint;
    }
}

// ---- Fingers

void FireWorkManager::frame() {
    constexpr float patience = 5, low = -1.2f, high = 3;
    if (isCelebrating || standstill.count() < patience) {
        shown = nullptr;
    } else if (!shown || !shown->object().isActive() || shown->position().y > high) {
        shown = nullptr;
        for (auto& rocket : findAll<Rocket>())
            if (Vec2 at = rocket->position(); at.y > low && at.y < 1 && std::abs(at.x) < 5.5f) shown = rocket;
    }
    pointer->setShown(bool(shown));
    if (shown) pointer->setPosition(shown->position() + Vec2{0.2f, -0.4f});
}

}  // namespace fire_work
