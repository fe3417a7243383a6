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
constexpr float lasting = 7;  ///< seconds that the greatest picture hangs in the sky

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
    Vec2 place = sky.nearest(besideOthers(sky.nearest(rocket->position() + Vec2{0, 0.5f}), size));
    size_t turn = static_cast<size_t>(bursts);
    if (drawings.empty())
        hang(place, size, [&](SparkPicture& light) { light.paint(display.pictures[turn % display.pictures.size()]); });
    else
        paintDrawing(turn % drawings.size(), place, 0.85f * size, 2.4f);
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
    if (met < friends.size()) co_return;
    co_await run(burstTheRest());
    run(drawInTheSky());
}

/// Dark and quiet for once, until all that the child has drawn lights up the night; again and again.
Routine FireWorkManager::drawInTheSky() {
    constexpr int burstsOfDrawings = 8;
    for (;;) {
        isDrawing = true;
        drawings.clear();
        while (drawings.size() < 2) {
            std::vector<Vec2> line;
            co_await run(followFinger(line));
            co_await run(sendUp(line));
        }
        isDrawing = false;
        int enough = bursts + burstsOfDrawings;
        every(0, 0.7f, &FireWorkManager::launch);
        co_await until([this, enough] { return bursts >= enough; });
        co_await run(burstTheRest());
        co_await run(launchLargest());
        co_await run(celebrate());
    }
}

/// The sky is free for what comes next.
Routine FireWorkManager::burstTheRest() {
    constexpr float shore = -1;
    stopCalls(&FireWorkManager::launch);
    for (auto& rocket : findAll<Rocket>()) {
        if (!rocket || !rocket->object().isActive()) continue;  // its neighbour has set it off
        bool isSeen = rocket->position().y > shore && rocket->position().y < mainCamera()->view().max.y;
        isSeen ? rocket->fireWorkBlast() : rocket->object().destroy();
        co_await seconds(0.2f);
    }
    co_await seconds(1.5f);
}

/// It stands at the shore until a finger lights it.
Routine FireWorkManager::launchLargest() {
    constexpr float rising = 0.8f;
    isLargestUp = false;
    largest->show();
    Vec2 place = largest->position();
    largest->setPosition(place - Vec2{0, 8});
    play(AudioClip("boing-low"));
    co_await move(largest, place, rising).ease(Ease::backOut);
    std::vector<Ref<Object>> one{largest};
    std::function<void(Ref<Object>)> part = [this](Ref<Object> rocket) { takeOff(rocket); };
    co_await get<TouchEach>()->go(one, part);
    co_await until([this] { return isLargestUp; });
}

/// As long as the great picture hangs there, gold rains over the boats, and from wherever a finger comes down.
Routine FireWorkManager::celebrate() {
    constexpr float low = -1.5f, apart = 0.6f;
    constexpr Vec2 aboveBoat{0, 2.2f};
    float next = 0;
    for (float time = 0; time < lasting; time += frameSeconds()) {
        co_await nextFrame();
        if (time >= next) {
            next += apart;
            rainGold(boats[launches++ % boats.size()]->position() + aboveBoat);
        }
        for (auto& finger : playingFingers()) {
            if (!finger.isNew || finger.position().y < low) continue;
            rainGold(finger.position());
            play(AudioClip("firework-bang"), {.overlaps = true});
            for (auto& one : friends) one->get<Animator>()->play("happy");
        }
    }
}

void FireWorkManager::rainGold(Vec2 place) {
    constexpr float size = 1.5f;
    auto gold = copyAt(launcher->fireworks.front(), place);
    gold->setLocalScale(size);
    for (auto& light : gold->allBelow<Particles>(true)) light->tints = {{1, 0.85f, 0.4f}};
}

/// The pet appears in the middle of the sky, and a drawing on each side.
void FireWorkManager::takeOff(Ref<Object> rocket) {
    constexpr Vec2 sky{0, 2.1f};
    constexpr float size = 2.3f, head = 0.4f;  // that part of a pet lies above
    constexpr int fine = 32;
    play(AudioClip("firework-launch"));
    pet->play("gasp");
    move(rocket, {sky.x, 8}, 1).ease(Ease::quadIn).then([this, rocket, sky, home = rocket->position()] {
        rocket->hide();
        rocket->setPosition(home);
        play(AudioClip("firework-bang"), {.overlaps = true});
        lightUp(sky, {1, 0.8f, 0.4f});
        hang(sky, size, [this](SparkPicture& light) {
            light.life = lasting;
            light.across = fine;
            light.paint(faces.at(GameManager::instance->petCareCharacterId), head);
        });
        for (size_t i = 0; i < drawings.size(); i++)
            after(0.5f + 0.5f * static_cast<float>(i), [this, i] { paintBeside(i, lasting - 1); });
        isLargestUp = true;
        pet->play("happy");
        for (auto& one : friends) one->get<Animator>()->play("dance");
    });
}

/// Sparks hang where it was. It can lift and go on for a moment; a child that only looks on sees a heart.
Routine FireWorkManager::followFinger(std::vector<Vec2>& line) {
    constexpr float apart = 0.2f, pause = 0.8f, patience = 14, low = -2.2f;
    constexpr size_t shortest = 8, longest = 900;  // of a child that scribbles on and on
    std::vector<Vec2> heart;
    for (float turn = 0; turn <= 360; turn += 12) {
        float x = std::sin(turn * std::numbers::pi_v<float> / 180), y = std::cos(turn * std::numbers::pi_v<float> / 180);
        heart.push_back({2.2f * x * x * x, 1.8f * y - 0.7f * (2 * y * y - 1) - 0.3f * (4 * y * y * y - 3 * y) + 1.2f});
    }
    Ref<SparkPicture> trail;
    drawingHand->doMoveAlongPath(heart);
    for (float rested = 0, waited = 0; line.size() < shortest || (line.size() < longest && rested < pause);
         rested += frameSeconds()) {
        co_await nextFrame();
        for (auto& finger : playingFingers()) {
            if (isResting(finger)) continue;
            Vec2 place = finger.position();
            rested = 0;
            if (place.y < low || (!line.empty() && distance(line.back(), place) < apart)) continue;
            drawingHand->killExistingAnimation();
            line.push_back(place);
            if (!trail) {
                trail = copyAt(sparks, {}, &launcher->object())->get<SparkPicture>();
                trail->across = 7;
            }
            trail->add(place, colour(line.size() % 2 ? "sun-mid" : "blossom-mid"));
            playApart(AudioClip("sparkle"), 0.25f);
            pet->get<Figure>()->lookAt(trail);
        }
        if ((waited += frameSeconds()) > patience && line.size() < shortest) line = heart;
    }
    drawingHand->killExistingAnimation();
    if (trail) trail->rainDown();
}

/// It fills the sky, and then stays at its side.
Routine FireWorkManager::sendUp(const std::vector<Vec2>& line) {
    constexpr Vec2 sky{0, 1.9f};
    constexpr float large = 2.5f, untilAllAreDrawn = 600;
    drawings.push_back(fitted(line));
    size_t number = drawings.size() - 1;
    play(AudioClip("firework-launch"));
    pet->play("gasp");
    co_await seconds(0.9f);
    play(AudioClip("firework-bang"), {.overlaps = true});
    lightUp(sky, {1, 0.8f, 0.4f});
    paintDrawing(number, sky, large, 3);
    pet->play("happy");
    for (auto& one : friends) one->get<Animator>()->play("dance");
    co_await seconds(2.2f);
    paintBeside(number, untilAllAreDrawn);
    co_await seconds(0.6f);
}

/// Whatever size it was. Where lines lie close together, some of their points are enough.
std::vector<Vec2> FireWorkManager::fitted(const std::vector<Vec2>& line) {
    constexpr Vec2 room{2.9f, 1.72f};
    constexpr float fine = 0.12f;
    Rect around = Rect::around(line[0], {0.1f, 0.1f});
    for (auto& point : line) around = around.with({point, point});
    float size = std::min({room.x / around.size().x, room.y / around.size().y, 1.2f});
    std::vector<Vec2> points;
    for (size_t i = 0; i < line.size(); i++) {
        Vec2 from = (line[i ? i - 1 : 0] - around.middle()) * size, to = (line[i] - around.middle()) * size;
        float steps = std::ceil(distance(from, to) / fine);
        bool isNewLine = distance(from, to) > 10 * size * fine;  // the finger was lifted
        for (float step = isNewLine ? steps : 1; step <= steps; step++) {
            Vec2 point = mix(from, to, step / steps);
            if (std::ranges::none_of(points, [&](Vec2 other) { return distance(other, point) < 0.35f * fine; }))
                points.push_back(point);
        }
    }
    return points;
}

void FireWorkManager::paintDrawing(size_t number, Vec2 place, float size, float life) {
    constexpr int fine = 22;
    hang(place, size, [&](SparkPicture& light) {
        light.life = life;
        light.across = fine;
        light.paint(drawings.at(number));
    });
}

/// The first one on the left of what the middle shows, the second one on the right.
void FireWorkManager::paintBeside(size_t number, float life) {
    constexpr float middle = 3.1f, height = 1.6f, wide = 3.4f, largest = 1.9f;
    float room = mainCamera()->view().max.x - middle;
    Vec2 place{(middle + room / 2) * (number == 0 ? -1.f : 1.f), height};
    play(AudioClip("firework-bang"), {.overlaps = true});
    lightUp(place, {1, 0.6f, 0.8f});
    paintDrawing(number, place, std::min(largest, room / wide), life);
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
