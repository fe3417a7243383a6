#include "games/halloween/bow_and_ghosts/bow_and_ghosts.h"

#include "core/drag/drag.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/body.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace bow_and_ghosts {

namespace {
constexpr float gravity = -14, degreesPerRadian = 57.29578f;
constexpr int fewestGhosts = 5, chimney = 1;
constexpr Vec2 bowPlace{-3.75f, -2.65f};  // on its forked stick
constexpr Colour white{1, 1, 1}, red{1, 0.25f, 0.25f};

BowAndGhostsGame& game() { return *BowAndGhostsGame::instance; }
}  // namespace

// ---- Ghosts and their house

void Ghost::created() { ghost->get<Figure>()->colour = randomOf(sheets); }

void Ghost::beHit() {
    get<Collider>()->setOn(false);
    copyAt(objectTemplate("core/effects/success"), position());
    run(afterHit());
}

Routine Ghost::afterHit() {
    game().countHit();
    if (giftBox->isShown())
        game().takeGift(giftBox);
    else
        game().loadLater();

    switch (randomInt(0, 3)) {
        case 0:
            ghost->play("puff");
            play(popSound);
            co_await seconds(0.5f);
            break;
        case 1:
            ghost->play("slapped");
            play(slapSound, {.overlaps = true});
            co_await seconds(0.5f);
            play(hitSound, {.overlaps = true});
            co_await seconds(1);
            play(moveDown);
            turnBy(this, 60, 0.1f).ease(Ease::linear).loops(0, Loop::adding);
            co_await moveBy(this, {0, -10}, 2);
            break;
        default:
            ghost->play("angel");
            play(slapSound, {.overlaps = true});
            play(fallSound);
            co_await seconds(8);
    }
    destroy();
}

void HauntedHouse::open() {
    isOpen = true;
    animator->play("crack");
    looseBoards->show();
}

void HauntedHouse::pressed() {
    if (!isOpen || animator->state() == "tapped") return;
    animator->play("tapped");
    play(sound);
}

void FlyingBoard::started() {
    after(2, [this] { destroy(); });
}

void FlyingBoard::frame() { object().setTurn(get<Body>()->speed.angle()); }

// ---- The bow and its arrow

void Bow::load() {
    arrow->setOn(true);
    arrowCollider->setOn(true);
    draw(true);
}

void Bow::draw(bool isDrawn) {
    looseString->setShown(!isDrawn);
    drawnString->setShown(isDrawn);
}

Vec2 Launch::placeAfter(float seconds) const {
    return {speed * std::cos(angle) * seconds, speed * std::sin(angle) * seconds + gravity / 2 * seconds * seconds};
}

Launch ArrowOnBow::pathTo(Vec2 target, float height) {
    float upwards = std::sqrt(-2 * gravity * height);
    float atTarget = std::sqrt(std::max(0.f, upwards * upwards + 2 * gravity * target.y));
    Launch launch;
    launch.time = (-atTarget - upwards) / gravity;
    launch.angle = std::atan2(upwards * launch.time, target.x);
    launch.speed = upwards / std::sin(launch.angle);
    return launch;
}

void ArrowOnBow::pressed() {
    wasPressed = true;
    Drag::onHeld(this);
    bow->arrowCollider->setOn(false);
    game().hideHint();
    game().target->object().show();
    aim();
}

void ArrowOnBow::frame() {
    if (wasPressed) return;
    if (isPointerDown() && !pointer().holdsGlass)
        aim();
    else
        game().line->points.clear();
}

void ArrowOnBow::aim() {
    aimedAt = pointer().position();
    Vec2 way = aimedAt - position();
    launch = pathTo(way, std::max(0.01f, way.y + way.length() / 5));
    lookForTarget();
    drawPath();
    bow->object().setTurn(std::clamp(launch.angle * degreesPerRadian, 10.f, 80.f));
}

void ArrowOnBow::lookForTarget() {
    ghost = nullptr;
    house = nullptr;
    for (auto& collider : collidersAt(aimedAt)) {
        ghost = collider->get<Ghost>();
        house = collider->get<HauntedHouse>();
        if (house && house->isOpen) house = nullptr;
        if (ghost || house) break;
    }
    game().target->object().setPosition(aimedAt);
    game().target->colour = ghost || house ? red : white;
}

void ArrowOnBow::drawPath() {
    auto& points = game().line->points;
    points.clear();
    for (float t = 0; t < launch.time; t += std::max(0.01f, step)) points.push_back(position() + launch.placeAfter(t));
    points.push_back(aimedAt);
}

void ArrowOnBow::released() {
    game().target->object().hide();
    if (isTouchLost()) {
        game().line->points.clear();
        bow->load();
    } else
        run(shoot());
}

Routine ArrowOnBow::shoot() {
    Vec2 start = position();
    bow->draw(false);
    play(game().arrowSound, {.loops = true});
    auto shot = createObject("Shot");
    shot->setPosition(start);
    copyLooks(this, shot);
    bow->arrow->setOn(false);

    auto camera = findFirst<FollowingCamera>();
    if (ghost) {
        camera->followed = ghost;
        camera->isFree = false;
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
    hush(game().arrowSound);
    land();
    camera->isFree = true;
    move(camera, {0, 0}, 0.5f);
    shot->destroy();
}

void ArrowOnBow::land() {
    if (house)
        game().openHouse();
    else if (ghost)
        ghost->beHit();
    else {
        copyAt(objectTemplate("core/effects/puff"), aimedAt);
        bow->load();
        play(game().arrowGoneSound);
    }
}

void FollowingCamera::frame() {
    if (isFree || !followed) return;
    constexpr float highest = 0.7f;  // the bow stays in the picture
    Vec2 goal{0, std::min(followed->position().y, highest)};
    setPosition(position() + (goal - position()) * std::min(1.f, frameSeconds()));
}

// ---- The game

std::string BowAndGhostsGame::mistakeInScene() const {
    if (ghostPlaces.size() <= fewestGhosts) return "there are too few places for ghosts";
    size_t looks = static_cast<size_t>(waves) + 1;
    if (bows.size() < looks || arrows.size() < looks) return "each wave brings another bow and arrow";
    return "";
}

void BowAndGhostsGame::started() {
    beginGame();
    setGravity({0, gravity});
    run(opening());
}

Routine BowAndGhostsGame::opening() {
    house->animator->setOn(false);
    daraAnimator->play("dance");
    play(daraHappySound);
    co_await seconds(2);
    house->animator->setOn(true);
    play(houseSound);
    co_await seconds(0.5f);
    play(daraFrightSound);
    daraAnimator->play("stay_scared");
    play(atticSound, {.loops = true});
    co_await seconds(0.8f);
    play(daraRunSound, {.overlaps = true, .delay = 0.3f});
    daraAnimator->play("run");
    dara->setLocalScale(dara->localScale() * Vec2{-1, 1});
    co_await moveBy(dara, {-16, 0}, 1.8f).ease(Ease::sineIn);
    bringBow();
}

void BowAndGhostsGame::bringBow() {
    bow = copyAt(bowTemplate, bowPlace - Vec2{10, 0})->get<Bow>();
    bow->arrowCollider->setOn(false);
    play(moveSound);
    move(bow, bowPlace, 1).then([this] {
        bow->load();
        showNextMove();
    });
}

/// The loaded arrow belongs to the attic, and then to any ghost.
HelpingHand::Move BowAndGhostsGame::nextMove() {
    if (!bow || !bow->arrowCollider->isWorking()) return {};
    if (!house->isOpen) return {bow->arrow, house->object().child("Look/Attic")};
    for (auto& ghost : ghosts)
        if (ghost && ghost->get<Collider>()->isWorking()) return {bow->arrow, ghost};
    return {};
}

void BowAndGhostsGame::openHouse() {
    hush(atticSound);
    play(boardsBreakSound);
    house->open();
    run(sendGhosts());
}

Routine BowAndGhostsGame::sendGhosts() {
    ghosts.clear();
    play(ghostSound);
    co_await seconds(0.3f);
    ghostCount = randomInt(fewestGhosts, static_cast<int>(ghostPlaces.size()));
    int withGift = randomInt(0, ghostCount);
    for (int i = 0; i < ghostCount; i++) {
        co_await seconds(0.25f);
        bringGhost(i, i == withGift);
    }
    co_await seconds(1.2f);  // until the last one is in its place
    if (!std::exchange(knowsGhosts, true)) hand->showWay(bow->arrow, randomOf(ghosts));
    bow->load();
}

void BowAndGhostsGame::bringGhost(int index, bool hasGift) {
    float size = randomFloat(0.4f, 0.7f);
    int from = randomInt(0, static_cast<int>(exits.size()));
    auto ghost = copyAt(ghostTemplate, exits[from]->position())->get<Ghost>();
    ghosts.push_back(ghost);
    ghost->giftBox->setShown(hasGift);
    ghost->object().setLocalScale(0);
    scaleTo(ghost, Vec2{randomInt(0, 2) ? size : -size, size}, 1.2f);
    play(ghostAppearSound, {.overlaps = true});

    Vec2 out = ghost->position();
    if (from == chimney) {
        house->animator->play("smoke");
        out.y = 2;
    } else
        out.x = static_cast<float>(randomInt(-1, 2));
    move(ghost, out, 0.5f).ease(Ease::linear).then([this, ghost, index] {
        shiftOrder(ghost, 100 + 20 * index);
        move(ghost, ghostPlaces[index]->position(), 0.7f).ease(Ease::quadOut);
    });
}

void BowAndGhostsGame::loadLater() {
    if (hitCount != ghostCount) after(0.5f, [this] { bow->load(); });
}

void BowAndGhostsGame::countHit() {
    if (++hitCount == ghostCount) after(0.7f, &BowAndGhostsGame::endWave);
}

void BowAndGhostsGame::takeGift(Ref<Object> gift) {
    bool goesOn = hitCount != ghostCount;
    gift->setParent(nullptr);
    gift->setTurn(0);
    gift->setLocalScale(1);
    moveToLayer(gift, Layer("layerondrag"));
    play(giftFallSound);
    scaleTo(gift, 3.5f, 0.8f);
    move(gift, {0, 0}, 0.8f).then([this, gift, goesOn] {
        bow->setPosition(gift->position() + Vec2{0, 1});
        play(giftOpenSound, {.overlaps = true});
        play(confettiSound, {.overlaps = true});
        changeBow(goesOn);
        gift->destroy();
    });
}

void BowAndGhostsGame::changeBow(bool goesOn) {
    bowIndex++;
    play(newBowSound);
    copyAt(burst, bow->position());
    bow->load();
    bow->arrowCollider->setOn(false);
    bow->look->picture = bows.at(bowIndex);
    bow->arrow->picture = arrows.at(bowIndex);
    if (wavesDone == waves) return putBowAway();
    move(bow, bowPlace, 0.6f).after(0.6f).then([this, goesOn] { bow->arrowCollider->setOn(goesOn); });
}

/// Also the last one, that has only just come out of its present.
void BowAndGhostsGame::putBowAway() {
    motion::stopAll(bow);
    move(bow, bowPlace - Vec2{10, 0}, 1).after(0.5f).then([this] { bow->hide(); });
}

void BowAndGhostsGame::endWave() {
    wavesDone++;
    moonlight->fill = static_cast<float>(wavesDone) / static_cast<float>(waves);
    punchScale(moonlight->object().parent(), {0.15f, 0.15f}, 0.6f);
    play(gameCompleteSound);
    Journey::getAllOn(moonlight->fill);
    if (wavesDone == waves) {
        run(lastScene());
        return;
    }
    hitCount = 0;
    after(0.3f, [this] { run(sendGhosts()); });
}

Routine BowAndGhostsGame::lastScene() {
    bow->arrowCollider->setOn(false);
    putBowAway();
    dara->setLocalScale(dara->localScale() * Vec2{-1, 1});
    play(daraAppearSound, {.loops = true});
    daraAnimator->play("walk_whistling");
    auto walk = moveBy(dara, {16, 0}, 2.5f).ease(Ease::linear);
    // All ghosts come out again: they want to dance, too.
    ghosts.clear();
    for (int i = 0; i < static_cast<int>(ghostPlaces.size()); i++) {
        bringGhost(i, false);
        co_await seconds(0.2f);
    }
    co_await walk;
    hush(daraAppearSound);
    play(daraLaughSound);
    gameOver();
    daraAnimator->play("dance");  // also while the circle closes
    for (auto& ghost : ghosts) ghost->ghost->play("dance");
}

}  // namespace bow_and_ghosts
