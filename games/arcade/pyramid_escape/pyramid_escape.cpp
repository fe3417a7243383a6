#include "games/arcade/pyramid_escape/pyramid_escape.h"

#include "core/ads/ad_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

namespace pyramid_escape {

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

/// The gate falls shut behind him.
Routine SceneManagerPyramidEscape::intro() {
    play(introSound);
    co_await seconds(1.7f);
    co_await throughCircle(introPanel, gamePanel);
    canJump = true;
}

void SceneManagerPyramidEscape::furnish(DriftingStone& stone, int) {
    if (randomInt(0, 2)) return;
    put(randomInt(0, 2) ? nymphPrefab : shapeCollectable[0], stone);
}

void SceneManagerPyramidEscape::collected(StoneFind::Type what) {
    if (what == StoneFind::nymph) butterflies++;
}

void SceneManagerPyramidEscape::landedOn(DriftingStone& stone) { play(tune.at(stone.id % tune.size()), {.overlaps = true}); }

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
    if (isSearching) return {pushFrom, pushTo};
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
    heroAnim->play("dance");
    run(thankHim());
    copyAt(objectTemplate("core/effects/confetti"), mainCamera()->position() + Vec2{0, 5.4f}, obstacleParent);
    co_await seconds(1.5f);
    finish();
}

/// The butterflies that he has let out of their bubbles fly around him.
Routine SceneManagerPyramidEscape::thankHim() {
    constexpr int most = 8;
    int count = std::clamp(butterflies, 2, most);
    Vec2 middle = hero->position() + Vec2{0, 1.9f};
    for (int i = 0; i < count; i++) {
        auto one = copyAt(butterfly, middle + Vec2{-12, 4}, obstacleParent);
        Vec2 place = middle + turned({2.6f, 0}, 200.f * static_cast<float>(i) / static_cast<float>(count - 1) - 10);
        move(one, place, 1.1f).ease(Ease::sineOut);
        co_await seconds(0.12f);
    }
}

}  // namespace pyramid_escape
