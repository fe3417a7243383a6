/*
 * Lets a held tool act on what it touches: pets begin a reaction that ends when the tool leaves
 * them, while stream and humming last from press to release.
 */
#include "petcare/mud_room/tools.h"

#include "engine/collider.h"
#include "engine/touch.h"
#include "petcare/mud_room/mud_pet.h"
#include "world/world.h"

namespace mud_room {

void PetTool::pressed() {
    if (stream) stream->play();
    if (humming) World::loop(humming, object());
}

void PetTool::released() {
    Reaches::released();
    if (stream) stream->stop();
    if (humming) World::endLoop(humming, object());
}

void PetTool::touches(Object& thing) {
    if (auto somebody = thing.get<Ticklish>()) somebody->beTickled();
    auto pet = thing.get<MudPet>();
    if (pet && wipes) pet->wipe(get<Movable>()->middle(), 0.9f);
    if (pet && cleans)
        for (auto& one : pet->object().allBelow<Mud>()) one->fadeAway(2);
    // Mud goes from a sleeping pet as well; only mood and reaction need it awake.
    if (!pet || pet->isSleeping()) return;
    if (pet->reaction() != state && !mood.empty()) pet->say(mood);
    pet->beginReaction(state, sound);
}

void PetTool::leaves(Object& thing) {
    if (auto pet = thing.get<MudPet>()) pet->endReaction(state);
}

}  // namespace mud_room
