#include "games/arcade/stone_run.h"

#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
#include "engine/interface/button.h"
#include "engine/touch.h"

namespace {
constexpr float farthest = 3;   ///< from here on, right of the middle, the hero waits for the stones to drift on
constexpr float inView = 0.4f;  ///< how far a stone is from the edge of the view when one can jump there
constexpr float edge = 2.8f;    ///< so near the other edge, beside the back button, the hero falls in
constexpr float driftBack = 4;  ///< the next stone is then in a narrow view, too
constexpr int below = 98;       ///< in the draw list, behind the stones and what lies between them
}  // namespace

// ---- Stones

void DriftingStone::land() {
    play(obstacleSound, {.overlaps = true});
    if (anim) anim->play(answer);
    onetime = true;
    for (auto& find : object().allBelow<StoneFind>()) find->collect();
}

void StoneFind::collect() {
    auto& game = *findFirst<StoneRun>();
    play(sound, {.overlaps = true});
    if (types == heart) {
        game.collectHeart();
        scaleTo(this, 0, 0.5f).then([this] { destroy(); });
        return;
    }
    game.collected(types);
    object().setParent(nullptr);
    if (bubble) bubble->hide();
    if (bubbleBlast) bubbleBlast->show();
    move(this, position() + Vec2{0, 10}, 1).ease(Ease::quadIn).then([this] { destroy(); });
}

// ---- The way

void StoneRun::started() {
    layStones();
    enterGame();
}

void StoneRun::layStones() {
    for (int i = 0; i < numberOfObstacle; i++) {
        int kind = kindOf(i);
        auto stone = copyAt(obstaclePrefab.at(kind), placeOf(i), obstacleParent)->get<DriftingStone>();
        stone->id = i;
        obstacleList.push_back(stone);
        if (i == heartsPlace)
            put(lifePrefab, *stone);
        else
            furnish(*stone, kind);
        otherWay.push_back(hasUpperWay(i) ? layUpper(*stone) : nullptr);
    }
    farSide->setPosition(farSide->position() + Vec2{obstacleList.back()->position().x, 0});
}

Ref<DriftingStone> StoneRun::layUpper(const DriftingStone& stone) {
    size_t kind = static_cast<size_t>(stone.id) * upperPrefab.size() / static_cast<size_t>(numberOfObstacle);
    auto upper = copyAt(upperPrefab.at(kind), {stone.position().x, upperHeight}, obstacleParent)->get<DriftingStone>();
    upper->id = stone.id;
    furnishUpper(*upper);
    return upper;
}

void StoneRun::put(Ref<Object> what, DriftingStone& stone) { copy(what, stone.seat); }

/// The last stone then lies left of the middle, and the far side fits into any view.
float StoneRun::lastView() const { return obstacleList.back()->position().x + 3.2f; }

void StoneRun::frame() {
    if (spring)
        pressDown();
    else if (isPointerPressed() && !isPointerOverInterface())
        tap();
    if (!stopMove) drift();
    callOver();
}

/// Whoever comes next cannot wait, if the child only looks on.
void StoneRun::callOver() {
    constexpr float patience = 2, apart = 1.7f;
    float stood = standstill.count();
    if (stood == 0) callsAt = patience;
    if (stood < callsAt || jumpCount == numberOfObstacle || spring || !nextMove().thing) return;
    callsAt += apart;
    for (auto& next : {obstacleList[jumpCount], otherWay[jumpCount]})
        if (next && next->anim) next->anim->play(next->answer);
    heroAnim->play("wave");
    for (size_t i = 0; i < followers.size() && jumpCount >= joinsAt(static_cast<int>(i)); i++)
        followers[i]->get<Animator>()->play("happy");
    play(obstacleList[jumpCount]->obstacleSound, {.overlaps = true});
}

void StoneRun::drift() {
    // It hesitates before it carries somebody off, a narrow view gives as much time as a wide one, and it hurries after the
    // quick.
    constexpr float near = 5.8f, slowest = 0.25f, hurry = 2;
    float room = hero->position().x - mainCamera()->view().min.x, ahead = hero->position().x - mainCamera()->position().x;
    float pace = obstacleMoveSpeed * std::clamp(room / near, slowest, 1.f) + std::clamp(ahead, 0.f, 5.f) * hurry;
    Vec2 view = mainCamera()->position();
    view.x = std::min(view.x + pace * frameSeconds(), lastView());
    mainCamera()->setPosition(view);
    if (view.x == lastView()) stopMove = true;
    if (canJump && jumpCount > 0 && hero->position().x < mainCamera()->view().min.x + edge) run(stopGame());
}

bool StoneRun::isInReach(const Ref<Object>& place) const {
    return hero->position().x < mainCamera()->position().x + farthest &&
           place->position().x < mainCamera()->view().max.x - inView;
}

/// Where there are two, the one that is as high as the hero.
Ref<Object> StoneRun::nextPlace() const {
    if (jumpCount == numberOfObstacle) return lastJumpPos;
    auto &one = obstacleList[jumpCount], &other = otherWay[jumpCount];
    auto away = [this](auto& stone) { return std::abs(hero->position().y - stone->position().y); };
    return (other && away(other) < away(one) ? other : one)->seat;
}

HelpingHand::Move StoneRun::nextMove() {
    if (replayPopUp->isShown()) return {replayPopUp->getBelow<Button>()};
    if (isOver || !canJump) return {};
    if (spring) return {spring->seat, nullptr};
    auto next = nextPlace();
    return isInReach(next) ? HelpingHand::Move{next, nullptr} : HelpingHand::Move{};
}

// ---- Jumps

void StoneRun::tap() {
    if (isOver) return;
    isEager = !canJump;
    if (!canJump) return;
    if (mainCamera()->position().x < lastView()) stopMove = false;
    isInReach(nextPlace()) ? goOn() : hop();
}

void StoneRun::goOn(bool isThrown) {
    if (jumpCount == numberOfObstacle) {
        isOver = true;
        leadAshore();
        return jumpTo(lastJumpPos, [this] { run(reachFarSide()); });
    }
    chooseWay(isThrown);
    auto next = obstacleList[jumpCount++];
    lead();
    jumpTo(next->seat, [this, next] {
        next->land();
        landedOn(*next);
        changeRide();
        fill();
        help->hurry();
        if (isSpring(*next))
            wait(next);
        else if (isEager)
            tap();
    });
}

void StoneRun::chooseWay(bool isThrown) {
    constexpr float strong = 0.7f;
    auto &one = obstacleList[jumpCount], &other = otherWay[jumpCount];
    if (!other) return;
    auto away = [](auto& stone) { return std::abs(pointer().position().y - stone->position().y); };
    if (isThrown ? pressure > strong : away(other) < away(one)) std::swap(one, other);
}

/// The view comes along, so that he sees where he will be thrown.
void StoneRun::wait(Ref<DriftingStone> stone) {
    constexpr float ahead = 0.4f;
    spring = stone;
    springSize = stone->object().localScale();
    pressure = 0;
    stopMove = true;
    Vec2 view = mainCamera()->position();
    float x = std::clamp(stone->position().x + ahead, view.x, std::max(view.x, lastView()));
    move(mainCamera(), {x, view.y}, 0.5f).ease(Ease::sineInOut);
}

/// It gives way as long as the finger stays, and then throws him on.
void StoneRun::pressDown() {
    constexpr float least = 0.35f, perSecond = 1;
    if (isPointerPressed() && !isPointerOverInterface()) pressure = least;
    if (pressure == 0) return;
    if (isPointerDown() || !isInReach(nextPlace())) {
        pressure = std::min(pressure + perSecond * frameSeconds(), 1.f);
        spring->object().setLocalScale({springSize.x * (1 + 0.15f * pressure), springSize.y * (1 - 0.35f * pressure)});
        return;
    }
    auto stone = std::exchange(spring, nullptr);
    stone->object().setLocalScale(springSize);
    sprung(*stone);
    if (mainCamera()->position().x < lastView()) stopMove = false;
    goOn(true);
}

void StoneRun::changeRide() {
    constexpr float aboard = 0.45f;
    bool isLast = jumpCount == numberOfObstacle;
    int stretch = isLast ? 0 : jumpCount * static_cast<int>(rides.size() + 1) / numberOfObstacle;
    Ref<Object> ride = stretch > 0 ? rides.at(stretch - 1) : nullptr;
    if (ride && ride->isShown()) return;
    for (auto& one : rides) one->hide();
    moveLocal(heroAnim, {0, ride ? aboard : 0}, 0.2f);
    if (!ride) return;
    ride->show();
    ride->setLocalScale(0);
    scaleTo(ride, 1, 0.4f).ease(Ease::backOut);
    play(AudioClip("yay"), {.overlaps = true});
    copyAt(objectTemplate("core/effects/success"), hero->position() + Vec2{0, 1.5f});
}

int StoneRun::joinsAt(int follower) const { return numberOfObstacle * (follower + 1) / (static_cast<int>(followers.size()) + 2); }

/// Each follower takes the stone that the one before it leaves.
void StoneRun::lead() {
    constexpr float delay = 0.12f, fromAbove = 8;
    int count = static_cast<int>(followers.size());
    for (int i = 0; i < count; i++) {
        int stone = jumpCount - 2 - i;
        if (jumpCount < joinsAt(i)) return;
        auto& one = followers[i];
        auto& seat = obstacleList.at(stone)->seat;
        if (!one->object().isShown()) {
            one->object().show();
            one->setPosition(seat->position() + Vec2{0, fromAbove});
        }
        one->object().setParent(seat);
        one->get<Animator>()->play("happy");
        jump(one, seat->position(), 2, 1, 0.4f).after(delay * static_cast<float>(i + 1)).then([this, one, seat, stone] {
            one->setPosition(seat->position());  // a quick hero may have called it on already
            followerLandedOn(*obstacleList[stone]);
        });
    }
}

void StoneRun::leadAshore() {
    constexpr float apart = 1.15f;
    Vec2 place = lastJumpPos->position();
    for (auto& one : followers) {
        place.x -= apart;
        one->object().setParent(farSide);
        one->get<Animator>()->play("happy");
        jump(one, place, 2, 2, 0.9f).after(0.3f);
    }
}

void StoneRun::hop() {
    playApart(AudioClip("boing-small"), 0.5f);
    heroAnim->play("jump");
}

void StoneRun::jumpTo(Ref<Object> seat, std::function<void()> landed) {
    canJump = isEager = false;
    play(randomOf(jumpExpression), {.overlaps = true});
    heroAnim->play(jumpState);
    hero->setParent(seat);
    Leap leap = leapTo(isOver ? numberOfObstacle : jumpCount - 1);
    leap.height = std::clamp(leap.height, 0.f, roomAbove(std::max(hero->position().y, seat->position().y)));
    jump(hero, seat->position(), leap.height, 1, leap.seconds).then([this, landed] {
        hero->setLocalPosition({});
        heroAnim->play(landState);
        canJump = !isOver;
        landed();
    });
}

/// So high can the hero jump from there, and its head stays in the picture.
float StoneRun::roomAbove(float y) {
    constexpr float tall = 3.8f, least = 0.35f;
    return std::max(mainCamera()->view().max.y - tall - y, least);
}

void StoneRun::fill() {
    float share = static_cast<float>(jumpCount) / static_cast<float>(numberOfObstacle);
    number(fillBar->fill, share, 0.3f, [this](float now) { fillBar->fill = now; });
}

Routine StoneRun::reachFarSide() {
    co_await until([this] { return stopMove; });
    co_await arrive();
}

void StoneRun::finish() {
    circleMaskForGameEndTransition->setPosition(hero->position() + Vec2{0, 1.5f});
    gameOver();
}

// ---- Hearts

void StoneRun::showHearts() {
    constexpr float seen = 3.5f;
    hearts->show();
    heartsEnd.stop();
    heartsEnd = after(seen, [this] { hearts->hide(); });
}

void StoneRun::collectHeart() {
    showHearts();
    if (heartCount < 2) showHeart(lifeHeart.at(++heartCount));
}

Routine StoneRun::stopGame() {
    canJump = false;
    stopMove = true;
    showHearts();
    co_await run(fallIn());
    co_await loseHeart(lifeHeart.at(heartCount));
    if (--heartCount < 0) {
        isOver = true;
        replayPopUp->show();
        outOfHearts();
        co_return;
    }
    co_await comeBack();
}

void StoneRun::replay() {
    SoundManager::instance->playButtonSound();
    circleMaskForGameEndTransition->show();
    scaleTo(circleMaskForGameEndTransition, 0, 1).then([this] { openScene(object().scene().name); });
}

Routine StoneRun::fallIn() {
    shadow->hide();
    heroAnim->play("scared");
    co_await seconds(0.3f);
    shiftOrder(hero, -below);
    co_await jump(hero, {hero->position().x, -depth}, 1, 1, 0.5f);
}

/// Thrown out of the deep, and onto the same stone again.
Routine StoneRun::comeBack() {
    constexpr float high = 4, flying = 1;
    move(mainCamera(), mainCamera()->position() - Vec2{driftBack, 0}, 0.5f);
    shiftOrder(hero, below);
    play(moveSound);
    heroAnim->play("happy");
    Vec2 seat = hero->parent()->position();
    co_await jump(hero, seat, std::min(high, roomAbove(seat.y)), 1, flying);
    hero->setLocalPosition({});
    heroAnim->play(landState);
    shadow->show();
    isEager = false;
    canJump = true;
}
