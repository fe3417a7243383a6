/*
 * A popped bubble leaves its burst behind, hands its content to the running stage game and then
 * goes; the music box stays and can be tapped again.
 */
#include "games/music/dance_stage/bubbles.h"

#include "games/music/dance_stage/dance_stage.h"

namespace dance_stage {

void Bubble::pressed() {
    copyAt(burst, position());
    give();
    destroy();
}

void GarmentBubble::created() {
    // Mixed before the picture is taken, so that what is shown is also what is given.
    if (DanceStageGame::instance->mixesGarments) shuffle(garments);
    object().child("Garment")->get<Sprite>()->picture = garments.at(0).picture;
}

void GarmentBubble::give() { DanceStageGame::instance->dressPart(part, garments.at(0)); }

void CostumeBubble::give() { DanceStageGame::instance->dressAll(costume); }

void DanceBubble::give() { DanceStageGame::instance->dance(dance); }

void FrogBubble::give() { DanceStageGame::instance->callFrog(isFromLeft); }

void MusicBox::pressed() {
    DanceStageGame::instance->changeMusic();
    get<Animator>()->playAnew("tap");
}

}  // namespace dance_stage
