#include "games/arcade/stone_run.h"

#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
#include "engine/interface/button.h"
#include "engine/touch.h"

namespace {
constexpr float farthest = 3;       ///< from here on, right of the middle, the hero waits for the stones to drift on
constexpr float inView = 0.4f;      ///< how far a stone is from the edge of the view when one can jump there
constexpr float carriedOff = 0.9f;  ///< how far beyond the other edge the hero is lost
constexpr float driftBack = 6;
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
        Vec2 place{firstStone + static_cast<float>(i) * spacing, randomOf(heights)};
        auto stone = copyAt(obstaclePrefab.at(kind), place, obstacleParent)->get<DriftingStone>();
        stone->id = i;
        obstacleList.push_back(stone);
        if (i == heartsPlace)
            put(lifePrefab, *stone);
        else
            furnish(*stone, kind);
    }
    farSide->setPosition(farSide->position() + Vec2{obstacleList.back()->position().x, 0});
}

void StoneRun::put(Ref<Object> what, DriftingStone& stone) { copy(what, stone.seat); }

/// The last stone then lies left of the middle, and the far side fits into any view.
float StoneRun::lastView() const { return obstacleList.back()->position().x + 3.2f; }

void StoneRun::frame() {
    if (isPointerPressed() && !isPointerOverInterface()) tap();
    if (!stopMove) drift();
}

void StoneRun::drift() {
    // It hesitates before it carries somebody off, a narrow view gives as much time as a wide one, and it hurries after the
    // quick.
    constexpr float near = 3.5f, slowest = 0.45f, hurry = 0.9f;
    float room = hero->position().x - mainCamera()->view().min.x, ahead = hero->position().x - mainCamera()->position().x;
    float pace = std::clamp(room / near, slowest, 1.f) + std::clamp(ahead, 0.f, 5.f) * hurry;
    Vec2 view = mainCamera()->position();
    view.x = std::min(view.x + obstacleMoveSpeed * pace * frameSeconds(), lastView());
    mainCamera()->setPosition(view);
    if (view.x == lastView()) stopMove = true;
    if (canJump && jumpCount > 0 && hero->position().x < mainCamera()->view().min.x - carriedOff) run(stopGame());
}

bool StoneRun::isInReach(const Ref<Object>& place) const {
    return hero->position().x < mainCamera()->position().x + farthest &&
           place->position().x < mainCamera()->view().max.x - inView;
}

HelpingHand::Move StoneRun::nextMove() {
    if (replayPopUp->isShown()) return {replayPopUp->getBelow<Button>()};
    if (isOver || !canJump) return {};
    bool isLast = jumpCount == numberOfObstacle;
    Ref<Object> next = isLast ? lastJumpPos : obstacleList[jumpCount]->seat;
    return isInReach(next) ? HelpingHand::Move{next, nullptr} : HelpingHand::Move{};
}

// ---- Jumps

void StoneRun::tap() {
    if (isOver || !canJump) return;
    if (mainCamera()->position().x < lastView()) stopMove = false;
    if (jumpCount == numberOfObstacle) {
        if (!isInReach(lastJumpPos)) return hop();
        isOver = true;
        leadAshore();
        return jumpTo(lastJumpPos, [this] { run(reachFarSide()); });
    }
    auto next = obstacleList[jumpCount];
    if (!isInReach(next->seat)) return hop();
    jumpCount++;
    lead();
    jumpTo(next->seat, [this, next] {
        next->land();
        landedOn(*next);
        changeRide();
        fill();
        help->hurry();
    });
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

/// Each follower takes the stone that the one before it leaves.
void StoneRun::lead() {
    constexpr float delay = 0.12f, fromAbove = 8;
    int count = static_cast<int>(followers.size());
    for (int i = 0; i < count; i++) {
        int joinsAt = numberOfObstacle * (i + 1) / (count + 2), stone = jumpCount - 2 - i;
        if (jumpCount < joinsAt) return;
        auto& one = followers[i];
        auto& seat = obstacleList.at(stone)->seat;
        if (!one->object().isShown()) {
            one->object().show();
            one->setPosition(seat->position() + Vec2{0, fromAbove});
        }
        one->object().setParent(seat);
        one->get<Animator>()->play("happy");
        jump(one, seat->position(), 2, 1, 0.4f).after(delay * static_cast<float>(i + 1)).then([one, seat] {
            one->setPosition(seat->position());  // a quick hero may have called it on already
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
    canJump = false;
    play(randomOf(jumpExpression), {.overlaps = true});
    heroAnim->play(jumpState);
    hero->setParent(seat);
    jump(hero, seat->position(), 1.5f, 1, 0.4f).then([this, landed] {
        hero->setLocalPosition({});
        heroAnim->play(landState);
        canJump = !isOver;
        landed();
    });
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

/// Thrown high, and onto the same stone again.
Routine StoneRun::comeBack() {
    constexpr float high = 5, flying = 1.1f;
    move(mainCamera(), mainCamera()->position() - Vec2{driftBack, 0}, 0.5f);
    hero->show();
    play(moveSound);
    heroAnim->play(jumpState);
    turnBy(heroAnim, -360, flying);
    co_await jump(hero, hero->parent()->position(), high, 1, flying);
    hero->setLocalPosition({});
    heroAnim->play(landState);
    canJump = true;
    shadow->hide();
    auto look = heroAnim->get<Figure>();
    for (int i = 0; i < 3; i++) {
        co_await fade(look, 0.2f, 0.2f);
        co_await fade(look, 1, 0.2f);
    }
    shadow->show();
}
