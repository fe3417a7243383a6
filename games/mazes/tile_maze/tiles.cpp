/*
 * Says what each kind of tile does when the figure enters or leaves it. Most answer by themselves
 * with light, sound and sparks; some change the figure's look or place, and collectables and the
 * end report to the game manager, which goes on from there. Tiles share `turn` for the light and
 * `rest` for a pause in which they cannot be entered. Collectables also hear of each other through
 * the manager's `onCollected`, so that twins vanish together.
 */
#include "games/mazes/tile_maze/tiles.h"

#include "core/back/back_button.h"
#include "engine/camera.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "games/mazes/tile_maze/maze_game.h"
#include "games/mazes/tile_maze/walker.h"

constexpr int inFrontOfMaze = 15;  // but behind the figure

void MazeTile::turn(bool isOn) {
    light(isOn);
    if (!isOn) return;
    // Only what is seen: if its trigger swung along, a figure at the rim would come by again and again.
    for (auto& seen : object().children()) punchScale(seen, {0.15f, -0.2f}, 0.5f);
}

void MazeTile::pulse() { scaleTo(this, object().localScale() * 1.2f, 1).ease(Ease::sineInOut).loops(0, Loop::backAndForth); }

/// Behind the figure's face.
static void sparkleAt(Vec2 place, const Ref<Object>& sparks) {
    auto made = copyAt(sparks, place);
    moveToLayer(made, Layer());
    shiftOrder(made, inFrontOfMaze);
}

void MazeTile::sparkle() {
    if (sparks) sparkleAt(position(), sparks);
}

// The collider is off for the whole pause, so the figure cannot set the tile off again before it
// is dark. `PopTile` starts the pause when the figure leaves, `SwitchTile` and `TrailTile` when it
// enters.
void MazeTile::rest(float seconds) {
    get<Collider>()->setOn(false);
    after(seconds, [this] {
        turn(false);
        get<Collider>()->setOn(true);
    });
}

void PopTile::entered(MazeFigure&) {
    turn(true);
    play(sound, {.overlaps = true});
}

void KeyTile::entered(MazeFigure&) {
    // A figure that comes back after 2 seconds would otherwise see the key go dark half a second
    // later, while still standing on it.
    darkening.stop();
    turn(true);
    play(sound, {.overlaps = true});
    sparkle();
}

void KeyTile::left(MazeFigure&) {
    darkening.stop();
    darkening = after(2.5f, [this] { turn(false); });
}

void AnimatedTile::entered(MazeFigure&) {
    object().getBelow<Animator>()->play("tap");
    play(sound, {.overlaps = true});
}

void SwitchTile::entered(MazeFigure&) {
    turn(true);
    play(sound, {.overlaps = true});
    rest(pause);
}

void JailTile::left(MazeFigure&) {
    turn(false);
    sparkle();
    play(sound, {.overlaps = true});
}

void BoxTile::entered(MazeFigure&) {
    sparkle();
    play(sound);
    // Last, because the sparks need the tile's position.
    destroy();
}

// ---- Bubbles

void BubbleTile::entered(MazeFigure&) {
    turn(true);
    play(sound, {.overlaps = true});
    run(blow());
}

Routine BubbleTile::blow() {
    // One bubble every 0.2 seconds, so five of them keep the tile lit for one second.
    for (int left = randomInt(4, 8); left > 0; left--) {
        co_await seconds(0.2f);
        copyAt(bubble, bubblePoint->position());
    }
    turn(false);
}

void MazeBubble::created() {
    get<Sprite>()->picture = randomOf(looks);
    object().setLocalScale(0.05f);
    scaleTo(this, randomFloat(0.5f, 1), 1.5f);
    // Ten units up in 12 to 20 seconds, with a drift of up to three to either side. If nothing
    // bursts it earlier, it bursts at the end of that way.
    Vec2 up{static_cast<float>(randomInt(-3, 3)), 10};
    moveBy(this, up, static_cast<float>(randomInt(12, 20))).ease(Ease::linear).then([this] { burst(); });
}

/// At the back button, where a finger that hunts it would leave the game.
void MazeBubble::frame() {
    constexpr float near = 1.7f;
    if (auto wayBack = findFirst<DoubleTapToBack>(); wayBack && distance(position(), wayBack->position()) < near) burst();
}

/// It takes nobody's finger from the figure behind it.
void MazeBubble::pressed() {
    // The sound belongs to the tap; a bubble that bursts by itself does so silently.
    play(burstSound);
    burst();
    auto figure = MazeGameManager::instance->character;
    // There may be no figure, or the finger may have hit the bubble beside it; then the touch ends
    // with the bubble.
    if (!figure || !figure->get<Collider>()->holds(touchingFinger().position())) return;
    handTouchTo(figure);
    // The press was spent on the bubble, so the figure is told of it here and can be led without
    // lifting the finger.
    figure->pressed();
}

void MazeBubble::burst() {
    copyAt(burstEffect, position());
    destroy();
}

// ---- What happens to the figure

void ScannerTile::entered(MazeFigure& figure) {
    character = &figure;
    turn(true);
    play(sound, {.overlaps = true});
}

void ScannerTile::left(MazeFigure&) {
    character = nullptr;
    turn(false);
    play(sound, {.overlaps = true});
}

void ScannerTile::frame() {
    // Just x follows the figure, so the picture slides along behind its window at a fixed height.
    if (character) skeleton->setPosition({character->position().x, skeleton->position().y});
}

void UpsideDownTile::entered(MazeFigure& figure) { flip(figure, true); }
void UpsideDownTile::left(MazeFigure& figure) { flip(figure, false); }
void UpsideDownTile::flip(MazeFigure& figure, bool isUpsideDown) {
    play(sound, {.overlaps = true});
    Vec2 size = figure.look->localScale();
    // Sets the sign instead of changing it, so entering twice does not turn the figure back: 0.8
    // becomes -0.8 and stays so until it leaves.
    figure.look->setLocalScale({size.x, std::copysign(size.y, isUpsideDown ? -1.f : 1.f)});
}

void TrailTile::entered(MazeFigure& figure) {
    turn(true);
    play(sound, {.overlaps = true});
    figure.object().getBelow<MazeFeeler>()->showTrail(3);
    rest(3);
}

void PortalTile::entered(MazeFigure& figure) {
    auto& game = *MazeGameManager::instance;
    // While the figure is being carried, or may not be led for another reason, the portal does not
    // start a second journey.
    if (!game.canLead) return;
    game.canLead = false;
    figure.standAt(position());
    run(carry(&figure));
}

Routine PortalTile::carry(Ref<MazeFigure> figure) {
    Ref<MazeGameManager> game = MazeGameManager::instance;
    // A maze with a portal needs a field with the sign `)`, since `find` gives -1 without one.
    Vec2 exit = game->level->placeOf(game->level->way.find(')'));
    // Read before the figure shrinks to nothing, as it is the size to grow back to.
    Vec2 size = figure->look->localScale();
    if (auto animator = get<Animator>()) animator->play("tap");
    co_await seconds(0.5f);
    play(sound, {.overlaps = true});
    turnBy(figure->look, 360, 1);
    co_await scaleTo(figure->look, 0, 1);
    if (!game->isInView(exit.x)) co_await move(mainCamera(), {game->level->view().around(exit.x), mainCamera()->position().y}, 1);
    // The jump happens at size 0, after the view has arrived, so it is not seen.
    figure->standAt(exit);
    turnBy(figure->look, 360, 0.5f).ease(Ease::linear);
    // Nobody waits for this, so the figure can be led again while it is still growing.
    scaleTo(figure->look, size, 0.5f);
    game->leadOn();
}

// ---- Collecting

void CollectableTile::started() {
    get<Collider>()->isTrigger = true;
    pulse();
    MazeGameManager::instance->onCollected.listen(this, &CollectableTile::twinCollected);
}

void CollectableTile::entered(MazeFigure&) {
    // Set before the manager is told: if `onCollected` comes back to this very tile,
    // `twinCollected` finds it taken and leaves it alone.
    if (std::exchange(collected, true)) return;
    motion::stopAll(this);
    get<Collider>()->setOn(false);
    sparkleAt(position(), objectTemplate("core/effects/success"));
    MazeGameManager::instance->collect(*this);
}

/// Its twin was taken.
void CollectableTile::twinCollected(Ref<Object> collectedItem) {
    // The item is compared first, so that another item's event does not mark this tile as
    // collected.
    if (collectedItem != item || std::exchange(collected, true)) return;
    // Ends the pulsing, which would work against the shrinking. The twin is not reported to
    // `collect`, so the pair counts once.
    motion::stopAll(this);
    get<Collider>()->setOn(false);
    scaleTo(this, 0, 0.3f).then([this] { destroy(); });
}

void EndTile::entered(MazeFigure&) {
    turn(true);
    MazeGameManager::instance->reachEnd();
}
