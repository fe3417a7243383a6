#include "games/arcade/pyramid_escape/pyramid_escape.h"

#include "core/ads/ad_manager.h"
#include "core/character/rising_note.h"
#include "core/drag/onlooker.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

namespace pyramid_escape {

constexpr float small = 0.76f, large = 1.25f;  // drums to hop on, and those that throw him on

void SceneManagerPyramidEscape::started() {
    shuffleCollectable();
    StoneRun::started();
    layPits();
    layNiches();
    SoundManager::instance->playBackgroundMusic(bgSound, true);
    AdManager::instance->showBanner();
    for (auto& one : popupShapeList) one->picture = popUpSpriteList[0];
    scrollSnap->onRest.listen(this, &SceneManagerPyramidEscape::collectableShapeMatch);
    canJump = false;
    run(intro());
}

void SceneManagerPyramidEscape::shuffleCollectable() {
    for (size_t i = 0; i < shapeCollectable.size(); i++) {
        int other = randomInt(0, static_cast<int>(shapeCollectable.size()));
        std::swap(shapeCollectable[0], shapeCollectable[other]);
        std::swap(popUpSpriteList[0], popUpSpriteList[other]);
    }
}

/// The drum that comes next cannot wait, as soon as he can reach it.
void SceneManagerPyramidEscape::frame() {
    StoneRun::frame();
    Ref<Object> next;
    if (!isSearching && !replayPopUp->isShown()) next = StoneRun::nextMove().thing;
    guide->setShown(bool(next));
    if (!next || guide->parent() == next) return;
    guide->setParent(next);
    guide->setLocalPosition({});
    auto drum = next->getAbove<DriftingStone>();
    if (!drum) return;
    drum->anim->play("ready");
    wakeGroup(*drum);
}

/// All that belong together wake up at once, and the others sleep on.
void SceneManagerPyramidEscape::wakeGroup(const DriftingStone& next) {
    for (int i = next.id + 1; i < numberOfObstacle && i % inGroup != 0; i++)
        if (auto& anim = obstacleList[i]->anim; anim->state() == "bob") anim->play("awake");
}

/// The gate falls shut behind him.
Routine SceneManagerPyramidEscape::intro() {
    play(introSound);
    co_await seconds(1.3f);
    co_await throughCircle(introPanel, gamePanel);
    canJump = true;
}

/// The small ones lead up in the first hall, down in the second, and over a hill in the last one.
Vec2 SceneManagerPyramidEscape::placeOf(int stone) const {
    constexpr float places[inGroup] = {0, 2.25f, 4.5f, 7.5f}, group = 11.7f;
    constexpr float steps[][inGroup] = {{-2.5f, -2, -1.5f, -2.1f}, {-1.5f, -2, -2.5f, -2}, {-2.5f, -1.5f, -2.5f, -2}};
    constexpr float lowest = -2.65f;  // so that heads stay below the upper way
    int place = stone % inGroup;
    if (hasUpperWay(stone)) return {firstStone + static_cast<float>(stone / inGroup) * group + places[place], lowest};
    return {firstStone + static_cast<float>(stone / inGroup) * group + places[place],
            steps[hallOf(stone) % std::size(steps)][place]};
}

void SceneManagerPyramidEscape::layPits() {
    constexpr float ground = -4.8f, wide = 4.05f;
    float first = obstacleList.front()->position().x, way = obstacleList.back()->position().x - first;
    for (float x = 0; x < way; x += wide) {
        int stone = static_cast<int>(x / way * static_cast<float>(numberOfObstacle));
        copyAt(pits.at(hallOf(stone)), {first + x, ground}, obstacleParent);
    }
}

/// Behind the large drums after which somebody comes along.
void SceneManagerPyramidEscape::layNiches() {
    constexpr Vec2 beside{2.5f, 0};
    constexpr float floor = -0.65f;
    for (size_t i = 0; i < followers.size(); i++) {
        auto& drum = obstacleList.at(joinsAt(static_cast<int>(i)) - 2);
        Vec2 place{drum->position().x + beside.x, floor};
        copyAt(niche, place, obstacleParent);
        auto& sleeper = followers[i];
        sleeper->setPosition(place);
        sleeper->object().show();
        sleeper->get<Animator>()->play("sleep");
    }
}

void SceneManagerPyramidEscape::furnish(DriftingStone& stone, int) {
    stone.object().setLocalScale(isLarge(stone.id) ? large : small);
    bool isMiddle = stone.id % inGroup == 1, isEverySecond = stone.id / inGroup % 2 == 0;
    if (isMiddle && isEverySecond) put(randomInt(0, 2) ? nymphPrefab : shapeCollectable[0], stone);
}

void SceneManagerPyramidEscape::collected(StoneFind::Type what) {
    if (what == StoneFind::nymph) butterflies++;
}

void SceneManagerPyramidEscape::landedOn(DriftingStone& stone) {
    play(tune.at(stone.id % tune.size()), {.overlaps = true});
    RisingNote::rise(objectTemplate("core/character/note"), stone.position() + Vec2{1.3f, 0.4f}, 0.8f, obstacleParent);
    if (isLarge(stone.id)) stone.anim->play("ready");
}

/// Each friend is one more drummer.
void SceneManagerPyramidEscape::followerLandedOn(DriftingStone& stone) {
    stone.anim->play("beat");
    RisingNote::rise(objectTemplate("core/character/note"), stone.position() + Vec2{0.8f, 0.4f}, 0.7f, obstacleParent);
}

/// From drum to drum it is a quick hop, a longer one and a high one; the longer a large drum is pressed, the higher it throws.
StoneRun::Leap SceneManagerPyramidEscape::leapTo(int stone) const {
    constexpr Leap leaps[inGroup] = {{1.2f, 0.6f}, {0.7f, 0.24f}, {1, 0.28f}, {1.6f, 0.42f}};
    Leap leap = leaps[stone % inGroup];
    if (stone % inGroup == 0) leap.height += 0.7f * pressure;
    return leap;
}

void SceneManagerPyramidEscape::sprung(DriftingStone& stone) {
    play(drumSound, {.overlaps = true});
    stone.anim->play("beat");
    copyAt(fountains.at(hallOf(stone.id)), stone.position(), obstacleParent);
    cheerAll();
}

// ---- Hearts

void SceneManagerPyramidEscape::showHeart(Ref<Object> heart) { heart->show(); }

/// The gold spits him out, and his ghost with him.
Routine SceneManagerPyramidEscape::loseHeart(Ref<Object> heart) {
    constexpr float surface = -3.6f;
    Vec2 place{hero->position().x, surface};
    copyAt(fountains.at(hallOf(jumpCount - 1)), place, obstacleParent);
    shakeTurn(heart, 30, 0.5f);
    co_await seconds(0.5f);
    copyAt(objectTemplate("core/effects/pop"), heart->position(), heart->parent());
    heart->hide();
    auto ghost = copyAt(dovarGhost, place + Vec2{2, 0});
    play(ghostSound);
    move(ghost, place + Vec2{7, 13}, 2.2f).ease(Ease::quadIn).then([ghost] { ghost->destroy(); });
    coin->show();
}

void SceneManagerPyramidEscape::outOfHearts() {
    replayPopUpAnimator->play("sad_dovar");
    play(ohNoSound);
}

// ---- The gate

Routine SceneManagerPyramidEscape::arrive() {
    fillBar->object().parent()->hide();
    co_await seconds(1);
    lastPopUp->show();
    play(popUpSound);
    co_await seconds(0.1f);
    if (isRight(scrollSnap->panel())) scrollSnap->goOn();
    isSearching = true;
}

void SceneManagerPyramidEscape::collectableShapeMatch(int current, int) {
    if (!isSearching) return;
    play(drumSound, {.overlaps = true});
    play(tune.at(current), {.overlaps = true});
    if (!isRight(current)) return;
    isSearching = false;
    scrollSnap->isLocked = true;
    run(leave());
}

HelpingHand::Move SceneManagerPyramidEscape::nextMove() {
    if (!touchEach->waiting().empty()) return {touchEach->waiting().front(), nullptr};
    if (isSearching) return scrollSnap->isMoving() ? HelpingHand::Move{} : HelpingHand::Move{pushFrom, pushTo};
    return StoneRun::nextMove();
}

Routine SceneManagerPyramidEscape::leave() {
    play(matchSound);
    copyAt(objectTemplate("core/effects/success"), popupShapeList.at(0)->position());
    for (auto& one : popupShapeList) punchScale(one, {0.2f, 0.2f}, 0.5f);
    co_await seconds(1);
    lastPopUp->hide();
    Vec2 shut = blueGate->localPosition();
    play(doorOpen);
    co_await moveLocal(blueGate, shut + gateOpening, 1);
    heroAnim->play("walk_cycle");
    play(dovarWalkSound);
    co_await move(hero, wayOut->position(), 1.2f).ease(Ease::linear);
    co_await throughCircle(gamePanel, outside);
    co_await concert();
    circleMaskForGameEndTransition->setPosition(largest->getBelow<Figure>()->position() + Vec2{0, 1.5f});
    gameOver();
}

/// Each friend leaps when the child beats its drum, and all of them together when it beats the largest.
Routine SceneManagerPyramidEscape::concert() {
    constexpr float low = 1, higher = 0.15f;
    constexpr int beats = 3;
    std::function<void(Ref<Object>)> one = [this](Ref<Object> drum) { beat(drum, low); };
    co_await touchEach->go(drummers, one);
    co_await seconds(0.4f);
    std::vector<Ref<Object>> last{largest};
    for (int i = 1; i <= beats; i++) {
        std::function<void(Ref<Object>)> all = [this, i](Ref<Object> drum) {
            beat(drum, low + higher * static_cast<float>(i));
            for (auto& other : drummers) beat(other, low + higher * static_cast<float>(i - 1));
        };
        co_await touchEach->go(last, all);
        if (i < beats) co_await seconds(0.7f);
    }
    copyAt(objectTemplate("core/effects/confetti"), mainCamera()->position() + Vec2{0, 5}, outside);
    run(thankHim());
}

void SceneManagerPyramidEscape::beat(Ref<Object> drum, float leap) {
    play(drumSound, {.overlaps = true});
    play(tune.at(static_cast<size_t>(beaten++) % tune.size()), {.overlaps = true});
    drum->get<Animator>()->play("beat");
    auto who = drum->getBelow<Figure>();
    motion::finishAll(who);
    who->get<Animator>()->play("happy");
    jump(who, who->position(), leap, 1, 0.35f + 0.12f * leap);
    RisingNote::rise(objectTemplate("core/character/note"), drum->position() + Vec2{1, 0.5f}, 1, outside);
}

/// The butterflies that he has let out of their bubbles fly around him.
Routine SceneManagerPyramidEscape::thankHim() {
    constexpr int most = 8;
    int count = std::clamp(butterflies, 2, most);
    Vec2 middle = largest->position() + Vec2{0, 1.4f};
    for (int i = 0; i < count; i++) {
        auto one = copyAt(butterfly, middle + Vec2{-12, 4}, outside);
        Vec2 place = middle + turned({2.8f, 0}, 200.f * static_cast<float>(i) / static_cast<float>(count - 1) - 10);
        move(one, place, 1.1f).ease(Ease::sineOut);
        co_await seconds(0.12f);
    }
}

}  // namespace pyramid_escape
