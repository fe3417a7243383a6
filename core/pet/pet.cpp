#include "core/pet/pet.h"

#include "core/game_manager/game_manager.h"
#include "core/pet/chosen_pet.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"

void PetVoice::started() {
    get<Figure>()->talkWhile([voice = get<AudioSource>()] { return voice->isPlaying(); });
}

void PetVoice::playSound(const std::string& state) {
    auto voice = get<AudioSource>();
    auto line = std::ranges::find(lines, state, &Line::state);
    if (line == lines.end() || !voice->isWorking() || (!canPlayAudio && !line->lasts)) return;
    voice->isLooping = line->lasts;
    lasting = line->lasts ? state : "";
    SoundManager::instance->playOn(voice, line->clip);
    if (!canPlayAudio) voice->pause();
}

void PetVoice::frame() {
    if (lasting.empty()) return;
    auto voice = get<AudioSource>();
    if (get<Animator>()->state() == lasting) return canPlayAudio ? voice->resume() : voice->pause();
    lasting.clear();
    voice->stop();
    voice->isLooping = false;
}

void Pet::beChosen() { get<Figure>()->become(petNames.at(chosenPet)); }

int Pet::number() const { return static_cast<int>(std::ranges::find(petNames, get<Figure>()->figureName()) - petNames.begin()); }

void Pet::show(const Outfit& outfit) {
    auto& garments = outfit.garments;
    auto& parts = clothes->children();
    for (size_t i = 0; i < parts.size(); i++) parts[i]->get<DressedPart>()->wear(i < garments.size() ? garments[i] : Garment());
}

void Pet::wear(const std::string& part, const Garment& garment) {
    if (outfit().costume >= 0) undress();
    clothes->child(part)->get<DressedPart>()->wear(garment);
    auto& garments = PetOutfits::instance->outfits.at(number()).garments;
    garments.clear();
    for (auto& one : clothes->children()) garments.push_back(one->get<DressedPart>()->worn());
}

void Pet::wear(const Outfit& costume) {
    PetOutfits::instance->outfits.at(number()) = costume;
    dress();
}

void Pet::enableCharacter(bool enable) {
    if (auto voice = get<PetVoice>()) voice->canPlayAudio = enable;
    object().setLocalScale(enable ? defaultScale : Vec2{});
}

void Pet::play(const std::string& name) {
    stopCalls(&Pet::rest);
    get<Animator>()->playAnew(name);
    if (auto voice = get<PetVoice>()) voice->playSound(name);
}

void Pet::playAndRest(const std::string& name) {
    constexpr float shortest = 3;  // seconds
    play(name);
    after(std::max(shortest, get<Animator>()->length()), &Pet::rest);
}

void Pet::fidget() {
    static const std::vector<const char*> ways{"show", "clap", "mama", "dance", "giggle"};
    if (plays("idle")) playAndRest(randomOf(ways));
}

void Pet::rest() {
    if (!plays("idle")) play("idle");
}

void Pet::frame() {
    if (!isPointerPressed() || GameManager::instance->worldLock || isPointerOverInterface()) return;
    for (auto& touched : collidersAt(pointer().position()))
        for (auto [part, reaction] :
             {std::pair{"Head", "patted"}, {"Hand", "clap"}, {"Belly", "giggle"}, {"Leg", "feet_tickled"}})
            if (touched->object().tag == part && touched->object().getAbove<Pet>() == this) {
                if (!plays("walk")) return play(reaction);  // else it would slide along
                if (auto voice = get<PetVoice>()) voice->playSound(reaction);
                return;
            }
}
