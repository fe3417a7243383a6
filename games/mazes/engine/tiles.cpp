/*
 * Answers the figure as it enters and leaves the spots of a maze: tiles light up, sound, burst, or
 * change how the figure looks and where it stands. They switch their own look by turn; those that
 * need a pause go through rest, which also shuts their collider. Portal, collectables and end tile
 * work through the one SceneManagerMazeSkeletonCollect, which must exist by then. The portal
 * clears its handleDrag for the journey, and collectables listen to its onItemCollect to learn
 * that a twin was taken.
 */
#include "games/mazes/engine/tiles.h"

#include "engine/camera.h"
#include "engine/sprite.h"
#include "games/mazes/engine/maze_game.h"
#include "games/mazes/engine/walker.h"

constexpr int inFrontOfMaze = 15;  // but behind the figure

void MazeSkeletionInteractable::turn(bool isOn) {
    show(isOn);
    if (isOn) punchScale(this, {0.15f, -0.2f}, 0.5f);
}

void MazeSkeletionInteractable::sparkle() {
    if (sparkleParticle) shiftOrder(copyAt(sparkleParticle, position()), inFrontOfMaze);
}

// The tile keeps its lit look while its collider is off; both are set back together when the time
// is up.
void MazeSkeletionInteractable::rest(float seconds) {
    get<Collider>()->setOn(false);
    after(seconds, [this] {
        turn(false);
        get<Collider>()->setOn(true);
    });
}

void PopTile::entered(DragObjMaze&) {
    turn(true);
    play(soundEffect, {.overlaps = true});
}

void KeyTile::entered(DragObjMaze&) {
    // A figure that comes back within the 2.5 seconds must cancel the old call, or the key would
    // go dark under it.
    darkening.stop();
    turn(true);
    play(soundEffect, {.overlaps = true});
    sparkle();
}

void KeyTile::left(DragObjMaze&) {
    darkening.stop();
    darkening = after(2.5f, [this] { turn(false); });
}

void AnimatedTile::entered(DragObjMaze&) {
    get<Animator>()->play("tap");
    play(soundEffect, {.overlaps = true});
}

void SwitchTile::entered(DragObjMaze&) {
    turn(true);
    play(soundEffect, {.overlaps = true});
    rest(pause);
}

void JailTile::left(DragObjMaze&) {
    turn(false);
    sparkle();
    play(soundEffect, {.overlaps = true});
}

void BoxTile::entered(DragObjMaze&) {
    // The sparks are a copy of their own, made while the box still has a position to give them.
    sparkle();
    play(soundEffect);
    destroy();
}

// ---- Bubbles

void BubbleTile::entered(DragObjMaze&) {
    turn(true);
    play(soundEffect, {.overlaps = true});
    run(blow());
}

Routine BubbleTile::blow() {
    // With 0.2 seconds before each bubble, five of them keep the tile lit for one second.
    for (int left = randomInt(4, 8); left > 0; left--) {
        co_await seconds(0.2f);
        copyAt(bubble, bubblePoint->position());
    }
    turn(false);
}

void MazeSkeletonBubble::created() {
    get<Sprite>()->picture = randomOf(bubbleSprite);
    object().setLocalScale(0.05f);
    scaleTo(this, randomFloat(0.5f, 1), 1.5f);
    // It drifts up to 3 units sideways on its 10 units up; in 20 seconds that is a rise of half a
    // unit a second.
    Vec2 up{static_cast<float>(randomInt(-3, 3)), 10};
    moveBy(this, up, static_cast<float>(randomInt(12, 20))).ease(Ease::linear).then([this] { burst(); });
}

void MazeSkeletonBubble::pressed() {
    play(burstSound);
    burst();
}

void MazeSkeletonBubble::burst() {
    copyAt(burstEffect, position());
    destroy();
}

// ---- What happens to the figure

void ScannerTile::entered(DragObjMaze& figure) {
    character = &figure;
    turn(true);
    play(soundEffect, {.overlaps = true});
}

void ScannerTile::left(DragObjMaze&) {
    character = nullptr;
    turn(false);
    play(soundEffect, {.overlaps = true});
}

void ScannerTile::frame() {
    // Only x follows the figure; the picture keeps its own height.
    if (character) skeleton->setPosition({character->position().x, skeleton->position().y});
}

void InverseTile::entered(DragObjMaze& figure) { flip(figure, true); }
void InverseTile::left(DragObjMaze& figure) { flip(figure, false); }
void InverseTile::flip(DragObjMaze& figure, bool isUpsideDown) {
    play(soundEffect, {.overlaps = true});
    Vec2 size = figure.look->localScale();
    // The sign is set, not toggled: a height of 1.2 becomes -1.2 and stays so if set again. The
    // width keeps its sign.
    figure.look->setLocalScale({size.x, std::copysign(size.y, isUpsideDown ? -1.f : 1.f)});
}

void TrailTile::entered(DragObjMaze& figure) {
    turn(true);
    play(soundEffect, {.overlaps = true});
    figure.object().getBelow<DragObjectColliderIndicator>()->showTrail(3);
    rest(3);
}

void PortalTile::entered(DragObjMaze& figure) {
    auto& game = *SceneManagerMazeSkeletonCollect::instance;
    // During a journey handleDrag is off, so a portal entered then does not start a second one.
    if (!game.handleDrag) return;
    game.handleDrag = false;
    figure.standAt(position());
    run(carry(&figure));
}

Routine PortalTile::carry(Ref<DragObjMaze> figure) {
    auto& game = *SceneManagerMazeSkeletonCollect::instance;
    // The ')' in the level's way marks the exit, so a level with a portal needs one.
    Vec2 exit = game.level->placeOf(game.level->way.find(')'));
    // Kept before the figure shrinks to 0, since its size and the signs in it could not be
    // regained from there.
    Vec2 size = figure->look->localScale();
    if (auto animator = get<Animator>()) animator->play("tap");
    co_await seconds(0.5f);
    play(soundEffect, {.overlaps = true});
    turnBy(figure->look, 360, 1);
    co_await scaleTo(figure->look, 0, 1);
    float seen = game.level->view().around(exit.x);
    // The figure has no size while the view travels, so its jump to the exit is not seen.
    co_await move(mainCamera(), {seen, mainCamera()->position().y}, 1);
    figure->standAt(exit);
    turnBy(figure->look, 360, 0.5f).ease(Ease::linear);
    scaleTo(figure->look, size, 0.5f);
    // The last turn and growth are not waited for: the figure can be dragged while it still grows.
    game.handleDrag = true;
}

// ---- Collecting

void CollectableTile::started() {
    get<Collider>()->isTrigger = true;
    scaleTo(this, object().localScale() * 1.2f, 1).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
    SceneManagerMazeSkeletonCollect::instance->onItemCollect.listen(this, &CollectableTile::CheckIfCollected);
}

void CollectableTile::entered(DragObjMaze&) {
    // Marked before ItemCollect is called, so that CheckIfCollected does nothing on this tile and
    // only the twin shrinks away.
    if (std::exchange(collected, true)) return;
    motion::stopAll(this);
    get<Collider>()->setOn(false);
    shiftOrder(copyAt(objectTemplate("core/effects/success"), position()), inFrontOfMaze);
    SceneManagerMazeSkeletonCollect::instance->ItemCollect(*this);
}

/// Its twin was taken.
void CollectableTile::CheckIfCollected(Ref<Object> collectedItem) {
    if (collectedItem != item || std::exchange(collected, true)) return;
    // The pulsing from started changes the same scale and would work against the shrinking.
    motion::stopAll(this);
    get<Collider>()->setOn(false);
    scaleTo(this, 0, 0.3f).then([this] { destroy(); });
}

void EndTile::entered(DragObjMaze&) {
    turn(true);
    SceneManagerMazeSkeletonCollect::instance->reachEnd();
}
