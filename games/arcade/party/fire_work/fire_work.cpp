#include "games/arcade/party/fire_work/fire_work.h"

#include <cmath>
#include <numbers>

#include "core/back/back_button.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
#include "engine/palette.h"
#include "engine/touch.h"

namespace fire_work {

constexpr float half = 1.2f;  ///< of a picture that is not enlarged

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
    float size = display.size * room;
    constexpr float backButton = 1.7f;
    Rect sky = mainCamera()->view().shrunk(1.35f * size);  // none is cut off
    sky.min.x += backButton;
    paint(sky.nearest(besideOthers(sky.nearest(rocket->position() + Vec2{0, 0.5f}), size)),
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
    stopCalls(&FireWorkManager::launch);  // the sky is free for the last ones
    largest->show();
    Vec2 place = largest->position();
    largest->setPosition(place - Vec2{0, 8});
    play(AudioClip("boing-low"));
    co_await move(largest, place, rising).ease(Ease::backOut);
    std::vector<Ref<Object>> one{largest};
    std::function<void(Ref<Object>)> part = [this](Ref<Object> rocket) { takeOff(rocket); };
    co_await get<TouchEach>()->go(one, part);
    co_await until([this] { return isLargestUp; });
    co_await seconds(3);
    co_await run(drawInTheSky());
}

void FireWorkManager::takeOff(Ref<Object> rocket) {
    constexpr Vec2 sky{0, 2.1f};
    constexpr float size = 2.3f, head = 0.4f;  // that part of a pet lies above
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

/// Dark and quiet for once, again and again.
Routine FireWorkManager::drawInTheSky() {
    isDrawing = true;
    for (;;) {
        std::vector<Vec2> line;
        co_await run(followFinger(line));
        co_await run(sendUp(line));
    }
}

/// Sparks hang where it was. It can lift and go on for a moment; a child that only looks on sees a heart.
Routine FireWorkManager::followFinger(std::vector<Vec2>& line) {
    constexpr float apart = 0.2f, pause = 0.8f, patience = 14, low = -2.2f;
    constexpr size_t shortest = 8;
    std::vector<Vec2> heart;
    for (float turn = 0; turn <= 360; turn += 12) {
        float x = std::sin(turn * std::numbers::pi_v<float> / 180), y = std::cos(turn * std::numbers::pi_v<float> / 180);
        heart.push_back({2.2f * x * x * x, 1.8f * y - 0.7f * (2 * y * y - 1) - 0.3f * (4 * y * y * y - 3 * y) + 1.2f});
    }
    auto trail = copyAt(sparks, {}, &launcher->object())->get<SparkPicture>();
    trail->across = 7;
    drawingHand->doMoveAlongPath(heart);
    for (float rested = 0, waited = 0; line.size() < shortest || rested < pause; rested += frameSeconds()) {
        co_await nextFrame();
        for (auto& finger : playingFingers()) {
            Vec2 place = finger.position();
            rested = 0;
            if (place.y < low || (!line.empty() && distance(line.back(), place) < apart)) continue;
            drawingHand->killExistingAnimation();
            line.push_back(place);
            trail->add(place, colour(line.size() % 2 ? "sun-mid" : "blossom-mid"));
            playApart(AudioClip("sparkle"), 0.25f);
            pet->get<Figure>()->lookAt(trail);
        }
        if ((waited += frameSeconds()) > patience && line.size() < shortest) line = heart;
    }
    drawingHand->killExistingAnimation();
    trail->rainDown();
}

/// As large as the sky, whatever size it was.
Routine FireWorkManager::sendUp(const std::vector<Vec2>& line) {
    constexpr Vec2 sky{0, 1.9f}, room{9, 4.3f};
    constexpr float fine = 0.3f, small = 0.4f;
    constexpr int large = 9;  // sparks in a row: so each of them is larger
    Rect around = Rect::around(line[0], {0.1f, 0.1f});
    for (auto& point : line) around = around.with({point, point});
    float size = std::min({room.x / around.size().x, room.y / around.size().y, 3.f});
    std::vector<Vec2> points;
    for (size_t i = 0; i < line.size(); i++) {
        Vec2 from = (line[i ? i - 1 : 0] - around.middle()) * size, to = (line[i] - around.middle()) * size;
        float steps = std::ceil(distance(from, to) / fine);
        bool isNewLine = distance(from, to) > 4 * size * fine;  // the finger was lifted
        for (float step = isNewLine ? steps : 1; step <= steps; step++) points.push_back(mix(from, to, step / steps));
    }
    play(AudioClip("firework-launch"));
    pet->play("gasp");
    co_await seconds(0.9f);
    play(AudioClip("firework-bang"), {.overlaps = true});
    lightUp(sky, {1, 0.8f, 0.4f});
    std::function<void(SparkPicture&)> drawing = [&](SparkPicture& light) {
        light.life = 4;
        light.across = large;
        light.paint(points);
    };
    hang(sky, 1, drawing);
    pet->play("happy");
    for (auto& one : friends) one->get<Animator>()->play("dance");
    float beside = mainCamera()->view().max.x - 0.6f - small * room.x / 2;
    for (float x : {-beside, beside}) {  // two small ones follow it
        co_await seconds(0.5f);
        play(AudioClip("firework-bang"), {.overlaps = true});
        if (beside > room.x / 2 + small * room.x / 2) hang({x, sky.y + 0.3f}, small, drawing);
    }
    co_await seconds(2.2f);
}

/// Sky and town shine in the colour of the burst.
void FireWorkManager::lightUp(Vec2 place, Colour colour) {
    auto light = copyAt(glare, place, this)->get<Particles>();
    constexpr float gentle = 0.2f;  // the sky stays dark behind the figures
    colour.a = gentle;
    light->tints = {colour};
}

/// As far aside as two pictures need.
Vec2 FireWorkManager::besideOthers(Vec2 place, float size) const {
    for (auto& other : findAll<SparkPicture>()) {
        Vec2 away = place - other->position();
        float near = half * (size + other->object().localScale().x);
        if (other->object().localScale().y < 0 || std::abs(away.x) >= near || std::abs(away.y) >= near) continue;
        place.x = other->position().x + (away.x < 0 ? -near : near);
    }
    return place;
}

/// Of two pictures over each other neither could be read: the earlier one rains down.
void FireWorkManager::makeRoom(Vec2 place, float size) {
    for (auto& other : findAll<SparkPicture>()) {
        Vec2 away = other->position() - place;
        float near = half * (size + other->object().localScale().x);
        bool isMirrored = other->object().localScale().y < 0;
        if (std::abs(away.x) < near && (isMirrored || std::abs(away.y) < near)) other->rainDown();
    }
}

void FireWorkManager::paint(Vec2 place, const Picture& picture, float size, int across, float from) {
    hang(place, size, [&](SparkPicture& light) {
        if (across > 0) light.across = across;
        light.paint(picture, from);
    });
}

/// The water shows it once more, flat and faint.
void FireWorkManager::hang(Vec2 place, float size, const std::function<void(SparkPicture&)>& light) {
    constexpr float flat = 0.3f, faint = 0.3f;
    constexpr int beforeWater = 110;
    float water = shore->position().y;
    makeRoom(place, size);
    for (bool isMirrored : {false, true}) {
        Vec2 at = isMirrored ? Vec2{place.x, water - (place.y - water) * flat} : place;
        auto picture = copyAt(sparks, at, &launcher->object())->get<SparkPicture>();
        picture->object().setLocalScale(isMirrored ? Vec2{size, -size * flat} : Vec2{size, size});
        if (isMirrored) {
            picture->colour.a = faint;
            shiftOrder(picture, beforeWater);
        }
        light(*picture);
    }
}

// ---- Fingers

void FireWorkManager::frame() {
    constexpr float patience = 5, low = -1.2f, high = 3;
    if (isDrawing || standstill.count() < patience) {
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
