#include "games/arcade/pyramid_escape/pyramid_escape.h"

#include "core/ads/ad_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

namespace pyramid_escape {

void SceneManagerPyramidEscape::started() {
    SuffleCollectable();
    StoneRun::started();
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
    AdManager::instance->ShowBanner();
    for (auto& one : popupShapeList) one->picture = popUp_spriteList[0];
    scroll_snap->onRest.listen(this, &SceneManagerPyramidEscape::ColletableShapeMatch);
    can_Jump = false;
    run(intro());
}

void SceneManagerPyramidEscape::SuffleCollectable() {
    for (size_t i = 0; i < shape_collectable.size(); i++) {
        int other = randomInt(0, static_cast<int>(shape_collectable.size()));
        std::swap(shape_collectable[0], shape_collectable[other]);
        std::swap(popUp_spriteList[0], popUp_spriteList[other]);
    }
}

/// The gate falls shut behind him.
Routine SceneManagerPyramidEscape::intro() {
    play(intro_sound);
    co_await seconds(3.6f);
    co_await throughCircle(intro_panel, game_panel);
    can_Jump = true;
}

void SceneManagerPyramidEscape::furnish(DriftingStone& stone, int) {
    if (randomInt(0, 2)) return;
    put(randomInt(0, 2) ? nymph_prefab : shape_collectable[0], stone);
}

void SceneManagerPyramidEscape::landedOn(DriftingStone& stone) { play(tune.at(stone.id % tune.size()), {.overlaps = true}); }

// ---- Hearts

void SceneManagerPyramidEscape::showHeart(Ref<Object> heart) { heart->show(); }

Routine SceneManagerPyramidEscape::loseHeart(Ref<Object> heart) {
    auto ghost = copyAt(dovar_ghost, hero->position());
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
    replypopUpAnimator->play("sad_dovar");
    play(ohNoSound);
}

// ---- The gate

Routine SceneManagerPyramidEscape::arrive() {
    co_await seconds(1);
    last_PopUp->show();
    play(popUpSound);
    co_await seconds(0.1f);
    if (isRight(scroll_snap->panel())) scroll_snap->goOn();
    isSearching = true;
}

void SceneManagerPyramidEscape::ColletableShapeMatch(int curr, int) {
    if (!isSearching || !isRight(curr)) return;
    isSearching = false;
    scroll_snap->isLocked = true;
    run(leave());
}

HelpingHand::Move SceneManagerPyramidEscape::nextMove() {
    if (isSearching) return {pushFrom, pushTo};
    return StoneRun::nextMove();
}

Routine SceneManagerPyramidEscape::leave() {
    play(matchSound);
    copyAt(objectTemplate("core/effects/success"), popupShapeList.at(0)->position(), last_PopUp);
    for (auto& one : popupShapeList) punchScale(one, {0.2f, 0.2f}, 0.5f);
    co_await seconds(1.5f);
    last_PopUp->hide();
    co_await seconds(0.3f);
    Vec2 shut = bluegate->localPosition();
    play(doorOpen);
    co_await moveLocal(bluegate, shut + gateOpening, 1);
    heroAnim->play("walk_cycle");
    play(dovarWalkSound);
    co_await move(hero, wayOut->position(), 2).ease(Ease::linear);
    heroAnim->play("happy");
    copyAt(objectTemplate("core/effects/confetti"), mainCamera()->position() + Vec2{0, 5.4f}, obstacle_parent);
    co_await seconds(1);
    finish();
}

}  // namespace pyramid_escape
