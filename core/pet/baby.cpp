#include "core/pet/baby.h"

#include "core/game_manager/game_manager.h"
#include "core/pet/chosen_pet.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"

void PlayAudio::started() {
    get<Figure>()->talkWhile([voice = get<AudioSource>()] { return voice->isPlaying(); });
}

void PlayAudio::PlaySound(const std::string& state) {
    auto voice = get<AudioSource>();
    if (!canPlayAudio || !voice->isWorking()) return;
    auto line = std::ranges::find(allAudioClips, state, &Line::state);
    if (line != allAudioClips.end()) SoundManager::instance->PlaySFX(voice, line->clip);
}

void Baby::beChosen() { get<Figure>()->become(petNames.at(GameManager::instance->petCareCharacterId)); }

void Baby::dress() {
    auto& game = *GameManager::instance;
    auto wear = [](const Ref<Object>& thing, const Ref<Object>& holder) {
        if (thing) copy(thing, holder);
    };
    if (game.pc_SplDressPrefab) return wear(game.pc_SplDressPrefab, dressHolder);
    wear(game.pc_GlassPrefab, glassHolder);
    wear(game.pc_HatPrefab, HatHolder);
    wear(game.pc_ShirtPrafab, shirtHolder);
    for (auto& foot : shoeHolder) wear(game.pc_ShoePrefab, foot);
}

void Baby::EnableCharacter(bool enable) {
    if (auto voice = get<PlayAudio>()) voice->canPlayAudio = enable;
    object().setLocalScale(enable ? defaultScale : Vec2{});
}

void Baby::Play(const std::string& name) {
    get<Animator>()->play(name);
    if (auto voice = get<PlayAudio>()) voice->PlaySound(name);
}

void Baby::frame() {
    if (!isPointerPressed() || GameManager::instance->disableClickOnScreen || isPointerOverInterface()) return;
    for (auto& touched : collidersAt(pointer().position()))
        for (auto [part, reaction] :
             {std::pair{"Head", "Touch_Head"}, {"Hand", "Touch_Hands"}, {"Belly", "Touch_Belly"}, {"Leg", "Touch_Feet"}})
            if (touched->object().tag == part) return Play(reaction);
}
