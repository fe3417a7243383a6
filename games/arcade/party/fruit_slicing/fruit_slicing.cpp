/*
 * Throws one fruit a side on a repeating call and turns each slice into sound, score and juice
 * through one signal, with a bomb lowering its side's score instead. The computer plays through
 * the watched zones: a thing that enters one can start a swipe, which ends in a call of that
 * thing's own mouseEnterWork.
 */
#include "games/arcade/party/fruit_slicing/fruit_slicing.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"

namespace fruit_slicing {

bool FruitSlicingArea::isDrawnAt(Vec2 place) const { return !FruitSlicingParty::instance->isAIOn || partyField(0).holds(place); }

void WatchedZone::contactBegan(Collider& other) {
    if (auto thing = other.get<Sliceable>()) FruitSlicingParty::instance->swipeAt(thing);
}

// ---- The game

void FruitSlicingParty::started() {
    PartyManager::started();
    Sliceable::onSliced.listen(this, &FruitSlicingParty::sliced);
    area->setOn(false);
}

void FruitSlicingParty::beginPlay() {
    area->setOn(true);
    for (auto& one : sensors) one->setShown(isAIOn);
    aiPointer->setShown(isAIOn);
    every(0, 1, &FruitSlicingParty::createWatermelonBalloon);
}

void FruitSlicingParty::createWatermelonBalloon() {
    for (int side : {0, 1}) {
        auto thrown = thrower->throwFruit(partyField(side), halves.at(side));
        // The slice handler learns from this whose score and juice to change, so it has to be set
        // on each thrown thing.
        thrown->foodSideId = side;
        thrown->isTouchable = !isComputer(side);
        playerFriends.at(side)->lookAt(thrown);
    }
}

void FruitSlicingParty::sliced(Ref<Sliceable> thing) {
    int side = thing->foodSideId;
    bird->lookAt(thing);
    bird->get<Animator>()->play(thing->isBomb ? "scared" : "happy");
    if (thing->isBomb) {
        play(bombSound, {.overlaps = true});
        shake(halves.at(side), {0.3f, 0.14f}, 0.8f);
        progressBarLower(side, 2);
        pour(side, juice.at(side)->colour);
        return;
    }
    play(sliceSound, {.overlaps = true});
    progressBarFill(side);
    pour(side, thing->kinds[thing->kind].juice);
}

void FruitSlicingParty::pour(int side, Colour colour) {
    auto& drink = juice.at(side);
    // The cast keeps the division in floating point: 5 of 20 gives a fill of 0.25. The level comes
    // from sideProgress, so callers change the score before they pour.
    number(drink->fill, sideProgress[side] / static_cast<float>(maxFruitToCut), 0.4f,
           [drink](float fill) { drink->fill = fill; });
    tint(drink, mix(drink->colour, colour, 0.6f), 0.4f);
    punchScale(drink->object().parent(), {0.06f, -0.06f}, 0.4f);
}

std::vector<Ref<Object>> FruitSlicingParty::toTouch() const {
    std::vector<Ref<Object>> fruits;
    for (auto& fruit : findAll<Sliceable>())
        if (fruit->foodSideId == 0 && fruit->cut && !fruit->isBomb && fruit->position().y > -2.5f) fruits.push_back(fruit);
    return fruits;
}

void FruitSlicingParty::endPlay() {
    stopCalls(&FruitSlicingParty::createWatermelonBalloon);
    area->setOn(false);
    for (auto& one : sensors) one->hide();
    aiPointer->hide();
}

// ---- The computer

void FruitSlicingParty::swipeAt(Ref<Sliceable> target) {
    // The exchange stands last, so the flag is set only when a swipe really starts. While it is
    // set, further contacts are dropped, not kept for later.
    if (!isWon && target->cut && !std::exchange(isAiHit, true)) run(swipe(target));
}

Routine FruitSlicingParty::swipe(Ref<Sliceable> target) {
    auto trail = copyAt(aiTrail, aiPointer->position());
    // Both are taken before anything moves. The blade goes to where the target was at the start,
    // and the target is hit after 0.2 seconds even if it has flown on.
    Vec2 place = target->position(), way = place - aiPointer->position();
    move(aiPointer, place, 0.2f);
    co_await move(trail, place, 0.2f);
    destroyTrail(trail);
    // Cleared before the check below, or a target that vanished during the move, or a game won
    // meanwhile, would keep the computer from swiping again.
    isAiHit = false;
    if (target && !isWon) target->mouseEnterWork(way);
}

}  // namespace fruit_slicing
