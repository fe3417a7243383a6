/*
 * Lays out what was found in a maze, round by round, and has the child put it in place.
 * `startArrangement` deals out one round, each placed thing reports to `countPlaced`, and that
 * starts the next round or tells the game that all is done. The two counters carry the state
 * between these calls.
 */
#include "games/mazes/tile_maze/arrangement.h"

#include "engine/animator.h"
#include "games/mazes/tile_maze/maze_game.h"

void MazeWorkshop::startArrangement() {
    auto& game = *MazeGameManager::instance;
    game.inventory->play("collect");
    play(game.moveSound);
    // With three places and five things, round 1 starts at `found[3]`, lays out two and leaves one
    // place empty.
    size_t next = roundCount * places.size();
    for (size_t i = 0; i < places.size() && next < game.found.size(); i++)
        run(layOut(copyAt(game.found[next++], game.boxPlace->position()), places[i]->position()));
}

Routine MazeWorkshop::layOut(Ref<Object> thing, Vec2 place) {
    auto item = thing->get<FoundThing>();
    thing->get<Collider>()->setOn(false);
    thing->setLocalScale(0.3f);
    co_await seconds(0.5f);
    scaleTo(thing, item->atRest, 0.5f).ease(Ease::backOut);
    co_await jump(thing, place, 1, 1, 0.5f);
    item->laidOut();
}

void MazeWorkshop::countPlaced() {
    auto& game = *MazeGameManager::instance;
    if (++dropCount >= game.found.size()) {
        // Reset before the game is told, so that the next maze counts from zero.
        dropCount = roundCount = 0;
        game.placedAll();
    } else if (dropCount % places.size() == 0) {
        roundCount++;
        startArrangement();
    }
}

Routine MazeWorkshop::swallow(Ref<Object> figure) {
    wormHole->play("open");
    co_await seconds(0.8f);
    play(MazeGameManager::instance->moveSound);
    turnBy(figure, 360, 0.8f);
    move(figure, wormHole->position(), 0.4f);
    // Only the shrinking is awaited. The turn runs beside it for the same 0.8 seconds, and the
    // move is over halfway through.
    co_await scaleTo(figure, 0, 0.8f).ease(Ease::quadIn);
    figure->hide();
    wormHole->play("shut");
    co_await seconds(0.5f);
}

// ---- What is put in its place

void FoundThing::laidOut() { waitHere(); }

void FoundThing::pressed() {
    Drag::pressed();
    if (!isDragged) return;
    scaleTo(this, inHand, 0.15f);
    play(MazeGameManager::instance->tapSound);
}

void FoundThing::placed(Ref<FoundThingPlace> place) {
    auto& game = *MazeGameManager::instance;
    play(game.dropSound);
    place->take(*this);
    destroy();
    game.workshop->countPlaced();
}

void FoundThing::arrivedHome() {
    Drag::arrivedHome();
    scaleTo(this, atRest, 0.15f);
}
