#include "games/music/dance_stage/bubbles.h"

#include "core/sound_manager/sound_manager.h"
#include "games/music/dance_stage/dance_musical_scene_manager.h"

namespace dance_stage {

void DanceMusicalBubbalObject::created() {
    spr = object().child(0)->get<Sprite>();
    ChangeSprit();
}

/// A bubble with a whole dress has a small fox in it, who wears it.
void DanceMusicalBubbalObject::ChangeSprit() {
    auto& scene = *DanceMusicalSceneManager::instance;
    if (id > 6) return dress(object().allBelow<DanceMusicalsBodyObject>(), scene.foxDress.at(id - 7).foxDressData);
    if (scene.randomDress) shuffle(ownSprit);
    spr->picture = ownSprit.at(0).picture;
}

void DanceMusicalBubbalObject::pressed() {
    auto& scene = *DanceMusicalSceneManager::instance;
    scene.spritChange(id, id > 6 ? Garment() : ownSprit.at(0));
    copyAt(particaleffect, position());
    motion::stopAll(objectPointer());
    hide();
    scene.countSound %= static_cast<int>(scene.exprectionSound.size());
    play(scene.exprectionSound[scene.countSound++], {.overlaps = true});
    after(2, [this] { destroy(); });
}

void DanceMusicalAnimationPlay::pressed() {
    copyAt(particaleffect, position());
    DanceMusicalSceneManager::instance->dance(aniamtionName);
    destroy();
}

void DanceMusicalFrog::pressed() {
    copyAt(particalEffect, position());
    auto& scene = *DanceMusicalSceneManager::instance;
    left ? scene.FrogEnterLeftSide() : scene.FrogEnterRightSide();
    destroy();
}

void DanceMusicalBox::pressed() {
    DanceMusicalSceneManager::instance->ChangeBGMusic();
    get<Animator>()->play("tap");
}

}  // namespace dance_stage
