#include "games/arcade/stone_run.h"

#include "core/game_frame/closing_circle.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/interface/button.h"

namespace {
constexpr float farthest = 3;      ///< from here on, right of the middle, the hero waits for the stones to drift on
constexpr float inView = 1;        ///< how far a stone is from the edge of the view when one can jump there
constexpr float outOfView = 1.4f;  ///< so far beyond the other edge the hero is lost
constexpr float driftBack = 6;     ///< then the next stone is in reach on every screen
constexpr float fallHeight = 14;   ///< so high above its stone, and out of view, the hero comes back
constexpr float leap = 1.5f;       ///< the height of a jump, in which the head stays in view
constexpr float hurry = 7;         ///< how fast the view follows who has got far ahead
}  // namespace

// ---- Stones

void DriftingStone::land() {
    play(sound, {.overlaps = true});
    if (anim) anim->play(answer);
    for (auto& find : object().allBelow<StoneFind>()) find->collect();
}

void StoneFind::collect() {
    auto& game = *findFirst<StoneRun>();
    play(sound, {.overlaps = true});
    if (kind == heart) {
        game.collectHeart();
        scaleTo(this, 0, 0.5f).then([this] { destroy(); });
        return;
    }
    game.collected(kind);
    object().setParent(nullptr);
    if (bubble) bubble->hide();
    if (bubbleBlast) bubbleBlast->show();
    move(this, position() + Vec2{0, 10}, 1).ease(Ease::quadIn).then([this] { destroy(); });
}

// ---- The way

void StoneRun::started() {
    layStones();
    beginGame();
}

void StoneRun::layStones() {
    for (int i = 0; i < stoneCount; i++) {
        int kind = kindOf(i);
        Vec2 place{firstStone + static_cast<float>(i) * spacing, randomOf(heights)};
        auto stone = copyAt(stoneTemplates.at(kind), place, allStones)->get<DriftingStone>();
        stone->id = i;
        stones.push_back(stone);
        if (i == heartsPlace)
            put(heartTemplate, *stone);
        else
            furnish(*stone, kind);
    }
    farSide->setPosition(farSide->position() + Vec2{stones.back()->position().x, 0});
}

void StoneRun::put(Ref<Object> what, DriftingStone& stone) { copy(what, stone.seat); }

/// The last stone then lies left of the middle, and the far side fits into any view.
float StoneRun::lastView() const { return stones.back()->position().x + 3.2f; }

void StoneRun::frame() {
    if (isTappedAnywhere() && !isPointerOverInterface()) tap();
    if (screenWidth() != std::exchange(width, screenWidth())) keepInView();
    if (!isStill) drift();
}

/// The hero has landed where the next jump is not possible yet.
bool StoneRun::isFarAhead() const { return canJump && jumpCount > 0 && !isNextInReach(); }

void StoneRun::drift() {
    Vec2 view = mainCamera()->position();
    view.x = std::min(view.x + (isFarAhead() ? hurry : speed) * frameSeconds(), lastView());
    mainCamera()->setPosition(view);
    if (view.x == lastView()) isStill = true;
    float beyond = isStill ? 0 : outOfView;  // nobody is left standing at the edge
    if (canJump && jumpCount > 0 && hero->position().x < mainCamera()->view().min.x - beyond) run(stopGame());
}

/// A phone that is folded on the way costs no heart.
void StoneRun::keepInView() {
    float room = hero->position().x - mainCamera()->view().min.x;
    if (room < 0) mainCamera()->setPosition(mainCamera()->position() + Vec2{room - driftBack, 0});
}

/// The next stone is in view. To the far side one jumps when nothing drifts any more.
bool StoneRun::isNextInReach() const {
    float middle = mainCamera()->position().x;
    if (jumpCount == stoneCount) return middle >= lastView();
    return hero->position().x < middle + farthest && stones[jumpCount]->seat->position().x < mainCamera()->view().max.x - inView;
}

HelpingHand::Move StoneRun::nextMove() {
    if (replayPanel->isShown()) return {replayPanel->getBelow<Button>()};
    if (isOver || !canJump || !isNextInReach()) return {};
    return {jumpCount == stoneCount ? landing : stones[jumpCount]->seat};
}

// ---- Jumps

void StoneRun::tap() {
    if (isOver || !canJump) return;
    if (mainCamera()->position().x < lastView()) isStill = false;
    if (!isNextInReach()) return hop();
    if (jumpCount == stoneCount) {
        isOver = true;
        return jumpTo(landing, [this] { run(arrive()); });
    }
    auto next = stones[jumpCount++];
    jumpTo(next->seat, [this, next] {
        next->land();
        landedOn(*next);
        fill();
        help->hurry();
    });
}

/// A tap too early. The hand comes soon all the same when the stone is there.
void StoneRun::hop() {
    heroAnim->play("jump");
    help->hurry();
}

void StoneRun::jumpTo(Ref<Object> seat, std::function<void()> landed) {
    canJump = false;
    play(randomOf(jumpSounds), {.overlaps = true});
    heroAnim->play(jumpState);
    hero->setParent(seat);
    jump(hero, seat->position(), leap, 1, 0.4f).then([this, landed] {
        hero->setLocalPosition({});
        heroAnim->play(landState);
        canJump = !isOver;
        landed();
    });
}

void StoneRun::fill() {
    float share = static_cast<float>(jumpCount) / static_cast<float>(stoneCount);
    number(fillBar->fill, share, 0.3f, [this](float now) { fillBar->fill = now; });
}

void StoneRun::finish() {
    endCircle->setPosition(heroAnim->get<Figure>()->point("mouth"));
    gameOver();
}

// ---- Hearts

void StoneRun::collectHeart() {
    if (heartsLeft < static_cast<int>(hearts.size())) showHeart(hearts[heartsLeft++]);
}

Routine StoneRun::stopGame() {
    canJump = false;
    isStill = true;
    co_await loseHeart(hearts.at(heartsLeft - 1));
    if (--heartsLeft == 0) {
        isOver = true;
        replayPanel->show();
        outOfHearts();
        co_return;
    }
    co_await comeBack();
}

void StoneRun::replay() {
    replayPanel->getBelow<Button>()->get<Collider>()->setOn(false);  // one fanfare, however often it is tapped
    playClick();
    endCircle->setPosition(replayPanel->getBelow<Figure>()->point("mouth"));
    SoundManager::instance->playEndSound();
    endCircle->get<ClosingCircle>()->close(2).then([this] { GameManager::instance->openAtOnce(object().scene().name); });
}

Routine StoneRun::comeBack() {
    co_await move(mainCamera(), mainCamera()->position() - Vec2{driftBack, 0}, 0.5f);
    hero->setLocalPosition({0, fallHeight});
    hero->show();
    play(fallSound);
    co_await moveLocal(hero, {}, 1);
    heroAnim->play(landState);
    stones[jumpCount - 1]->land();
    shadow->hide();
    auto look = heroAnim->get<Figure>();
    for (int i = 0; i < 3; i++) {
        co_await fade(look, 0.2f, 0.2f);
        co_await fade(look, 1, 0.2f);
    }
    shadow->show();
    canJump = true;
    help->hurry();
}
