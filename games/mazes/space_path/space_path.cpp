#include "games/mazes/space_path/space_path.h"

#include "core/analytics/analytics_manager.h"
#include "core/drag/drag.h"
#include "core/drag/joins_in.h"
#include "core/game_manager/game_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/touch.h"
#include "games/mazes/way_through.h"

namespace space_path {

namespace {

constexpr int behindAll = -1000;                      ///< in the draw list
constexpr float farthest = 4.8f, besideEarth = 4.2f;  ///< from the middle, and what lies beyond it on a long phone
constexpr float mostStretched = 1.4f;

}  // namespace

// ---- The astronaut

void Astronaut::started() {
    playerStartPose = position();
    playerDefaultScale = object().localScale();
    playerCollider = get<Collider>();
    SpacePathManager::instance->player = this;
    auto flights = static_cast<size_t>(GameManager::instance->mazesSpacePlayCount);
    for (size_t i = 0; i < std::min(flights, companions.size()); i++) companions[i]->show();
}

void Astronaut::pressed() {
    auto& space = *SpacePathManager::instance;
    if (GameManager::instance->disableClickOnScreen || !space.canTapOnPlayer) return;
    isDown = true;
    Drag::onHeld(this);
    space.hideHint();
    space.hintArrow->leave();
    space.createLine();
}

void Astronaut::dragged() {
    if (isDown && !GameManager::instance->disableClickOnScreen) SpacePathManager::instance->continueCreateLine(0.1f);
}

void Astronaut::released() {
    if (!std::exchange(isDown, false) || !SpacePathManager::instance) return;
    if (isTouchLost() || GameManager::instance->disableClickOnScreen) return SpacePathManager::instance->removeLine();
    SpacePathManager::instance->movePlayer();
}

void Astronaut::frame() {
    sparks->setPosition(position());
    pullCompanions();
    if (!SpacePathManager::instance->isFlying()) return;
    wakeNeighbours();
    SpacePathManager::instance->follow(position());
}

/// Each hangs on to the one before it, and shrinks and grows with the astronaut.
void Astronaut::pullCompanions() {
    constexpr float halfBall = 0.9f, fastest = 0.3f, size = 0.6f;
    Vec2 ahead = position();
    float apart = halfBall * (object().localScale().y + object().localScale().y * size);
    for (auto& one : companions) {
        Vec2 gap = ahead - one->position();
        if (gap.length() > apart) one->setPosition(towards(one->position(), ahead - gap.direction() * apart, fastest));
        one->setLocalScale(object().localScale() * size);
        ahead = one->position();
        apart = 2 * halfBall * one->localScale().y;
    }
}

/// Whoever sleeps beside its way sees it pass.
void Astronaut::wakeNeighbours() {
    constexpr float near = 2.4f;
    for (auto& one : collidersInCircle(position(), near)) {
        auto sleeper = one->get<Animator>();
        if (!sleeper || sleeper->state() != "asleep") continue;
        sleeper->play("greet");
        play(greeting, {.overlaps = true});
    }
}

void Astronaut::contactBegan(Collider& other) {
    auto& space = *SpacePathManager::instance;
    auto isCalled = [&](std::string_view kind) { return other.name().find(kind) != std::string::npos; };
    if (other.isTrigger) {
        if (isCalled("star")) collect(&other.object());
        if (isCalled("Lost")) takeAlong(&other.object());
        return;
    }
    if (space.canTapOnPlayer || other.object().wholeGroup() == "UI") return;
    space.endFlight();
    motion::stopAll(this);
    other.get<Animator>()->play("tap");
    if (isCalled("black-hole")) {
        blackHole = &other.object();
        run(onBlackHoleCollide());
    } else if (isCalled("earth"))
        landOn(&other.object());
    else
        bumpInto(other);
}

void Astronaut::collect(Ref<Object> star) {
    auto& space = *SpacePathManager::instance;
    space.play(SpacePathManager::starTouched);
    copyAt(space.trail, star->position(), star);
    star->get<Collider>()->setOn(false);
    space.starCollectCounter++;
    move(star, space.starPos->position(), 0.5f).then([this, star] {
        SpacePathManager::instance->starText->text = GameManager::instance->getLocalizedNumber(++counter);
        punchScale(SpacePathManager::instance->starPos, {0.3f, 0.3f}, 0.4f);
        star->destroy();
    });
}

void Astronaut::takeAlong(Ref<Object> lost) {
    lost->get<Collider>()->setOn(false);
    lost->getBelow<Figure>()->get<Animator>()->play("happy");
    copyAt(objectTemplate("core/effects/hearts"), lost->position());
    play(greeting, {.overlaps = true});
    companions.push_back(lost);
    found = lost;
}

/// In it goes, turning, and out again where it came from.
Routine Astronaut::onBlackHoleCollide() {
    SpacePathManager::instance->play(SpacePathManager::blackHoleHit);
    pilot->play("scared");
    playerCollider->setOn(false);
    co_await move(this, blackHole->position(), 0.2f).ease(Ease::linear);
    scaleTo(this, 0, 1);
    co_await turnBy(this, 1080, 1);
    setPosition(playerStartPose);
    object().setTurn(0);
    scaleTo(this, playerDefaultScale, 1);
    co_await turnBy(this, 1080, 1);
    playerCollider->setOn(true);
    SpacePathManager::instance->awaitFinger();
}

void Astronaut::landOn(Ref<Object> earth) {
    auto& space = *SpacePathManager::instance;
    space.play(SpacePathManager::earthReached);
    Drag::onAccepted(this);
    space.starPos->hide();
    playerCollider->setOn(false);  // no meteor can hit it any more
    space.seeAll();
    scaleTo(this, object().localScale() / 3, 1).ease(Ease::linear);
    move(this, earth->position(), 1).ease(Ease::linear);
    space.after(1, &SpacePathManager::onCompleteARound);
}

/// It bounces off a little, so that the next flight can bump into the same thing.
void Astronaut::bumpInto(const Collider& obstacle) {
    SpacePathManager::instance->play(SpacePathManager::obstacleHit);
    Drag::onRefused(this);
    pilot->play("hit");
    spin();
    moveBy(this, (position() - obstacle.position()).direction() * 0.5f, 0.2f);
    Ref<Object> camera = &mainCamera()->object();
    motion::finishAll(camera);
    punch(camera, {0.5f, 0.5f}, 0.5f).then([] { SpacePathManager::instance->awaitFinger(); });
}

// ---- The flight

void SpacePathManager::play(Sound sound, PlayOptions options) const { ::play(audioClips.at(sound), options); }

int& SpacePathManager::savedLevel() { return GameManager::instance->gameData.currentLevelIndex; }
int& SpacePathManager::levelsPlayed() { return GameManager::instance->mazesSpacePlayCount; }

void SpacePathManager::started() {
    SoundManager::instance->playBackgroundMusic(bgSound, true);
    AnalyticsManager::instance->logEventSceneName();
    chooseLevel(levels.size());
    sky = copy(skies.at(levelId % skies.size()));
    shiftOrder(sky, behindAll);
    levelInstantiated = copy(levels[levelId]);
    useWidth();
    GameManager::instance->disableClickOnScreen = false;
    getSceneNumber();
    hintArrow->way = [this] { return wayHome(); };
    if (levelId == 0)
        hintArrow->showAt(player);
    else
        awaitFinger();
}

void SpacePathManager::awaitFinger() {
    seeAll().then([this] {
        canTapOnPlayer = true;
        if (!hand->object().isShown()) hintArrow->waitAt(player);
    });
}

void SpacePathManager::follow(Vec2 flight) {
    constexpr float closest = 0.6f, nearer = 0.012f, share = 0.1f;
    Ref<Object> camera = &mainCamera()->object();
    float size = camera->localScale().y;
    Vec2 whole = mainCamera()->view().size() / size;
    size = std::max(size - nearer, closest);
    camera->setLocalScale(size);
    Vec2 room = whole * (1 - size) / 2;
    Vec2 goal{std::clamp(flight.x, -room.x, room.x), std::clamp(flight.y, -room.y, room.y)};
    camera->setPosition(mix(camera->position(), goal, share));
}

Tween SpacePathManager::seeAll() {
    constexpr float back = 0.4f;
    Ref<Object> camera = &mainCamera()->object();
    scaleTo(camera, 1, back);
    return move(camera, Vec2{}, back);
}

/// Past everything that one could bump into.
std::vector<Vec2> SpacePathManager::wayHome() const {
    Ref<Object> earth = levelInstantiated->child(0);
    constexpr float halfBall = 0.9f;
    return wayThrough(player->position(), earth->position(), [&](Vec2 place, float room) {
        return std::ranges::none_of(collidersInCircle(place, halfBall + room), [&](auto& one) {
            return !one->isTrigger && one->objectPointer() != earth.get() && one->objectPointer() != player->objectPointer() &&
                   one->object().wholeGroup() != "UI";
        });
    });
}

/// On a long phone the way is longer, and all beside it larger.
void SpacePathManager::useWidth() {
    float stretch = std::clamp((mainCamera()->view().size().x / 2 - besideEarth) / farthest, 1.f, mostStretched);
    float growth = 1 + (stretch - 1) * 0.3f;
    auto place = [=](Ref<Object> thing) {
        thing->setLocalPosition(thing->localPosition() * Vec2{stretch, 1});
        thing->setLocalScale(thing->localScale() * growth);
    };
    place(levelInstantiated->child(0));
    for (Object* thing : levelInstantiated->child(1)->children()) place(thing);
    place(player);
    player->playerStartPose = player->position();
    player->playerDefaultScale = player->object().localScale();
}

void SpacePathManager::movePlayer() {
    bool isMereTap = lineRenderer->length() < 0.5f;
    if (isMereTap && starCollectCounter == 0) hand->showWay(player, levelInstantiated->child(1)->child(0));
    canTapOnPlayer = false;
    motion::stopAll(player);
    player->spin();
    player->pilot->play("fly");
    player->sparks->play();
    play(flying, {.loops = true});
    walk(player).then([this] {
        endFlight();
        awaitFinger();
    });
}

void SpacePathManager::endFlight() {
    player->pilot->play("idle");
    player->sparks->stop();
    hush(audioClips.at(flying));
    removeLine();
}

// ---- The end of a level

/// The earth comes close, and its people come to who has landed.
void SpacePathManager::onCompleteARound() {
    constexpr float approach = 0.7f, below = 7, small = 0.6f, near = 5;
    auto earth = levelInstantiated->child(0);
    move(earth, Vec2{0, -below}, approach).ease(Ease::sineIn);
    scaleTo(earth, near, approach).ease(Ease::quadIn);
    Vec2 place = gameEndCanvas->position();
    auto landing = landings.at(levelId % landings.size());
    landing->show();
    gameEndCanvas->show();
    gameEndCanvas->setPosition(place - Vec2{0, below});
    gameEndCanvas->setLocalScale(small);
    move(gameEndCanvas, place, approach).ease(Ease::sineOut);
    scaleTo(gameEndCanvas, 1, approach).ease(Ease::sineOut);
    after(approach, [=, this] {
        levelInstantiated->hide();
        if (isLastLevel())
            run(rideStars(landing));
        else
            JoinsIn::call();
    });
    run(scoreUpdate());
    sky->child("People")->hide();
    player->object().hide();
    for (auto& one : player->companions) one->hide();
    if (player->found) showFound();
}

/// Who was lost looks on from above.
void SpacePathManager::showFound() {
    constexpr float size = 1.3f;
    auto found = player->found;
    std::erase(player->companions, found);
    found->setParent(foundPlace, false);
    moveToLayer(found, Layer("UIDown"));
    found->setLocalPosition({});
    found->setLocalScale(size);
    found->show();
}

/// At the end all who live on the landings ride round Dara on stars.
Routine SpacePathManager::rideStars(Ref<Object> party) {
    constexpr float perFrame = 0.6f, besideView = 1.9f, height = 2.5f, below = 1, size = 0.65f, slower = 0.97f;
    constexpr int behindDara = 40, beforeDara = 60;
    Vec2 ring{std::min(mainCamera()->view().size().x / 2 - besideView, 8.f), height};
    for (auto& landing : landings)
        for (auto& guest : landing->allBelow<JoinsIn>(true)) riders.push_back(guest);
    scoreStars->hide();
    scoreText->object().hide();
    for (auto& rider : riders) {
        rider->setParent(party, false);
        rider->setLocalScale(size);
        copy(ridingStar, rider);
        shiftOrder(rider, beforeDara);
        rider->getBelow<Animator>()->play("dance");
    }
    float apart = 360 / static_cast<float>(riders.size()), away = 1.5f;
    for (float turn = 0;; turn += perFrame) {
        away *= slower;
        for (size_t i = 0; i < riders.size(); i++) {
            Vec2 place = turned({1 + away, 0}, turn + apart * static_cast<float>(i)) * ring - Vec2{0, below};
            bool wasBefore = riders[i]->localPosition().y < -below, isBefore = place.y < -below;
            if (wasBefore != isBefore) shiftOrder(riders[i], (beforeDara - behindDara) * (isBefore ? 1 : -1));
            riders[i]->setLocalPosition(place);
        }
        co_await nextFrame();
    }
}

/// Whoever is touched rides on, larger than before.
Routine SpacePathManager::greetRiders() {
    constexpr float larger = 1.35f;
    auto greet = [this](Ref<Object> rider) {
        copyAt(objectTemplate("core/effects/success"), rider->position());
        rider->getBelow<Animator>()->play("happy");
        scaleTo(rider, rider->localScale() * larger, 0.5f).ease(Ease::backOut);
        play(starTouched, {.overlaps = true});
    };
    co_await get<TouchEach>()->go(riders, greet);
    co_await seconds(1);
}

Routine SpacePathManager::scoreUpdate() {
    for (int i = 1; i <= starCollectCounter; i++) {
        co_await seconds(0.2f);
        scoreText->text = GameManager::instance->getLocalizedNumber(i);
        auto star = scoreStars->child(i - 1);
        star->setLocalPosition(turned({0, 3.7f}, ((starCollectCounter + 1) / 2.0f - i) * 28));
        star->show();
        scoreText->setPosition(star->position());
    }
    co_await seconds(1);
    if (isLastLevel()) co_await greetRiders();
    goOn(audioClips.at(buttonsSlide));
}

}  // namespace space_path
