#include "games/arcade/panda_slide/panda_slide.h"

#include <cmath>
#include <numbers>

#include "core/drag/joins_in.h"
#include "core/motion/zoom.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"

namespace panda_slide {

namespace {
constexpr float pace = 1.7f;  ///< what one step of speed is, in units a second
constexpr float small = 0.8f, large = 1.2f;

SceneManagerPandaSlide& game() { return *SceneManagerPandaSlide::instance; }
}  // namespace

// ---- The panda

void Panda::frame() {
    if (isPointerPressed()) flipCharacter();
}

void Panda::flipCharacter() {
    if (!stopMove) return;
    play(tapSound, {.overlaps = true});
    changeSide();
    somersault();
    game().playGame();
}

void Panda::changeSide() {
    constexpr Vec2 flipMultiplier{1, -1};
    object().setLocalScale(object().localScale() * flipMultiplier);
    object().setLocalPosition(object().localPosition() * flipMultiplier);
    for (auto& one : friends) punchScale(one, {-0.2f, 0.25f}, 0.5f);
}

/// Round its belly.
void Panda::somersault() {
    constexpr float seconds = 0.4f;
    constexpr Vec2 belly{0, 1};
    auto body = object().child(0);
    motion::number(body, 0, -360, seconds, [body, belly](float turn) {
        body->setLocalTurn(turn);
        body->setLocalPosition(belly - turned(belly, turn));
    });
}

void Panda::perform(const std::string& movement) {
    anim->play(movement);
    for (auto& one : friends)
        if (one->object().isShown()) one->play(movement);
}

/// It makes room behind it, so that a narrow view holds them all.
void Panda::welcome(size_t next) {
    constexpr float alone = -1, room = 1.5f;
    characterMove(alone + room * static_cast<float>(next + 1), 3);
    auto& one = friends.at(next);
    Vec2 seat = one->object().localPosition();
    one->object().show();
    one->object().setLocalPosition(seat + Vec2{-4, 5});
    moveLocal(one, seat, 0.7f).ease(Ease::quadIn);
    play(tapSound, {.overlaps = true});
    goOn();
}

void Panda::roll() {
    isRolling = true;
    for (auto& board : boards) board->show();
    goOn();
}

void Panda::contactBegan(Collider& other) {
    if (auto thing = other.get<Encounter>(); thing && other.isOn()) thing->onCollision(*this);
}

/// It grows with the first foods after each stumble.
void Panda::increaseSize() {
    characterSize += 0.05f;
    if (characterSize >= large) return;
    setCharacterSize(characterSize);
    setSpeed(animationSpeed + 0.15f);
    game().setOrthographicSize(0.25f);
}

void Panda::decreaseSize() {
    characterSize = small;
    setCharacterSize(small);
    setSpeed(1.5f);
    game().resetOrthographicSize();
}

void Panda::setCharacterSize(float size) { scaleTo(object().child(0), size, 1); }

void Panda::setSpeed(float speed) { animationSpeed = anim->speed = track->moveSpeed = speed; }

void Panda::characterMove(float endPos, float time) {
    goal = endPos;
    number(object().localPosition().x, endPos, time, [this](float x) {
        object().setLocalPosition({x, object().localPosition().y});  // it may change sides meanwhile
    }).ease(Ease::linear);
}

void Panda::goOn() {
    if (std::exchange(isHeldUp, false)) characterMove(goal, 2);
    perform(isRolling ? "panda_roll" : "panda_crawl");
}

void Panda::pauseCharacter() {
    stopMove = isHeldUp = true;
    motion::stopAll(this);
    game().pauseGame(true);
}

void Panda::pauseGameAfterCollisionObstacle() {
    stopMove = false;
    game().pauseGame(false);
}

void Panda::playGameAfterCollisionObstacle() {
    stopMove = true;
    game().playGame();
}

void Panda::complete() {
    if (object().localScale().y < 0) changeSide();
    stopMove = false;
    play(sleepSound);
    anim->speed = 1;
    perform("panda_exit");
}

// ---- The bamboo

void PassingStrip::started() {
    auto& sticks = object().children();
    stickLength = sticks.at(1)->localPosition().x - sticks.at(0)->localPosition().x;
}

void PassingStrip::frame() {
    if (stopMove) return;
    auto& sticks = object().children();
    for (auto& stick : sticks)
        stick->setLocalPosition(stick->localPosition() - Vec2{moveSpeed * hurry * pace * frameSeconds(), 0});
    Ref<Object> first = sticks.front();
    if (first->localPosition().x >= -stickLength) return;
    first->setLocalPosition(sticks.back()->localPosition() + Vec2{stickLength, 0});
    first->setIndex(static_cast<int>(sticks.size()) - 1);
    if (auto bamboo = first->get<PandaSlideBamboo>()) bamboo->resetBamboo();
}

void PandaSlideBamboo::started() {
    setRandomLeaf();
    firstTimeSetObstacle();
}

void PandaSlideBamboo::setRandomLeaf() {
    for (auto& leaf : allBambooLeaf) leaf->setShown(randomInt(0, 2) == 0);
}

/// The panda comes on the upper side. Food below teaches to change sides, food above to come back, and the first animal to
/// keep out of its way.
void PandaSlideBamboo::firstTimeSetObstacle() {
    if (layout == first) foodSpawnFirstTime(allDownSpawnPos);
    if (layout == second) {
        foodSpawnFirstTime(allUpperSpawnPos);
        auto obstacle = spawn(allObstaclePrefab.at(0), allUpperSpawnPos.back());
        obstacle->getBelow<PausePoint>()->pauseBool = true;
    }
    if (layout == random) spawnFoodAndObstacle();
}

void PandaSlideBamboo::foodSpawnFirstTime(const std::vector<Ref<Object>>& points) {
    for (int i : {0, 1}) {
        auto food = spawn(randomOf(allFoodPrefab), points.at(i));
        food->getBelow<PausePoint>()->pauseBool = i == 0;
    }
}

/// A row of food that changes sides now and then, and leads round the animals.
void PandaSlideBamboo::spawnFoodAndObstacle() {
    constexpr float apart = 1.3f;
    bool isBelow = randomInt(0, 2) == 1;
    for (size_t i = 0; i < allDownSpawnPos.size(); i++) {
        if (obstacleSpawnTrackId == 0 && randomInt(0, 2) == 1) {
            spawn(allObstaclePrefab.at(2 * game().placeOfJourney() + isBelow),
                  (isBelow ? allDownSpawnPos : allUpperSpawnPos).at(i));
            obstacleSpawnTrackId = 3;
            isBelow = !isBelow;
        }
        auto point = (isBelow ? allDownSpawnPos : allUpperSpawnPos).at(i);
        for (float aside : {-apart / 2, apart / 2}) {
            auto food = spawn(randomOf(allFoodPrefab), point);
            food->setLocalPosition({aside, 0});
            food->setLocalScale(small);
        }
        obstacleSpawnTrackId = std::max(0, obstacleSpawnTrackId - 1);
    }
}

Ref<Object> PandaSlideBamboo::spawn(Ref<Object> what, Ref<Object> point) {
    return allObstacle.emplace_back(copyAt(what, point->position(), point));
}

void PandaSlideBamboo::resetBamboo() {
    for (auto& one : allObstacle)
        if (one) one->destroy();
    allObstacle.clear();
    if (!game().isFull) spawnFoodAndObstacle();
}

void PandaSlideBamboo::carry(Ref<Object> trick) {
    constexpr float room = 3;
    for (auto& one : allObstacle)
        if (one && std::abs(one->position().x - position().x) < room) one->destroy();
    copyAt(trick, position(), &object());  // it goes by itself
}

// ---- What sits on it

void Sitter::started() {
    constexpr float outOfSight = 17;
    game().destroyEvent.listen(this, [this] {
        if (position().x > outOfSight)
            destroy();
        else
            destroyOut();
    });
}

void PandaSlideFood::onCollision(Panda& panda) {
    (isApple ? panda.appleCount : panda.orangeCount)++;
    get<Collider>()->setOn(false);
    shiftOrder(this, 20);
    move(this, panda.mouthPos->position(), 0.2f);
    scaleTo(this, 0, 0.2f).then([this, eater = Ref<Panda>(&panda)] {
        play(eatSound, {.overlaps = true});
        eater->bite();
        eater->increaseSize();
        hide();
    });
}

void PandaSlideFood::destroyOut() {
    get<Collider>()->setOn(false);
    shiftOrder(this, 20);
    jump(this, position() + Vec2{randomInt(0, 2) ? 3.f : -3.f, -15}, 10, 1, 1.5f).then([this] { destroy(); });
}

void Animal::onCollision(Panda& panda) {
    panda.pauseGameAfterCollisionObstacle();
    panda.perform(pandasFace());
    play(Sound);
    panda.decreaseSize();
    after(secondsToLeave(), [stopped = Ref<Panda>(&panda)] { stopped->playGameAfterCollisionObstacle(); });
    destroyOut();
}

void Animal::destroyOut() {
    get<Collider>()->setOn(false);
    if (auto zone = object().getBelow<SurprisePoint>()) zone->destroy();
    anim->play("leave");
    leave();
    after(secondsToLeave(), [this] { hide(); });
}

void PandaSlideGreenWorm::leave() {
    shiftOrder(this, -10);
    move(this, {-22, position().y}, secondsToLeave()).ease(Ease::linear);
}

void PandaSlideSnail::leave() {
    shiftOrder(this, 2000);
    object().setParent(nullptr);
    object().setTurn(-30);
}

void SurprisePoint::onCollision(Panda&) {
    object().parent()->get<Animator>()->play("surprised");
    destroy();
}

// ---- What the child sets off

void Trick::started() {
    game().destroyEvent.listen(this, [this] { scaleTo(this, 0, 0.4f); });
}

void Trick::onCollision(Panda& panda) {
    get<Collider>()->setOn(false);
    if (game().isFull) return;
    panda.pauseGameAfterCollisionObstacle();
    game().tapHand->show();
    isWaiting = true;
}

void Trick::frame() {
    if (isWaiting && isPointerPressed()) run(setOff());
}

Routine Trick::setOff() {
    isWaiting = false;
    game().tapHand->hide();
    play(sound);
    punchScale(this, {0.25f, -0.3f}, 0.5f);
    auto panda = game().panda;
    if (panda->object().localScale().y < 0) panda->changeSide();
    co_await happen(panda);
    scaleTo(this, 0, 0.4f).ease(Ease::backIn).then([this] { destroy(); });
    panda->playGameAfterCollisionObstacle();
}

Routine PullingRocket::happen(Ref<Panda> panda) {
    constexpr float faster = 5, seconds = 1.6f;
    panda->get<Collider>()->setOn(false);
    jet->show();
    object().setParent(panda);
    game().hurry(faster);
    shake(mainCamera(), {0.12f, 0.12f}, seconds);
    panda->goOn();
    co_await ::seconds(seconds);
    game().hurry(1);
    panda->get<Collider>()->setOn(true);
    co_await moveBy(this, {16, 6}, 0.7f).ease(Ease::quadIn);
}

void PausePoint::onCollision(Panda& panda) {
    if (!pauseBool) return;
    panda.pauseCharacter();
    destroy();
}

// ---- In the sky

bool Ride::areAllLit() const { return std::ranges::all_of(stars, isLit); }

void Ride::light(Ref<Object> star) {
    if (isLit(star)) return;
    star->child(0)->show();
    punchScale(star, {0.6f, 0.6f}, 0.5f);
    play(chime, {.overlaps = true});
}

bool Ride::isOutOfPatience() {
    waited += frameSeconds();
    if (waited > patience / 2 && !areAllLit()) game().tapHand->show();
    return waited > patience;
}

void Ride::lightPassed(float zero) {
    constexpr float reach = 18;
    for (auto& star : stars)
        if (std::abs(std::remainder((star->localPosition() - train->localPosition()).angle() - zero - train->localTurn(),
                                    360.f)) < reach)
            light(star);
}

float SunRide::fingerAngle() const { return (touchingFinger().position() - position()).angle(); }

void SunRide::pressed() {
    game().tapHand->hide();
    isHeld = true;
    before = fingerAngle();
}

void SunRide::dragged() {
    if (!isHeld) return;
    constexpr float fastest = 15;  // a finger across the middle does not throw them to the other side
    float now = fingerAngle(), step = std::clamp(std::remainder(now - before, 360.f), -fastest, fastest);
    before = now;
    if (step != 0) waited = 0;
    slide(step);
    speed = step / frameSeconds();
}

void SunRide::released() {
    isHeld = false;
    constexpr float push = 220, most = 400;
    speed = std::abs(speed) < push ? -push : std::clamp(speed, -most, most);
}

void SunRide::frame() {
    waited = !isHeld && std::abs(speed) > 1 ? 0 : waited + frameSeconds();
    if (waited > patience) released();  // a hand that only rests there holds nobody up
    if (isHeld) return;
    slide(speed * frameSeconds());
    speed *= std::exp(-1.6f * frameSeconds());
}

void SunRide::slide(float degrees) {
    train->setLocalTurn(train->localTurn() + degrees);
    lightPassed(90);
}

void FruitRide::pressed() {
    game().tapHand->hide();
    chooseNear(touchingFinger().position());
}

void FruitRide::frame() {
    if (isUp) return;
    if (isOutOfPatience() && !next) chooseNear(position());
    if (next) run(leap());
}

void FruitRide::chooseNear(Vec2 place) {
    Ref<Object> nearest;
    for (auto& star : stars)
        if (!isLit(star) && !(isUp && star == next) &&
            (!nearest || distance(star->position(), place) < distance(nearest->position(), place)))
            nearest = star;
    if (nearest) next = nearest;
}

Routine FruitRide::leap() {
    constexpr Vec2 heads{0, 3.1f};
    isUp = true;
    waited = 0;
    auto goal = next;
    Vec2 home = train->localPosition();
    play(bounce, {.overlaps = true});
    punchScale(fruit, {0.16f, -0.2f}, 0.5f);
    copyAt(juice, train->position());
    co_await moveLocal(train, goal->localPosition() - heads, 0.35f).ease(Ease::quadOut);
    light(goal);
    if (next == goal) next = nullptr;
    co_await moveLocal(train, home, 0.3f).ease(Ease::quadIn);
    punchScale(fruit, {0.12f, -0.15f}, 0.4f);
    isUp = false;
}

void MoonRide::pressed() {
    game().tapHand->hide();
    push();
}

void MoonRide::push() {
    constexpr float strength = 48, most = 190;
    waited = 0;
    play(swish, {.overlaps = true});
    speed = std::clamp(speed + (speed < 0 ? -strength : strength), -most, most);
}

void MoonRide::frame() {
    constexpr float weight = 390, drag = 0.1f, lowest = 8, highest = 82;
    float turn = train->localTurn();
    if (isOutOfPatience() && std::abs(turn) < lowest) push();
    speed -= (weight * std::sin(turn * std::numbers::pi_v<float> / 180) + drag * speed) * frameSeconds();
    turn += speed * frameSeconds();
    if (std::abs(turn) > highest) speed = 0;
    train->setLocalTurn(std::clamp(turn, -highest, highest));
    lightPassed(-90);
}

// ---- The game

void SceneManagerPandaSlide::started() {
    enterGame();
    play(entrySound);
    after(transitTime, &SceneManagerPandaSlide::transitScene);
}

void SceneManagerPandaSlide::transitScene() {
    SoundManager::instance->playBackgroundMusic(bgSound, true);
    defaultSize = askedSize = mainCamera()->size;
    allScene.at(0)->hide();
    allScene.at(1)->show();
    mainCamera()->object().setTurn(tilts.front());
    panda->goOn();
    panda->characterMove(-1, 5);
    bar->show();
}

void SceneManagerPandaSlide::stopMovement(bool enable) {
    for (auto& layer : strips) layer->stopMove = enable;
}

void SceneManagerPandaSlide::playGame() {
    stopMovement(false);
    tapHand->hide();
    panda->goOn();
    if (std::exchange(isFirstFill, true)) return filling.goOn();
    filling = number(0, 1, totalTime,
                     [this](float share) {
                         fillBar->fill = share;
                         travel(share);
                     })
                  .ease(Ease::linear)
                  .then([this] { onGameEnd(); });
}

/// Up, straight on, and down; in each new place a friend comes along.
void SceneManagerPandaSlide::travel(float share) {
    journey->getOn(share);
    constexpr float soon = 0.05f;
    if (share > soon && !panda->friends.front()->object().isShown()) panda->welcome(0);
    auto now = static_cast<size_t>(std::ranges::count_if(journey->begins, [share](float begin) { return share >= begin; }));
    if (now == place) return;
    place = now;
    float outOfSight = mainCamera()->view().size().x;
    for (auto& bamboo : findAll<PandaSlideBamboo>()) {
        bamboo->pole->picture = poles.at(place);
        if (bamboo->position().x > outOfSight) bamboo->resetBamboo();
    }
    turnTo(mainCamera(), tilts.at(place), 2).ease(Ease::sineInOut);
    if (place < panda->friends.size()) panda->welcome(place);
    if (tilts.at(place) > 0) panda->roll();
    if (place < rides.size())
        run(rideOnTheWay(rides.at(place - 1)));
    else
        layOutTrick();
}

/// On the first piece that the child does not see yet.
void SceneManagerPandaSlide::layOutTrick() {
    constexpr float outside = 3;
    Ref<PandaSlideBamboo> next;
    for (auto& bamboo : findAll<PandaSlideBamboo>())
        if (bamboo->position().x > mainCamera()->view().max.x + outside && (!next || bamboo->position().x < next->position().x))
            next = bamboo;
    if (next) next->carry(rocket);
}

void SceneManagerPandaSlide::hurry(float times) {
    stopMovement(times == 1);
    for (auto& layer : strips) layer->hurry = times;
}

void SceneManagerPandaSlide::pauseGame(bool isHandShow) {
    stopMovement(true);
    tapHand->setShown(isHandShow);
    panda->perform("panda_idle");
    filling.pause();
}

void SceneManagerPandaSlide::setOrthographicSize(float step) {
    askedSize += step;
    if (!isRiding && askedSize < defaultSize + 2) zoomTo(askedSize, 0.5f);
}

void SceneManagerPandaSlide::resetOrthographicSize() {
    askedSize = defaultSize;
    shakeTurn(mainCamera(), 2, 0.3f).then([this] { zoomTo(defaultSize, 1); });
}

void SceneManagerPandaSlide::zoomTo(float size, float seconds) {
    zoom.stop();
    zoom = ::zoomTo(mainCamera(), size, seconds).ease(Ease::linear);
}

void SceneManagerPandaSlide::onGameEnd() {
    isFull = true;
    destroyEvent();
    play(particleSound);
    leafParticle->show();
    after(2, &SceneManagerPandaSlide::afterGameComplete);
}

void SceneManagerPandaSlide::afterGameComplete() {
    pauseGame(false);
    bar->hide();
    panda->complete();
    run(rideAtTheEnd());
}

/// As long as something there is not awake.
Routine SceneManagerPandaSlide::enjoy(Ref<Ride> ride) {
    constexpr float wholeRide = 6.5f;
    isRiding = true;
    zoomTo(wholeRide, 0.4f);
    turnTo(mainCamera(), 0, 0.4f).ease(Ease::sineInOut);
    move(mainCamera(), ride->position(), 0.4f).ease(Ease::sineInOut);
    setBambooShown(false);
    bar->hide();
    ride->inSky->hide();
    ride->object().show();
    co_await scaleTo(ride, 1, 0.6f).ease(Ease::backOut);
    tapHand->show();
    co_await until([ride] { return ride->areAllLit(); });
    tapHand->hide();
    copyAt(objectTemplate("core/effects/confetti"), ride->position() + Vec2{0, 5});
    co_await seconds(1);
    ride->object().hide();
    ride->inSky->show();
    isRiding = false;
    setBambooShown(true);
}

Routine SceneManagerPandaSlide::rideOnTheWay(Ref<Ride> ride) {
    constexpr float friendLands = 0.9f;
    panda->stopMove = false;
    panda->get<Collider>()->setOn(false);  // no animal holds them up now
    co_await seconds(friendLands);
    pauseGame(false);
    auto riding = enjoy(ride);
    co_await riding;
    bar->show();
    move(mainCamera(), {0, 0}, 0.4f).ease(Ease::sineInOut);
    zoomTo(askedSize, 0.4f);
    turnTo(mainCamera(), tilts.at(place), 0.6f).ease(Ease::sineInOut);
    panda->get<Collider>()->setOn(true);
    panda->playGameAfterCollisionObstacle();
}

Routine SceneManagerPandaSlide::rideAtTheEnd() {
    auto riding = enjoy(rides.back());
    co_await riding;
    run(popUp());
}

void SceneManagerPandaSlide::setBambooShown(bool isShown) {
    panda->track->object().setShown(isShown);
    panda->object().setShown(isShown);
}

/// The bamboo lies level now, as a bench for everybody.
Routine SceneManagerPandaSlide::popUp() {
    zoomTo(4.6f, 0.6f);
    panda->object().child(0)->hide();
    for (auto& one : panda->friends) one->object().hide();
    lastPopUp->show();
    JoinsIn::call();
    co_await seconds(0.5f);
    constexpr float interval = 0.06f;
    run(orangeCountText->fill(panda->orangeCount, interval));
    co_await appleCountText->fill(panda->appleCount, interval);
    co_await seconds(0.3f);
    std::vector<Ref<Object>> foods = appleCountText->top(3), friends;
    for (auto& orange : orangeCountText->top(3)) foods.push_back(orange);
    for (auto& one : lastPopUp->allBelow<JoinsIn>()) friends.push_back(one);
    auto eating = run(meal->share(foods, friends));
    co_await eating;
    for (auto& one : friends) one->get<Animator>()->play("dance");
    constexpr Vec2 face{0, 2.7f};
    circleMaskForGameEndTransition->setPosition(friends.front()->position() + face);
    gameOver();
}

}  // namespace panda_slide
