#include "games/halloween/bow_and_ghosts/bow_and_ghosts.h"

#include "core/drag/drag.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"
#include "engine/log.h"
#include "engine/touch.h"

namespace bow_and_ghosts {

namespace {
constexpr float gravity = -14, degreesPerRadian = 57.29578f;
constexpr int fewestGhosts = 5, chimney = 1;
constexpr Vec2 bowPlace{-3.75f, -2.65f};  // in the hand of the scarecrow
constexpr Colour white{1, 1, 1}, red{1, 0.25f, 0.25f};

BowAndGhostsGame& game() { return *BowAndGhostsGame::instance; }
}  // namespace

// ---- Ghosts and their house

void Ghost::created() { ghost->get<Figure>()->colour = randomOf(sheets); }

void Ghost::hitArrow() {
    get<Collider>()->setOn(false);
    copyAt(objectTemplate("core/effects/right_move"), position());
    run(afterHit());
}

Routine Ghost::afterHit() {
    game().checkHitCount();
    if (giftBox->isShown())
        game().collectGiftBox(giftBox);
    else
        game().arrowReset();

    switch (randomInt(0, 3)) {
        case 0:
            ghost->play("bhoot_puff");
            play(popSound);
            co_await seconds(0.5f);
            break;
        case 1:
            ghost->play("ghost_slap_and_hit_expression");
            play(slapSound, {.overlaps = true});
            co_await seconds(0.5f);
            play(hitSound, {.overlaps = true});
            co_await seconds(1);
            play(moveDown);
            turnBy(this, 60, 0.1f).ease(Ease::linear).loops(0, Loop::adding);
            co_await moveBy(this, {0, -10}, 2);
            break;
        default:
            ghost->play("ghost_angel_two");
            play(slapSound, {.overlaps = true});
            play(fallSound);
            co_await seconds(8);
    }
    destroy();
}

void HauntedHouse::pressed() {
    if (!tap || anim->state() == "house_tap_two") return;
    anim->play("house_tap_two");
    play(sound);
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

void ArrowOnBow::lookForTarget() {
    ghost = nullptr;
    house = nullptr;
    for (auto& collider : collidersAt(mousePos)) {
        ghost = collider->get<Ghost>();
        house = collider->get<HauntedHouse>();
        if (house && house->tap) house = nullptr;
        if (ghost || house) break;
    }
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
    turnBy(shot, -60, 0.1f).ease(Ease::linear).loops(0, Loop::adding);
    for (float t = 0; t < launch.time; t += frameSeconds()) {
        shot->setPosition(start + launch.placeAfter(t));
        co_await nextFrame();
    }
    shot->setPosition(start + launch.placeAfter(launch.time));
    co_await seconds(0.2f);

    game().line->points.clear();
    hush(game().broomMoveSound);
    land();
    camera->canMove = true;
    move(camera, {0, 0}, 0.5f);
    shot->destroy();
}

void ArrowOnBow::land() {
    if (house)
        game().spawnGhostAndMove();
    else if (ghost)
        ghost->hitArrow();
    else {
        copyAt(objectTemplate("core/effects/puff"), mousePos);
        load();
        play(game().broomDisappearSound);
    }
}

void FlyingArrow::frame() {
    direction = body->speed;
    angle = std::atan2(direction.y, direction.x) * degreesPerRadian;
    object().setTurn(angle);
}

void FollowingCamera::frame() {
    if (canMove || !followObject) return;
    constexpr float highest = 0.7f;  // the bow stays in the picture
    Vec2 goal{0, std::min(followObject->position().y, highest)};
    setPosition(position() + (goal - position()) * std::min(1.f, frameSeconds()));
}

// ---- The game

std::string BowAndGhostsGame::mistakeInScene() const {
    if (ghostMovePlaces.size() <= fewestGhosts) return "there are too few places for ghosts";
    size_t looks = static_cast<size_t>(totalNumberOfRounds) + 1;
    if (bows.size() < looks || arrows.size() < looks) return "each wave brings another bow and arrow";
    return "";
}

void BowAndGhostsGame::started() {
    beginGame();
    setGravity({0, gravity});
    run(gameIntroTask());
}

Routine BowAndGhostsGame::gameIntroTask() {
    houseAnimator->setOn(false);
    daraAnimator->play("deviremimi_dance");
    play(daraHappySound);
    co_await seconds(2);
    houseAnimator->setOn(true);
    play(homeShakeSound);
    co_await seconds(0.5f);
    play(daraScareSound);
    daraAnimator->play("mimiscared3");
    play(windowShakeSound, {.loops = true});
    co_await seconds(0.8f);
    spawnBow();
    play(daraRunSound, {.overlaps = true, .delay = 0.3f});
    daraAnimator->play("run");
    dara->setLocalScale(dara->localScale() * Vec2{-1, 1});
    moveBy(dara, {-16, 0}, 1.8f).ease(Ease::sineIn);
}

void BowAndGhostsGame::spawnBow() {
    bow = copyAt(bowTemplate, bowPlace - Vec2{10, 0})->get<Bow>();
    bow->arrowCol->setOn(false);
    play(moveSound);
    move(bow, bowPlace, 1).then([this] {
        bowStart = bow->position();
        hand->showWay(bow->arrowSprite, houseAnimator->object().child("Look/Attic"));
        arrowOn();
    });
}

/// The loaded arrow belongs to the attic, and then to any ghost.
HelpingHand::Move BowAndGhostsGame::nextMove() {
    if (!bow || !bow->arrowCol->isWorking()) return {};
    if (!house->tap) return {bow->arrowSprite, houseAnimator->object().child("Look/Attic")};
    for (auto& ghost : ghosts)
        if (ghost && ghost->get<Collider>()->isWorking()) return {bow->arrowSprite, ghost};
    return {};
}

void BowAndGhostsGame::spawnGhostAndMove() {
    hush(windowShakeSound);
    play(windowBreakSound);
    houseAnimator->play("crack_window");
    house->tap = true;
    run(spawnDelay());
}

Routine BowAndGhostsGame::spawnDelay() {
    ghosts.clear();
    play(ghostSound);
    co_await seconds(0.3f);
    ghostCount = randomInt(fewestGhosts, static_cast<int>(ghostMovePlaces.size()));
    int withGift = randomInt(0, ghostCount);
    for (int i = 0; i < ghostCount; i++) {
        co_await seconds(0.25f);
        bringGhost(i, i == withGift);
    }
    co_await seconds(0.8f);
    if (!std::exchange(oneTime, true)) hand->showWay(bow->arrowSprite, randomOf(ghosts));
    arrowOn();
}

void BowAndGhostsGame::bringGhost(int index, bool hasGift) {
    float size = randomFloat(0.4f, 0.7f);
    int from = randomInt(0, static_cast<int>(ghostSpawnPlaces.size()));
    auto ghost = copyAt(ghostTemplate, ghostSpawnPlaces[from]->position())->get<Ghost>();
    ghosts.push_back(ghost);
    ghost->giftBox->setShown(hasGift);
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
        move(ghost, ghostMovePlaces[index]->position(), 0.7f).ease(Ease::quadOut);
    });
}

void BowAndGhostsGame::arrowOn() { bow->ropeChange(false, true); }

void BowAndGhostsGame::arrowReset() {
    if (hitCount != ghostCount) after(0.5f, &BowAndGhostsGame::arrowOn);
}

void BowAndGhostsGame::checkHitCount() {
    if (++hitCount == ghostCount) after(0.7f, &BowAndGhostsGame::nextRoundCheck);
}

void BowAndGhostsGame::collectGiftBox(Ref<Object> trans) {
    bool goesOn = hitCount != ghostCount;
    log(goesOn ? "true" : "false");
    trans->setParent(nullptr);
    trans->setTurn(0);
    trans->setLocalScale(1);
    moveToLayer(trans, Layer("layerondrag"));
    play(giftFallSound);
    scaleTo(trans, 3.5f, 0.8f);
    move(trans, {0, 0}, 0.8f).then([this, trans, goesOn] {
        bow->setPosition(trans->position() + Vec2{0, 1});
        play(giftBlastSound, {.overlaps = true});
        play(confettiSound, {.overlaps = true});
        changeBow(goesOn);
        trans->destroy();
    });
}

void BowAndGhostsGame::changeBow(bool f) {
    changeCount++;
    play(bowChangeSound);
    copyAt(particle, bow->position());
    arrowOn();
    bow->arrowCol->setOn(false);
    bow->bowSprite->picture = bows.at(changeCount);
    bow->arrowSprite->picture = arrows.at(changeCount);
    move(bow, bowStart, 0.6f).after(0.6f).then([this, f] { bow->arrowCol->setOn(f); });
}

void BowAndGhostsGame::nextRoundCheck() {
    clearedRoundCount++;
    progressBar->fill = static_cast<float>(clearedRoundCount) / static_cast<float>(totalNumberOfRounds);
    punchScale(progressBar->object().parent(), {0.15f, 0.15f}, 0.6f);
    play(gameCompleteSound);
    journey->getOn(progressBar->fill);
    if (clearedRoundCount == totalNumberOfRounds) {
        run(lastScene());
        return;
    }
    hitCount = 0;
    after(0.3f, &BowAndGhostsGame::nextGhostAppear);
    log(std::to_string(clearedRoundCount) + "Round complete");
}

Routine BowAndGhostsGame::lastScene() {
    bow->arrowCol->setOn(false);
    move(bow, bowPlace - Vec2{10, 0}, 1).after(0.5f).then([this] { bow->hide(); });
    dara->setLocalScale(dara->localScale() * Vec2{-1, 1});
    play(daraAppearSound, {.loops = true});
    daraAnimator->play("dara walk cycle 2 whistle");
    moveBy(dara, {16, 0}, 2).ease(Ease::linear);
    // All ghosts come out again: they want to dance, too.
    ghosts.clear();
    for (int i = 0; i < static_cast<int>(ghostMovePlaces.size()); i++) {
        bringGhost(i, false);
        co_await seconds(0.2f);
    }
    co_await seconds(1);
    hush(daraAppearSound);
    daraAnimator->play("deviremimi_dance");
    for (auto& ghost : ghosts) ghost->ghost->play("dance");
    play(daraLastSound);
    gameOver();
}

}  // namespace bow_and_ghosts
