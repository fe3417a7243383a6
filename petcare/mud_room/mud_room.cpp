#include "petcare/mud_room/mud_room.h"

#include "core/game_manager/game_manager.h"
#include "core/pet/chosen_pet.h"
#include "core/sound_manager/sound_manager.h"
#include "petcare/mud_room/mud_pet.h"

namespace mud_room {

void MudRoom::started() {
    World::started();
    letPetsIn();
    SoundManager::instance->playMusic(music, true);
}

/// The child's own pet waits where the visit begins, others further in.
void MudRoom::letPetsIn() {
    auto pets = findAll<MudPet>();
    std::ranges::sort(pets, {}, [](auto& pet) { return pet->position().x; });
    size_t who = chosenPet;
    for (auto& pet : pets) pet->get<Figure>()->become(petNames.at(who++ % petNames.size()));
}

}  // namespace mud_room
