#pragma once
#include "petcare/mud_room/mud_pet.h"
#include "world/region_play.h"

namespace mud_room {

constexpr float longestSong = 40;  // seconds

/// Nobody, but who dances as long as a radio plays, or soaps himself as long as water runs.
inline std::string whoIsStuck() {
    static const std::set<std::string> hasAReason{"", "longing", "dancing", "Bathroom_SoapingSelf"};
    for (auto& pet : findAll<MudPet>())
        if (!hasAReason.contains(pet->reaction())) return pet->name() + " in " + pet->reaction();
    return "";
}

/// A region of the mud room, and the pet that is nearest to it.
struct InMudRoom : Region {
    explicit InMudRoom(const std::string& name) : Region("MudRoom", name) {
        auto pets = findAll<MudPet>();
        pet = *std::ranges::min_element(pets, {}, [this](auto& one) { return std::abs(one->position().x - middle); });
    }
    void bring(float x, float view = 0) {
        pet->lieAt({middle + x, -2.6f});
        look(view);
    }
    Ref<MudPet> pet;
};

}  // namespace mud_room
