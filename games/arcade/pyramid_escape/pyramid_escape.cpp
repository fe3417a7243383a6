#include "games/arcade/pyramid_escape/pyramid_escape.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"

namespace pyramid_escape {

void PyramidEscapeGame::started() {
    wanted = randomInt(0, static_cast<int>(shapes.size()));
    StoneRun::started();
    for (auto& stone : stones) stone->anim->speed = randomFloat(0.8f, 1.2f);  // each bobs in its own time
    for (auto& one : wantedShapes) one->picture = shapes[wanted];
    wheel->onRest.listen(this, &PyramidEscapeGame::panelRests);
    canJump = false;
    run(intro());
}

/// The gate falls shut behind him.
Routine PyramidEscapeGame::intro() {
    play(introSound);
    co_await seconds(1.7f);
    co_await throughCircle(storyView, wayView);
    canJump = true;
}

void PyramidEscapeGame::furnish(DriftingStone& stone, int) {
    stone.object().child("Drum")->get<Sprite>()->picture = randomOf(drums);
    if (randomInt(0, 2)) return;
    put(randomInt(0, 2) ? butterflyBubble : shapeTemplates.at(wanted), stone);
}

void PyramidEscapeGame::landedOn(DriftingStone& stone) { play(tune.at(stone.id % tune.size()), {.overlaps = true}); }

// ---- Hearts

void PyramidEscapeGame::showHeart(Ref<Object> heart) { heart->show(); }

Routine PyramidEscapeGame::loseHeart(Ref<Object> heart) {
    auto ghost = copyAt(ghostTemplate, hero->position());
    hero->hide();
    play(ghostSound);
    shakeTurn(heart, 30, 1.4f);
    co_await move(ghost, ghost->position() + Vec2{6, 0}, 1).ease(Ease::sineOut);
    move(ghost, ghost->position() + Vec2{0, 15}, 1).ease(Ease::quadIn).then([ghost] { ghost->destroy(); });
    co_await seconds(0.6f);
    play(sadSound);
    copyAt(objectTemplate("core/effects/pop"), heart->position(), heart->parent());
    heart->hide();
}

void PyramidEscapeGame::outOfHearts() { sadDovar->play("sad"); }

void PyramidEscapeGame::replay() {
    playClick();
    GameManager::instance->goToScene(object().scene().name);
}

// ---- The gate

Routine PyramidEscapeGame::arrive() {
    co_await seconds(1);
    lock->show();
    play(panelSound);
    co_await seconds(0.1f);
    if (isRight(wheel->panel())) {
        wheel->isLocked = true;  // a finger could stop it where it is
        wheel->goOn();
        co_await until([this] { return !wheel->isMoving(); });
        wheel->isLocked = false;
    }
    isSearching = true;
}

void PyramidEscapeGame::panelRests(int current, int) {
    if (!isSearching || !isRight(current)) return;
    isSearching = false;
    wheel->isLocked = true;
    run(leave());
}

HelpingHand::Move PyramidEscapeGame::nextMove() {
    if (isSearching) return {pushFrom, pushTo};
    return StoneRun::nextMove();
}

Routine PyramidEscapeGame::leave() {
    play(matchSound);
    copyAt(objectTemplate("core/effects/success"), wantedShapes.at(0)->position(), lock);
    for (auto& one : wantedShapes) punchScale(one, {0.2f, 0.2f}, 0.5f);
    co_await seconds(1);
    lock->hide();
    Vec2 shut = gate->localPosition();
    play(gateSound);
    co_await moveLocal(gate, shut + gateOpening, 1);
    heroAnim->play("stroll");
    play(walkSound, {.loops = true});
    co_await move(hero, wayOut->position(), 1.2f).ease(Ease::linear);
    hush(walkSound);
    heroAnim->play("dance");
    endCircle->setPosition(neighbour->point("mouth"));
    gameOver(run(shutGate(shut)));
}

/// Behind him, when he has shown how glad he is.
Routine PyramidEscapeGame::shutGate(Vec2 shut) {
    constexpr int behindGate = -128;
    co_await seconds(1.5f);
    shiftOrder(hero, behindGate);
    play(gateSound);
    co_await moveLocal(gate, shut, 0.9f).ease(Ease::quadIn);
}

}  // namespace pyramid_escape
