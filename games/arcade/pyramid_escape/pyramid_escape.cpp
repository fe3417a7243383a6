#include "games/arcade/pyramid_escape/pyramid_escape.h"

#include "core/ads/ad_manager.h"
#include "core/character/rising_note.h"
#include "core/drag/onlooker.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace pyramid_escape {

constexpr float large = 1.35f;  // drums that throw him up

void WallSecret::frame() {
    constexpr float near = 1.5f;
    auto& tomb = *SceneManagerPyramidEscape::instance;
    if (awake->isShown() || tomb.jumpCount == 0 || tomb.hero->position().x < position().x - near) return;
    asleep->hide();
    awake->show();
    play(voice);
    copyAt(objectTemplate("core/effects/success"), position() + Vec2{0, 1});
}

void SceneManagerPyramidEscape::started() {
    shuffleCollectable();
    StoneRun::started();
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

/// Only one drum is awake before him: the one that comes next, as soon as he can reach it.
void SceneManagerPyramidEscape::frame() {
    if (rolled) pressDown();
    StoneRun::frame();
    Ref<Object> next;
    if (rolled)
        next = rolled->seat;
    else if (!isSearching && !replayPopUp->isShown())
        next = StoneRun::nextMove().thing;
    guide->setShown(bool(next));
    if (!next || guide->parent() == next) return;
    guide->setParent(next);
    guide->setLocalPosition({});
    if (auto drum = next->getAbove<DriftingStone>()) drum->anim->play("ready");
}

/// The gate falls shut behind him.
Routine SceneManagerPyramidEscape::intro() {
    play(introSound);
    co_await seconds(1.3f);
    co_await throughCircle(introPanel, gamePanel);
    canJump = true;
}

void SceneManagerPyramidEscape::furnish(DriftingStone& stone, int) {
    constexpr float ground = -4.8f;
    copyAt(pits.at(hallOf(stone.id)), {stone.position().x + spacing / 2, ground}, obstacleParent);
    if (isLarge(stone.id)) {
        stone.object().setLocalScale(large);
        return;
    }
    if (randomInt(0, 3)) return;
    put(randomInt(0, 2) ? nymphPrefab : shapeCollectable[0], stone);
}

void SceneManagerPyramidEscape::collected(StoneFind::Type what) {
    if (what == StoneFind::nymph) butterflies++;
}

void SceneManagerPyramidEscape::landedOn(DriftingStone& stone) {
    play(tune.at(stone.id % tune.size()), {.overlaps = true});
    RisingNote::rise(objectTemplate("core/character/note"), stone.position() + Vec2{1.3f, 0.4f}, 0.8f, obstacleParent);
    if (!isLarge(stone.id)) return;
    rolled = &stone;
    thrown = pressure = 0;
    stone.anim->play("ready");
    canJump = false;
    stopMove = true;
}

/// A large drum gives way as long as a finger stays.
void SceneManagerPyramidEscape::pressDown() {
    constexpr float least = 0.35f, perSecond = 1;
    if (isPointerPressed() && !isPointerOverInterface()) pressure = least;
    if (pressure == 0) return;
    if (!isPointerDown()) return throwUp();
    pressure = std::min(pressure + perSecond * frameSeconds(), 1.f);
    rolled->object().setLocalScale(Vec2{1 + 0.15f * pressure, 1 - 0.35f * pressure} * large);
}

/// Let go, it throws him up: after three beats, or a long one, high enough to go on.
void SceneManagerPyramidEscape::throwUp() {
    constexpr float low = 0.5f, higher = 1.5f;
    auto drum = rolled;
    float leap = low + higher * pressure;
    thrown += std::exchange(pressure, 0);
    play(drumSound, {.overlaps = true});
    drum->anim->play("beat");
    scaleTo(drum, large, 0.3f).ease(Ease::backOut);
    copyAt(fountains.at(hallOf(drum->id)), drum->position(), obstacleParent);
    motion::finishAll(hero);
    heroAnim->play("happy");
    jump(hero, drum->seat->position(), leap, 1, 0.35f + 0.15f * leap).then([this] {
        hero->setLocalPosition({});
        canJump = !rolled;
        stopMove = rolled || StoneRun::nextMove().thing;  // else the next one has to come nearer
    });
    if (thrown < 1) return;
    rolled = nullptr;
    copyAt(objectTemplate("core/effects/confetti"), mainCamera()->position() + Vec2{0, 5}, obstacleParent);
    cheerAll();
}

// ---- Hearts

void SceneManagerPyramidEscape::showHeart(Ref<Object> heart) { heart->show(); }

Routine SceneManagerPyramidEscape::loseHeart(Ref<Object> heart) {
    auto ghost = copyAt(dovarGhost, hero->position());
    hero->hide();
    play(ghostSound);
    shakeTurn(heart, 30, 1.4f);
    co_await move(ghost, ghost->position() + Vec2{6, 0}, 1).ease(Ease::sineOut);
    move(ghost, ghost->position() + Vec2{0, 15}, 1).ease(Ease::quadIn).then([ghost] { ghost->destroy(); });
    co_await seconds(0.6f);
    play(ohNoSound);
    copyAt(objectTemplate("core/effects/pop"), heart->position(), heart->parent());
    heart->hide();
}

void SceneManagerPyramidEscape::outOfHearts() {
    replayPopUpAnimator->play("sad_dovar");
    play(ohNoSound);
}

// ---- The gate

Routine SceneManagerPyramidEscape::arrive() {
    co_await seconds(1);
    lastPopUp->show();
    play(popUpSound);
    co_await seconds(0.1f);
    if (isRight(scrollSnap->panel())) scrollSnap->goOn();
    isSearching = true;
}

void SceneManagerPyramidEscape::collectableShapeMatch(int current, int) {
    if (!isSearching || !isRight(current)) return;
    isSearching = false;
    scrollSnap->isLocked = true;
    run(leave());
}

HelpingHand::Move SceneManagerPyramidEscape::nextMove() {
    if (!touchEach->waiting().empty()) return {touchEach->waiting().front(), nullptr};
    if (rolled) return {rolled->seat, nullptr};
    if (isSearching) return scrollSnap->isMoving() ? HelpingHand::Move{} : HelpingHand::Move{pushFrom, pushTo};
    return StoneRun::nextMove();
}

Routine SceneManagerPyramidEscape::leave() {
    play(matchSound);
    copyAt(objectTemplate("core/effects/success"), popupShapeList.at(0)->position(), lastPopUp);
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
    constexpr float low = 1.2f, higher = 0.3f;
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
