#pragma once
#include "core/world/region_test.h"
#include "petcare/mud_room/mud_pet.h"

namespace mud_room {

/// A region of the mud room, and the pet that is there or comes.
struct InMudRoom : Region {
    explicit InMudRoom(const std::string& name) : Region("MudRoom", name) {
        if (auto own = region->getBelow<MudPet>()) pet = own;
    }
    void bring(float x, float view = 0) {
        pet->lieAt({middle + x, -2.6f});
        look(view);
    }
    Ref<MudPet> pet = findFirst<MudPet>();
};

}  // namespace mud_room
