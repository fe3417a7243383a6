#include "games/search/starry_night/starry_night.h"

#include <array>

#include "core/drag/onlooker.h"
#include "core/game_frame/touch_each.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/motion/sprite_animation.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace starry_night {

constexpr int inFrontOfStars = 50, inFrontOfMoon = 600;
constexpr float monkeyMoves = 1;
constexpr size_t fewestStars = 3;  ///< in the first constellation; each further one has one more
constexpr float flyingSize = 0.46f;
constexpr std::array sizes{0.9f, 0.95f, 1.f, 1.f, 1.2f};  ///< of the constellations: the last one fills the sky

namespace {
/// Of somebody who has woken, as it flies in another constellation.
Ref<Object> flyingCopy(Ref<Object> picture, Ref<Object> parent) {
    auto made = copy(picture, parent);
    for (auto& collider : made->allBelow<Collider>()) collider->setOn(false);
    made->setLocalPosition({});
    shiftOrder(made, inFrontOfStars);
    return made;
}
}  // namespace

// ---- A star

void StarryNightTapOnStar::pressed() {
    if (GameManager::instance->disableClickOnScreen || isPointerOverInterface()) return;
    SceneManagerStarryNight::instance->starTapped();
    copyAt(GameManager::instance->particleEffect, position());
    SoundManager::instance->playButtonSound(0);
    object().getAbove<Constellation>()->activateNextStar(starId);

    get<Collider>()->setOn(false);
    for (auto& twinkle : object().allBelow<SpriteAnimation>()) {
        twinkle->stopRoutines();
        twinkle->remove();
    }
    motion::stopAll(this);
    scaleTo(this, 0.5f, 0.2f);
}

// ---- A constellation

void Constellation::created() {
    auto add = [this](const std::string& name, Vec2 place) {
        auto made = copy(objectTemplate("games/search/starry_night/" + name), &object());
        made->setLocalPosition(place);
        return made;
    };
    std::vector<Vec2> way{outline.back()};
    spaceShip = add("rocket", way.back());
    for (size_t i = 0, star = 1; i < outline.size(); i++) {
        way.push_back(outline[i]);
        if (i + 1 < star * outline.size() / stars) continue;
        star++;
        marks.push_back(add("mark", way.back())->get<Sprite>());
        allDottedLine.push_back(add("ahead", {})->get<LineDrawing>());
        allNormalLine.push_back(add("flown", {})->get<LineDrawing>());
        allDottedLine.back()->points = allNormalLine.back()->points = way;
        allStar.push_back(add("star", way.back())->get<Sprite>());
        allStar.back()->get<StarryNightTapOnStar>()->starId = static_cast<int>(allStar.size());
        way = {way.back()};
    }
    allDottedLine[0]->show();
    allStar[0]->show();
}

void Constellation::started() { SceneManagerStarryNight::instance->shapeItems.push_back(&item->object()); }

void Constellation::activateNextStar(int id) {
    play(SceneManagerStarryNight::instance->ufoSound);
    auto way = allNormalLine.at(id - 1)->points;
    for (Vec2& place : way) place = object().world()(place);
    motion::stopAll(spaceShip);
    if (isRocket) turnTo(spaceShip, (way.back() - way.front()).angle() - 90, 0.25f);
    follow(spaceShip, way, 0.9f).then([this, id] { onCompleteSpaceShipMovement(id); });
}

void Constellation::onCompleteSpaceShipMovement(int id) {
    allDottedLine.at(id - 1)->hide();
    allNormalLine.at(id - 1)->show();
    fade(shade, mix(0.36f, 0.7f, static_cast<float>(id) / static_cast<float>(allStar.size())), 0.6f);
    takeOver(id);
    if (id == static_cast<int>(allStar.size())) {
        run(lightUp());
    } else {
        allStar.at(id)->show();
        allDottedLine.at(id)->show();
    }
}

void Constellation::dance() { item->object().getBelow<Figure>()->get<Animator>()->play("happy"); }

Routine Constellation::lightUp() {
    play(SceneManagerStarryNight::instance->growSound, {.overlaps = true});
    fade(item, 1, 0.8f);
    fade(shade, 0, 0.8f);
    for (auto& star : allStar) {
        copyAt(GameManager::instance->particleEffect, star->position());
        fade(star, 0, 1);
    }
    for (auto& mark : marks) fade(mark, 0, 0.5f);
    for (auto& line : allNormalLine) fade(line, 0, 1);
    turnTo(spaceShip, 0, 0.25f);
    moveLocal(spaceShip, {spaceShip->localPosition().x, 10}, 2).ease(Ease::linear);
    item->get<Collider>()->setOn(true);
    cheerAll();
    co_await seconds(0.5f);
    dance();
    for (auto& one : helpers) one->getBelow<Figure>()->get<Animator>()->play("happy");
    co_await seconds(helpers.empty() ? 0.7f : 1.6f);
    if (helpers.empty()) co_await run(showOff());
    SceneManagerStarryNight::instance->moveMonkeyToNextPosition();
}

/// Who has woken plays with shooting stars until all of them are in the moon.
Routine Constellation::showOff() {
    play(SceneManagerStarryNight::instance->balloonFlySound, {.overlaps = true});
    dance();
    if (kicks)
        co_await run(kickStars());
    else
        co_await run(steerToStars());
    if (juggled > 0) juggle();
    co_await seconds(juggled > 0 ? 1.4f : 0.6f);
    item->object().setTurn(0);
}

/// The child leads it through the whole sky.
Routine Constellation::steerToStars() {
    constexpr float size = 0.62f, time = 0.5f;
    static constexpr std::array<Vec2, 5> places{
        {{0.52f, 0.4f}, {0.28f, -0.5f}, {-0.3f, -0.55f}, {-0.52f, 0.3f}, {-0.05f, 0.55f}}};
    Rect view = mainCamera()->view();
    std::vector<Ref<Object>> stars;
    for (Vec2 share : places) {
        auto star = copyAt(objectTemplate("games/search/starry_night/shooting"), view.max + Vec2{2, 2});
        move(star, view.middle() + share * view.size() / 2, time);
        stars.push_back(star);
    }
    scaleTo(item, size, time);
    co_await seconds(time);
    SceneManagerStarryNight::instance->help->hurry();
    std::function<void(Ref<Object>)> caught = [this](Ref<Object> star) { shootingStarCaught(star); };
    auto ride = item->get<Steered>()->catchAll(stars, caught);
    co_await ride;
}

/// It leaps at each star that the child touches.
Routine Constellation::kickStars() {
    constexpr float time = 0.4f, leap = 0.2f, near = 0.45f;
    static constexpr std::array<Vec2, 4> places{{{-3.9f, 1.9f}, {3.9f, -0.4f}, {-3.4f, -2.5f}, {1.2f, 3.4f}}};
    std::vector<Ref<Object>> stars;
    for (Vec2 place : places) {
        auto star = copy(objectTemplate("games/search/starry_night/shooting"), &object());
        star->setLocalPosition({});
        moveLocal(star, place, time).ease(Ease::backOut);
        stars.push_back(star);
    }
    scaleTo(item, 0.85f, time);
    co_await seconds(time);
    SceneManagerStarryNight::instance->help->hurry();
    std::function<void(Ref<Object>)> kick = [this](Ref<Object> star) {
        Vec2 place = star->localPosition();
        moveLocal(item, near * place, leap).ease(Ease::quadOut).then([this, star] { shootingStarCaught(star); });
    };
    auto kicking = SceneManagerStarryNight::instance->get<TouchEach>()->go(stars, kick);
    co_await kicking;
    co_await seconds(leap);
    moveLocal(item, {}, time);
}

void Constellation::shootingStarCaught(Ref<Object> star) {
    constexpr float seconds = 0.6f;
    auto moon = SceneManagerStarryNight::instance->moon;
    SoundManager::instance->playButtonSound(1);
    copyAt(GameManager::instance->particleEffect, star->position());
    if (turns) turnBy(item, 360, seconds).ease(Ease::sineInOut);
    dance();
    scaleTo(star, 0.4f, seconds);
    move(star, moon->position(), seconds).then([star, moon] {
        motion::punchScale(moon, {0.12f, 0.12f}, 0.3f);
        star->destroy();
    });
}

/// Stars go round above the head, one behind the other.
void Constellation::juggle() {
    for (int i = 0; i < juggled; i++) {
        auto ball = copy(objectTemplate("games/search/starry_night/ball"), &object());
        Vec2 left{-2.4f, 0.4f}, right{2.4f, 0.4f};
        ball->setLocalPosition(left);
        ball->setLocalScale(0);
        float delay = 0.16f * static_cast<float>(i);
        scaleTo(ball, 1, 0.15f).after(delay);
        number(0, 2, 1.4f,
               [=](float share) {
                   float leg = share < 1 ? share : share - 1;
                   Vec2 from = share < 1 ? left : right, to = share < 1 ? right : left;
                   ball->setLocalPosition(mix(from, to, leg) + Vec2{0, 11 * leg * (1 - leg)});
               })
            .after(delay)
            .then([ball] { ball->destroy(); });
    }
}

/// The last one goes into the moon, with all who have helped.
void Constellation::flyToMoon() {
    auto moon = SceneManagerStarryNight::instance->moon;
    play(SceneManagerStarryNight::instance->balloonFlySound, {.overlaps = true});
    helpers.push_back(&item->object());
    for (auto& one : helpers) {
        move(one, moon->position(), 0.6f);
        scaleTo(one, 0, 0.6f);
    }
}

void Constellation::letFly(const Constellation& awake, float time) {
    isRocket = false;
    for (auto& part : spaceShip->allBelow<Sprite>()) part->setOn(false);
    flyer = flyingCopy(&awake.item->object(), spaceShip);
    scaleTo(flyer, flyingSize, time).ease(Ease::sineInOut);
    Vec2 start = spaceShip->localPosition();
    auto tail = spaceShip->child("Tail");
    tail->hide();  // it would be a rod across the sky
    spaceShip->setPosition(awake.item->object().position());
    awake.item->object().setLocalScale(0);
    moveLocal(spaceShip, start, time).ease(Ease::sineInOut).then([tail] { tail->show(); });
}

void Constellation::callHelpers(const std::vector<Ref<Object>>& awake, float time) {
    constexpr float wideView = 17, small = 0.3f;
    bool hasRoom = mainCamera()->view().size().x > wideView;
    for (auto& picture : awake) {
        auto one = flyingCopy(picture, &object());
        one->setLocalPosition({0, 7});
        one->setLocalScale(hasRoom ? flyingSize : small);
        move(one, besideSky(helpers.size()), time).ease(Ease::sineInOut);
        helpers.push_back(one);
    }
}

/// Where helpers hide no star.
Vec2 Constellation::besideSky(size_t helper) const {
    constexpr float fromEdge = 1.3f;
    static constexpr std::array<Vec2, 3> places{{{-5.9f, 0.3f}, {7, -2.6f}, {7.4f, 0.9f}}};
    Vec2 place = places.at(helper);
    float most = mainCamera()->view().size().x / 2 - fromEdge;
    return position() + Vec2{std::clamp(place.x, -most, most), place.y};
}

void Constellation::takeOver(int id) {
    constexpr float time = 0.3f;
    auto next = static_cast<size_t>(id) / 2 - 1;
    if (id % 2 || next >= helpers.size()) return;
    std::swap(flyer, helpers[next]);
    helpers[next]->setParent(&object());
    move(helpers[next], besideSky(next), time);
    scaleTo(helpers[next], flyer->localScale().x, time);
    flyer->setParent(spaceShip);
    moveLocal(flyer, {}, time);
    flyer->getBelow<Figure>()->get<Animator>()->play("happy");
}

std::string Constellation::mistakeInScene() const {
    return outline.size() < fewestStars + sizes.size() ? "the outline is too coarse for its stars" : "";
}

// ---- The journey

void SceneManagerStarryNight::created() {
    cam = mainCamera();
    shuffle(items);
    for (size_t i = 0; i < objectPos.size(); i++) {
        items.at(i)->setPosition(objectPos[i]->position());
        items[i]->setLocalScale(sizes.at(i));
        items[i]->get<Constellation>()->stars = fewestStars + i;
        items[i]->get<Constellation>()->kicks = i % 2 == 1;
        items[i]->show();
    }
    hand->startPos = hand->endPos = items.at(0)->get<Constellation>()->allStar[0]->position() + Vec2{0.8f, -0.8f};
}

void SceneManagerStarryNight::started() {
    beginGame();
    run(enter());
}

Routine SceneManagerStarryNight::enter() {
    shiftOrder(spaceMonkey, 500);
    co_await moveLocal(spaceMonkey, {3.5f, spaceMonkey->localPosition().y}, 1.6f);
    move(cam, objectPos.at(0)->position(), 2.4f).after(0.3f);
    letMonkeyWait(0.7f).then([this] {
        if (!isStarTapped) hand->show();
    });
}

void SceneManagerStarryNight::starTapped() {
    isStarTapped = true;
    hideHint();
}

/// The star that is awake, once the view has come to rest there.
HelpingHand::Move SceneManagerStarryNight::nextMove() {
    if (counter == howManyItemWillAppear) return spaceMonkey->get<Steered>()->nextMove();
    if (auto& stars = get<TouchEach>()->waiting(); !stars.empty()) return {stars.front()};
    if (auto ride = items.at(counter)->get<Constellation>()->item->get<Steered>()->nextMove(); ride.thing) return ride;
    if (hand->object().isShown() || distance(cam->position(), objectPos.at(counter)->position()) > 0.1f) return {};
    for (auto& star : items.at(counter)->get<Constellation>()->allStar)
        if (star->object().isShown() && star->get<Collider>()->isOn()) return {star};
    return {};
}

/// Small, in its corner. The tween that is handed back ends when it is there.
Tween SceneManagerStarryNight::letMonkeyWait(float delay) {
    moveLocal(spaceMonkey, characterBelowPos->localPosition(), monkeyMoves).after(delay);
    return resizeMonkey(0.4f, delay);
}

Tween SceneManagerStarryNight::resizeMonkey(float scale, float delay) {
    return scaleTo(spaceMonkey, scale, monkeyMoves).after(delay).onStart([this] { play(shrinkSound, {.overlaps = true}); });
}

void SceneManagerStarryNight::moveMonkeyToNextPosition() {
    moveLocal(spaceMonkey, {3, 1.4f}, 1);
    resizeMonkey(1, 0);
    spaceMonkey->getBelow<Onlooker>()->cheer();
    counter++;
    copyAt(GameManager::instance->particleEffect, moon->position());
    punchScale(moon, {0.3f, 0.3f}, 0.8f);
    number(fillImage->fill, fillShare(), 0.5f, [this](float share) { fillImage->fill = share; });
    if (counter == howManyItemWillAppear) {
        items[counter - 1]->get<Constellation>()->flyToMoon();
        run(showAllCollectElement());
    } else {
        constexpr float travel = 1.3f;
        auto next = items[counter]->get<Constellation>();
        next->letFly(*items[counter - 1]->get<Constellation>(), travel);
        if (counter + 1 == howManyItemWillAppear) next->callHelpers(wokenBefore(counter - 1), travel);
        get<Journey>()->getOn(fillShare());
        move(cam, objectPos.at(counter)->position(), travel);
        letMonkeyWait(0.7f);
    }
}

std::vector<Ref<Object>> SceneManagerStarryNight::wokenBefore(int constellation) const {
    std::vector<Ref<Object>> all;
    for (int i = 0; i < constellation; i++) all.push_back(&items[i]->get<Constellation>()->item->object());
    return all;
}

/// The full moon comes into the middle. The child leads the monkey through the sky to all whom it has woken, and they dance
/// around the moon.
Routine SceneManagerStarryNight::showAllCollectElement() {
    constexpr float coming = 1.2f, flying = 0.7f, size = 0.58f;
    static constexpr std::array<Vec2, 5> places{{{-0.6f, 0.5f}, {0.75f, 0.5f}, {-0.72f, -0.55f}, {0.72f, -0.6f}, {0, -0.62f}}};
    co_await seconds(0.7f);
    play(growSound, {.overlaps = true});
    moveLocal(moon, {0, 1}, coming).ease(Ease::sineInOut);
    scaleTo(moon, 3.4f, coming).ease(Ease::sineInOut);
    co_await moveLocal(spaceMonkey, {0, 0.5f}, coming).ease(Ease::sineInOut);
    Rect view = mainCamera()->view();
    for (size_t i = 0; i < shapeItems.size(); i++) {
        auto& shape = shapeItems[i];
        shiftOrder(shape, inFrontOfMoon);
        shape->setPosition(moon->position());
        move(shape, view.middle() + places.at(i) * view.size() / 2, flying).ease(Ease::backOut);
        scaleTo(shape, size / shape->parent()->localScale().x, flying);
    }
    SoundManager::instance->playButtonSound(0);
    co_await seconds(flying);
    spaceMonkey->child("Wake")->show();
    help->hurry();
    std::function<void(Ref<Object>)> fetched = [this](Ref<Object> shape) { sendToMoon(shape); };
    auto ride = spaceMonkey->get<Steered>()->catchAll(shapeItems, fetched);
    co_await ride;
    co_await moveLocal(spaceMonkey, {0, 0.5f}, flying).ease(Ease::sineInOut);
    copyAt(objectTemplate("core/effects/confetti"), cam->position() + Vec2{0, 5});
    for (int round = 0; round < 3; round++) {
        for (size_t i = 0; i < objectPos.size(); i++) {
            items[i]->get<Constellation>()->dance();
            jump(shapeItems[i], shapeItems[i]->position(), 0.5f, 1, 0.5f).after(0.1f * static_cast<float>(i));
        }
        if (round == 0) closeCircle(3, 2);
        co_await seconds(1.6f);
    }
}

void SceneManagerStarryNight::sendToMoon(Ref<Object> shape) {
    auto which = std::ranges::find(shapeItems, shape) - shapeItems.begin();
    SoundManager::instance->playButtonSound(1);
    copyAt(GameManager::instance->particleEffect, shape->position());
    shape->getBelow<Figure>()->get<Animator>()->play("happy");
    turnBy(shape, 360, 0.6f);
    move(shape, pos.at(which), 0.6f).ease(Ease::backOut);
    spaceMonkey->getBelow<Onlooker>()->cheer();
}

std::string SceneManagerStarryNight::mistakeInScene() const {
    if (items.size() < objectPos.size()) return "there are more places than constellations";
    if (howManyItemWillAppear != static_cast<int>(objectPos.size())) return "each place needs to be played once";
    if (pos.size() != objectPos.size()) return "each picture needs a place at the end";
    return "";
}

}  // namespace starry_night
