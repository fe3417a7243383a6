#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/standstill.h"
#include "core/pet/pet.h"
#include "games/arcade/party/rockets.h"
#include "games/arcade/party/star_picture.h"

namespace fire_work {

/// Rockets rise from the boats of a harbour, and the child bursts them with all its fingers for as long as it likes. The chosen
/// pet looks on.
class FireWorkManager : public MiniGameManager {
public:
    MANAGER(FireWorkManager, MiniGameManager, launcher, boats, prefabPet, petPlace, shore, pointer, stars, friends)
    Ref<RocketLauncher> launcher;
    std::vector<Ref<Object>> boats;
    Ref<Object> prefabPet, petPlace, shore;
    Ref<Object> pointer;  ///< the hand that comes to a rocket when nobody plays
    Ref<StarPicture> stars;
    std::vector<Picture> friends;  ///< who come among the stars, one after another
    Ref<Pet> pet;

    void started() override;
    void frame() override;

private:
    void launch();
    void admire(Ref<Rocket> rocket);
    void mirror(const Rocket& rocket);
    Routine nextFriend();
    Standstill standstill;
    Ref<Rocket> shown;
    size_t seen = 0;  ///< friends among the stars
    int bursts = 0;
};

}  // namespace fire_work
