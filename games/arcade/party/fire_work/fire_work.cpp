#include "games/arcade/party/fire_work/fire_work.h"

#include "core/back/back_button.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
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
    constexpr float underWay = -0.8f;                                 // so are the first ones, to be touched at once
    float goal = std::clamp(boat.x + randomFloat(-1.5f, 1.5f), backButton - edge, edge);
    auto rocket = launcher->rocketSpawn(randomInt(0, 2), {boat.x, launches <= 2 ? underWay : hidden}, {goal, above});
    rocket->get<MoveObject>()->speed = 1.7f;  // none overtakes another
}

void FireWorkManager::admire(Ref<Rocket> rocket) {
    constexpr float burstsOnTheWay = 24;
    constexpr int starsOfABurst = 5;
    float way = std::min(0.99f, static_cast<float>(++bursts) / burstsOnTheWay);
    Journey::getAllOn(way);
    float room = std::clamp(mainCamera()->view().size().x / 18, 0.7f, 1.f);  // a tablet shows two side by side, too
    auto& display = displays[static_cast<size_t>(way * static_cast<float>(displays.size()))];
    float size = display.size * room, half = 1.35f * size;  // none is cut off
    paint(mainCamera()->view().shrunk(half).nearest(rocket->position() + Vec2{0, 0.5f}),
          display.pictures[static_cast<size_t>(bursts) % display.pictures.size()], size);
    lightUp(rocket->position(), rocket->isSpecial ? Colour{} : rocket->blastColour);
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
    guest->show();  // only now it knows its place on this screen
    Vec2 place = guest->position();
    stars->hide();  // the next one comes when the cloud is free; bursts go on meanwhile
    guest->setPosition(stars->position());
    guest->get<Animator>()->play("happy");
    co_await jump(guest, place, 1.5f, 1, 0.9f);
    stars->clear();
    if (met < friends.size()) {
        stars->show(portraits[met]);
        stars->object().show();
    }
    guest->get<Animator>()->play("dance");
    pet->play("happy");
    if (met == friends.size()) run(launchLargest());
}

/// It stands at the shore until a finger lights it.
Routine FireWorkManager::launchLargest() {
    constexpr float rising = 0.8f;
    largest->show();
    Vec2 place = largest->position();
    largest->setPosition(place - Vec2{0, 8});
    play(AudioClip("boing-low"));
    co_await move(largest, place, rising).ease(Ease::backOut);
    std::vector<Ref<Object>> one{largest};
    std::function<void(Ref<Object>)> part = [this](Ref<Object> rocket) { takeOff(rocket); };
    co_await get<TouchEach>()->go(one, part);
    co_await until([this] { return isLargestUp; });
    co_await seconds(2);
    co_await run(celebrate());
}

void FireWorkManager::takeOff(Ref<Object> rocket) {
    constexpr Vec2 sky{0, 1.6f};
    constexpr float size = 2.9f, head = 0.4f;  // that part of a pet lies above
    constexpr int fine = 32;
    play(AudioClip("firework-launch"));
    pet->play("gasp");
    move(rocket, {sky.x, 8}, 1).ease(Ease::quadIn).then([this, rocket, sky] {
        rocket->hide();
        play(AudioClip("firework-bang"), {.overlaps = true});
        lightUp(sky, {1, 0.8f, 0.4f});
        paint(sky, faces.at(GameManager::instance->petCareCharacterId), size, fine, head);
        isLargestUp = true;
        pet->play("happy");
        for (auto& one : friends) one->get<Animator>()->play("dance");
    });
}

/// Every rocket that now rises bursts by itself, high above the dance.
Routine FireWorkManager::celebrate() {
    constexpr int volleys = 7;
    constexpr float across[] = {-0.8f, 0.3f, -0.25f, 0.85f};  // none bursts over the last one
    isCelebrating = true;
    float edge = mainCamera()->view().max.x - 2.5f;
    for (int i = 0; i < volleys; i++) {
        Vec2 sky{edge * across[i % std::size(across)], randomFloat(1.2f, 3)};
        launcher->rocketSpawn(i % 2, sky, sky + Vec2{0, 1})->fireWorkBlast();
        pet->play("happy");
        co_await seconds(0.9f);
    }
    isCelebrating = false;
}

/// Sky and town shine in the colour of the burst.
void FireWorkManager::lightUp(Vec2 place, Colour colour) {
    auto light = copyAt(glare, place, this)->get<Particles>();
    constexpr float gentle = 0.2f;  // the sky stays dark behind the figures
    colour.a = gentle;
    light->tints = {colour};
}

/// Of two pictures over each other neither could be read: the earlier one rains down.
void FireWorkManager::makeRoom(Vec2 place, float size) {
    constexpr float half = 1.2f;
    for (auto& other : findAll<SparkPicture>()) {
        Vec2 away = other->position() - place;
        float near = half * (size + other->object().localScale().x);
        bool isMirrored = other->object().localScale().y < 0;
        if (std::abs(away.x) < near && (isMirrored || std::abs(away.y) < near)) other->rainDown();
    }
}

/// The water shows it once more, flat and faint.
void FireWorkManager::paint(Vec2 place, const Picture& picture, float size, int across, float from) {
    constexpr float flat = 0.3f, faint = 0.3f;
    constexpr int beforeWater = 110;
    float water = shore->position().y;
    makeRoom(place, size);
    for (bool isMirrored : {false, true}) {
        Vec2 at = isMirrored ? Vec2{place.x, water - (place.y - water) * flat} : place;
        auto light = copyAt(sparks, at, &launcher->object())->get<SparkPicture>();
        light->object().setLocalScale(isMirrored ? Vec2{size, -size * flat} : Vec2{size, size});
        if (across > 0) light->across = across;
        if (isMirrored) {
            light->colour.a = faint;
            shiftOrder(light, beforeWater);
        }
        light->paint(picture, from);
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
