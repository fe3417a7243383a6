#include "games/halloween/bow_and_ghosts/bow_and_ghosts.h"

#include "core/drag/drag.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"
#include "engine/log.h"
#include "engine/touch.h"

namespace bow_and_ghosts {

namespace {
constexpr float gravity = -14, degreesPerRadian = 57.29578f;
constexpr int fewestGhosts = 5, chimney = 1;
constexpr Vec2 bowPlace{-3.7f, -3.2f}, archerPlace{-5.4f, -4.5f};
constexpr Colour white{1, 1, 1}, red{1, 0.25f, 0.25f};

SceneManagerBowAndGhosts& game() { return *SceneManagerBowAndGhosts::instance; }
}  // namespace

// ---- Ghosts and their house

void Ghost::created() { ghostAnim->get<Figure>()->colour = randomOf(sheets); }

void Ghost::hitArrow() {
    get<Collider>()->setOn(false);
    motion::stopAll(this);
    copyAt(GameManager::instance->particleEffect, position());
    run(afterHit());
}

Routine Ghost::afterHit() {
    game().checkHitCount(position());
    if (giftBox->isShown())
        game().collectGiftBox(giftBox);
    else
        game().arrowReset();

    switch (randomInt(0, 3)) {
        case 0:
            ghostAnim->play("bhoot_puff");
            play(popSound);
            co_await seconds(0.5f);
            break;
        case 1:
            ghostAnim->play("ghost_slap_and_hit_expression");
            play(slapSound, {.overlaps = true});
            co_await seconds(0.5f);
            play(hitSound, {.overlaps = true});
            co_await seconds(1);
            play(moveDown);
            turnBy(this, 60, 0.1f).ease(Ease::linear).loops(0, Loop::adding);
            co_await moveBy(this, {0, -10}, 2);
            break;
        default:
            ghostAnim->play("ghost_angel_two");
            play(slapSound, {.overlaps = true});
            play(fallSound);
            co_await seconds(8);
    }
    destroy();
}

void HauntedHouse::pressed() {
    if (anim->state() == "house_tap_two") return;
    if (tap)
        anim->play("house_tap_two");
    else
        punchScale(this, {0.06f, -0.05f}, 0.4f);
    play(sound, {.overlaps = true});
}

// ---- The bow and its arrow

void Bow::ropeChange(bool r1, bool r2) {
    arrowSprite->setOn(true);
    arrowCol->setOn(true);
    rope1->setShown(r1);
    rope2->setShown(r2);
}

Vec2 Launch::placeAfter(float seconds) const {
    return {v0 * std::cos(angle) * seconds, v0 * std::sin(angle) * seconds + gravity / 2 * seconds * seconds};
}

float Launch::turnAfter(float seconds) const {
    return std::atan2(v0 * std::sin(angle) + gravity * seconds, v0 * std::cos(angle)) * degreesPerRadian;
}

Launch ArrowOnBow::calculatePathWithHeight(Vec2 targetPos, float height) {
    float upwards = std::sqrt(-2 * gravity * height);
    float atTarget = std::sqrt(std::max(0.f, upwards * upwards + 2 * gravity * targetPos.y));
    Launch launch;
    launch.time = (-atTarget - upwards) / gravity;
    launch.angle = std::atan2(upwards * launch.time, targetPos.x);
    launch.v0 = upwards / std::sin(launch.angle);
    return launch;
}

void ArrowOnBow::pressed() {
    isAiming = true;
    Drag::onHeld(this);
    bow->arrowCol->setOn(false);
    game().hideHint();
    game().target->object().show();
    aim();
}

void ArrowOnBow::dragged() {
    if (isAiming) aim();
}

void ArrowOnBow::aim() {
    mousePos = touchingFinger().position();
    Vec2 way = mousePos - position();
    launch = calculatePathWithHeight(way, std::max(0.01f, way.y + way.length() / 5));
    lookForTarget();
    drawPath();
    bow->object().setTurn(std::clamp(launch.angle * degreesPerRadian, 10.f, 80.f));
}

/// A ghost close to the finger is meant, too.
void ArrowOnBow::lookForTarget() {
    constexpr float near = 1.4f;
    ghost = nullptr;
    house = nullptr;
    for (auto& collider : collidersAt(mousePos)) {
        ghost = collider->get<Ghost>();
        house = collider->get<HauntedHouse>();
        if (house && house->tap) house = nullptr;
        if (ghost || house) break;
    }
    if (game().isLastShot()) house = game().house;
    float nearest = near;
    if (!ghost && !house)
        for (auto& one : game().allGhosts)
            if (one && one->get<Collider>()->isWorking() && distance(one->position(), mousePos) < nearest) {
                ghost = one;
                nearest = distance(one->position(), mousePos);
            }
    game().daraAnimator->get<Figure>()->lookAt(mousePos);
    game().target->object().setPosition(mousePos);
    game().target->colour = ghost || house ? red : white;
}

void ArrowOnBow::drawPath() {
    auto& points = game().line->points;
    points.clear();
    for (float t = 0; t < launch.time; t += std::max(0.01f, step)) points.push_back(position() + launch.placeAfter(t));
    points.push_back(mousePos);
}

void ArrowOnBow::released() {
    if (!std::exchange(isAiming, false)) return;
    game().target->object().hide();
    if (isTouchLost()) {
        game().line->points.clear();
        load();
    } else
        run(coroutineMovement());
}

void ArrowOnBow::load() { bow->ropeChange(false, true); }

Routine ArrowOnBow::coroutineMovement() {
    Vec2 start = position();
    bow->rope1->show();
    bow->rope2->hide();
    play(game().broomMoveSound, {.loops = true});
    auto shot = createObject("Shot");
    shot->setPosition(start);
    moveToLayer(copyLooks(this, shot), Layer("layerondrag"));
    bow->arrowSprite->setOn(false);

    auto camera = findFirst<FollowingCamera>();
    if (ghost) {
        camera->followObject = ghost;
        camera->canMove = false;
    } else if (!house)
        scaleTo(shot, 0, launch.time + 2).ease(Ease::linear);
    for (float t = 0; t < launch.time; t += frameSeconds()) {
        Vec2 drift = ghost ? ghost->position() - mousePos : Vec2{};  // it flies after a ghost that sways
        shot->setPosition(start + launch.placeAfter(t) + drift * (t / launch.time));
        shot->setTurn(launch.turnAfter(t));
        co_await nextFrame();
    }

    game().line->points.clear();
    hush(game().broomMoveSound);
    land();
    camera->canMove = true;
    move(camera, camera->home, 0.5f);
    shot->destroy();
}

void ArrowOnBow::land() {
    if (house)
        game().spawnGhostAndMove();
    else if (ghost)
        ghost->hitArrow();
    else {
        copyAt(objectTemplate("core/effects/puff"), mousePos);
        game().daraAnimator->play("no");
        load();
        play(game().broomDisappearSound);
    }
}

void FlyingArrow::frame() {
    direction = body->speed;
    angle = std::atan2(direction.y, direction.x) * degreesPerRadian;
    object().setTurn(angle);
}

void FollowingCamera::started() { home = position(); }

void FollowingCamera::frame() {
    if (canMove || !followObject) return;
    constexpr float share = 0.3f;  // the bow stays in view
    Vec2 goal{home.x, mix(home.y, followObject->position().y, share)};
    setPosition(position() + (goal - position()) * std::min(1.f, frameSeconds()));
}

// ---- The game

std::string SceneManagerBowAndGhosts::mistakeInScene() const {
    if (allGhostMovePosition.size() <= fewestGhosts) return "there are too few places for ghosts";
    size_t looks = static_cast<size_t>(totalNumberOfRounds) + 1;
    if (allBow.size() < looks || allArrow.size() < looks) return "each wave brings another bow and arrow";
    return "";
}

void SceneManagerBowAndGhosts::started() {
    beginGame();
    setGravity({0, gravity});
    run(gameIntroTask());
}

Routine SceneManagerBowAndGhosts::gameIntroTask() {
    play(homeShakeSound);
    co_await seconds(0.5f);
    play(daraScareSound);
    daraAnimator->play("mimiscared3");
    play(windowShakeSound, {.loops = true});
    co_await seconds(0.8f);
    spawnBow();
    play(daraRunSound, {.overlaps = true});
    co_await jump(dara, archerPlace, 0.8f, 2, 0.7f);
    daraAnimator->raise("aims");
}

void SceneManagerBowAndGhosts::spawnBow() {
    bowObject = copyAt(bowPrefab, bowPlace - Vec2{10, 0})->get<Bow>();
    bowObject->arrowCol->setOn(false);
    play(moveSound);
    move(bowObject, bowPlace, 1).then([this] {
        bowSceneDefaultPos = bowObject->position();
        hand->showWay(bowObject->arrowSprite, houseAnimator->object().child("Look/Attic"));
        arrowOn();
    });
}

/// The loaded arrow belongs to the attic, and then to any ghost.
HelpingHand::Move SceneManagerBowAndGhosts::nextMove() {
    if (!bowObject || !bowObject->arrowCol->isWorking()) return {};
    if (!house->tap) return {bowObject->arrowSprite, houseAnimator->object().child("Look/Attic")};
    if (isGreatArrowOn) return {bowObject->arrowSprite, presents.front()};
    for (auto& ghost : allGhosts)
        if (ghost && ghost->get<Collider>()->isWorking()) return {bowObject->arrowSprite, ghost};
    return {};
}

void SceneManagerBowAndGhosts::spawnGhostAndMove() {
    if (isGreatArrowOn) {
        isGreatArrowShot = true;
        return;
    }
    hush(windowShakeSound);
    play(windowBreakSound);
    houseAnimator->play("crack_window");
    house->tap = true;
    run(spawnDelay());
}

Routine SceneManagerBowAndGhosts::spawnDelay() {
    allGhosts.clear();
    play(ghostSound);
    co_await seconds(0.3f);
    ghostCount = randomInt(fewestGhosts, static_cast<int>(allGhostMovePosition.size()));
    int withGift = randomInt(0, ghostCount);
    for (int i = 0; i < ghostCount; i++) {
        co_await seconds(0.18f);
        bringGhost(i, i == withGift);
    }
    co_await seconds(0.6f);
    if (!std::exchange(oneTime, true)) hand->showWay(bowObject->arrowSprite, randomOf(allGhosts));
    arrowOn();
}

void SceneManagerBowAndGhosts::bringGhost(int index, bool hasGift) {
    constexpr float smallest = 0.56f, largerEachWave = 0.06f;
    float size = smallest + largerEachWave * static_cast<float>(clearedRoundCount);
    int from = randomInt(0, static_cast<int>(ghostSpawnPosition.size()));
    auto ghost = copyAt(ghostPrefab, ghostSpawnPosition[from]->position())->get<Ghost>();
    allGhosts.push_back(ghost);
    ghost->giftBox->setShown(hasGift);
    if (clearedRoundCount > 0) ghost->hat->picture = hats.at((clearedRoundCount - 1) % hats.size());
    ghost->object().setLocalScale(0);
    scaleTo(ghost, Vec2{randomInt(0, 2) ? size : -size, size}, 1.2f);
    play(ghostAppearSound, {.overlaps = true});

    Vec2 out = ghost->position();
    if (from == chimney) {
        houseAnimator->play("house_chimney_animation");
        out.y = 2;
    } else
        out.x = static_cast<float>(randomInt(-1, 2));
    move(ghost, out, 0.5f).ease(Ease::linear).then([this, ghost, index] {
        shiftOrder(ghost, 100 + 20 * index);
        move(ghost, allGhostMovePosition[index]->position(), 0.7f).ease(Ease::quadOut).then([this, ghost] {
            if (clearedRoundCount < static_cast<int>(swaying.size()))
                moveBy(ghost, swaying[clearedRoundCount], 0.9f).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
        });
    });
}

/// Each wave plays another game.
void SceneManagerBowAndGhosts::nextGhostAppear() {
    auto& places = formations.at((clearedRoundCount - 1) % formations.size())->children();
    for (size_t i = 0; i < places.size(); i++) allGhostMovePosition.at(i)->setPosition(places[i]->position());
    run(spawnDelay());
}

void SceneManagerBowAndGhosts::arrowOn() { bowObject->ropeChange(false, true); }

void SceneManagerBowAndGhosts::arrowReset() {
    if (hitCount != ghostCount) after(0.5f, &SceneManagerBowAndGhosts::arrowOn);
}

void SceneManagerBowAndGhosts::checkHitCount(Vec2 ghost) {
    auto next = std::ranges::find_if(presents, [](auto& one) { return !one->isShown(); });
    if (next != presents.end()) {
        auto present = *next;
        Vec2 place = present->localPosition();
        present->show();
        present->setPosition(ghost);
        moveLocal(present, place, 0.8f).after(0.25f).ease(Ease::sineInOut);
    }
    daraAnimator->play(hitCount % 2 ? "clap" : "happy");
    if (++hitCount == ghostCount) after(0.4f, &SceneManagerBowAndGhosts::nextRoundCheck);
}

void SceneManagerBowAndGhosts::collectGiftBox(Ref<Object> trans) {
    bool goesOn = hitCount != ghostCount;
    log(goesOn ? "true" : "false");
    trans->setParent(nullptr);
    trans->setTurn(0);
    trans->setLocalScale(1);
    moveToLayer(trans, Layer("layerondrag"));
    play(giftFallSound);
    scaleTo(trans, 3.5f, 0.8f);
    move(trans, {0, 0}, 0.8f).then([this, trans, goesOn] {
        bowObject->setPosition(trans->position() + Vec2{0, 1});
        play(giftBlastSound, {.overlaps = true});
        play(confettiSound, {.overlaps = true});
        changeBow(goesOn);
        trans->destroy();
    });
}

void SceneManagerBowAndGhosts::changeBow(bool f) {
    changeCount++;
    play(bowChangeSound);
    copyAt(particle, bowObject->position());
    arrowOn();
    bowObject->arrowCol->setOn(false);
    bowObject->bowSprite->picture = allBow.at(changeCount);
    bowObject->arrowSprite->picture = allArrow.at(changeCount);
    move(bowObject, bowSceneDefaultPos, 0.6f).after(0.6f).then([this, f] { bowObject->arrowCol->setOn(f); });
}

void SceneManagerBowAndGhosts::nextRoundCheck() {
    clearedRoundCount++;
    progressBar->fill = static_cast<float>(clearedRoundCount) / static_cast<float>(totalNumberOfRounds);
    punchScale(progressBar->object().parent(), {0.15f, 0.15f}, 0.6f);
    play(gameCompleteSound);
    Journey::getAllOn(progressBar->fill);
    if (clearedRoundCount == totalNumberOfRounds) {
        run(lastScene());
        return;
    }
    hitCount = 0;
    after(0.3f, &SceneManagerBowAndGhosts::nextGhostAppear);
    log(std::to_string(clearedRoundCount) + "Round complete");
}

/// The bow grows for one great arrow.
Routine SceneManagerBowAndGhosts::lastScene() {
    constexpr float large = 1.8f, growing = 0.6f;
    constexpr Vec2 place{-1.5f, -2.6f};  // beside her face
    co_await until([this] { return changeCount == totalNumberOfRounds && !motion::isAnyRunning(bowObject); });
    play(bowChangeSound);
    scaleTo(bowObject, large, growing).ease(Ease::backOut);
    co_await move(bowObject, place, growing).ease(Ease::backOut);
    copyAt(particle, place);
    isGreatArrowOn = true;
    arrowOn();
    hand->showWay(bowObject->arrowSprite, presents.front());
    co_await until([this] { return isGreatArrowShot; });
    bowObject->hide();
    copyAt(objectTemplate("core/effects/puff"), bowObject->position());
    daraAnimator->lower("aims");
    co_await takeOff();
    daraAnimator->play("deviremimi_dance");
    for (auto& ghost : allGhosts) ghost->ghostAnim->play("dance");
    play(daraLastSound);
    gameOver();
}

/// The house stands on the arrow, Dara and the ghosts hop aboard, and all the balloons lift it.
Routine SceneManagerBowAndGhosts::takeOff() {
    constexpr float rise = 9.5f, flight = 2.2f, size = 0.85f;
    constexpr Vec2 inSky{-1.2f, -2.8f + rise};
    auto flying = houseAnimator->objectPointer();
    play(giftBlastSound, {.overlaps = true});
    move(flying, flying->position() + Vec2{-1.6f, 1}, 0.5f).ease(Ease::backOut);
    scaleTo(flying, size, 0.5f);
    ship->show();
    for (auto& one : presents) one->show();
    co_await seconds(0.5f);
    allGhosts.clear();
    for (auto& seat : crew) boardGhost(seat);
    scaleTo(dara, dara->localScale() * size, 0.5f);
    co_await jump(dara, deck->position(), 1.5f, 1, 0.6f);
    dara->setParent(deck);
    daraAnimator->play("happy");
    play(moveSound, {.overlaps = true});
    auto camera = findFirst<FollowingCamera>();
    move(camera, camera->home + Vec2{0, rise}, flight).ease(Ease::sineInOut);
    co_await move(flying, inSky, flight).ease(Ease::sineInOut);
    run(steer(flying));
    stars->begin();
    constexpr int enough = 5;
    for (float time = 0; time < 9 && stars->caught < enough; time += frameSeconds()) co_await nextFrame();
    stars->end();
}

/// Out of the attic and onto the arrow.
void SceneManagerBowAndGhosts::boardGhost(Ref<Object> seat) {
    constexpr float size = 0.62f;
    auto ghost = copyAt(ghostPrefab, ghostSpawnPosition.front()->position(), seat)->get<Ghost>();
    allGhosts.push_back(ghost);
    ghost->giftBox->hide();
    ghost->object().setLocalScale(0);
    scaleTo(ghost, size, 0.7f);
    moveLocal(ghost, {0, 0}, 0.7f).ease(Ease::backOut);
    play(ghostAppearSound, {.overlaps = true});
}

/// It flies after the finger, and without one it rocks.
Routine SceneManagerBowAndGhosts::steer(Ref<Object> flying) {
    constexpr float fastest = 0.08f, rocking = 0.8f, slant = 25;
    constexpr Vec2 room{3, 1.5f};
    Vec2 middle = flying->position();
    for (float time = 0;; time += frameSeconds()) {
        Vec2 goal = middle + Vec2{std::sin(time * 2), std::sin(time * 3) / 2} * rocking;
        if (isPointerDown()) {
            Vec2 way = pointer().position() - middle;
            goal = middle + Vec2{std::clamp(way.x, -room.x, room.x), std::clamp(way.y, -room.y, room.y)};
        }
        Vec2 before = flying->position();
        flying->setPosition(towards(before, goal, fastest));
        flying->setTurn(mix(flying->turn(), (before.x - flying->position().x) * slant / fastest / 4, 0.1f));
        co_await nextFrame();
    }
}

}  // namespace bow_and_ghosts
