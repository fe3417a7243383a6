#include "games/music/dance_stage/bubbles.h"

#include "core/sound_manager/sound_manager.h"
#include "games/music/dance_stage/dance_stage.h"

namespace dance_stage {

void DressBubble::created() {
    sprite = object().child(0)->get<Sprite>();
    changeSprite();
}

/// A bubble with a whole dress has a small fox in it, who wears it.
void DressBubble::changeSprite() {
    auto& scene = *DanceStageGame::instance;
    if (id > 6) return dress(object().allBelow<FoxPart>(), scene.foxDress.at(id - 7).foxDressData);
    if (scene.randomDress) shuffle(ownSprite);
    sprite->picture = ownSprite.at(0).picture;
}

void DressBubble::pressed() {
    auto& scene = *DanceStageGame::instance;
    scene.spriteChange(id, id > 6 ? Garment() : ownSprite.at(0));
    copyAt(particleEffect, position());
    motion::stopAll(objectPointer());
    hide();
    scene.countSound %= static_cast<int>(scene.expressionSound.size());
    play(scene.expressionSound[scene.countSound++], {.overlaps = true});
    after(2, [this] { destroy(); });
}

void DanceBubble::pressed() {
    copyAt(particleEffect, position());
    DanceStageGame::instance->dance(animationName);
    destroy();
}

void FrogBubble::pressed() {
    copyAt(particleEffect, position());
    auto& scene = *DanceStageGame::instance;
    left ? scene.frogEnterLeftSide() : scene.frogEnterRightSide();
    destroy();
}

void MusicBox::pressed() {
    DanceStageGame::instance->changeBGMusic();
    get<Animator>()->play("tap");
}

}  // namespace dance_stage
