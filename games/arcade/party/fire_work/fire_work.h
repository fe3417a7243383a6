#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/standstill.h"
#include "core/pet/pet.h"
#include "games/arcade/party/rockets.h"
#include "games/arcade/party/star_picture.h"

namespace fire_work {

/// Rockets rise from the boats of a harbour, and the child bursts them with all its fingers for as long as it likes; a burst sets
/// off the rockets beside it. Its light draws friends into the sky, one after another. They come down to the chosen pet, and once
/// all are there, the largest rocket of all rises, and the harbour lights up for their dance.
class FireWorkManager : public MiniGameManager {
public:
    MANAGER(FireWorkManager, MiniGameManager, launcher, boats, prefabPet, petPlace, shore, pointer, stars, portraits, friends,
            glare)
    Ref<RocketLauncher> launcher;
    std::vector<Ref<Object>> boats;
    Ref<Object> prefabPet, petPlace, shore;
    Ref<Object> pointer;  ///< the hand that comes to a rocket when nobody plays
    Ref<StarPicture> stars;
    std::vector<Picture> portraits;    ///< of the friends, among the stars
    std::vector<Ref<Object>> friends;  ///< who come down from there
    Ref<Object> glare;                 ///< the light of a burst on sky and town
    Ref<Pet> pet;

    void started() override;
    void frame() override;

private:
    void launch();
    void admire(Ref<Rocket> rocket);
    void lightUp(const Rocket& rocket);
    void mirror(const Rocket& rocket);
    void setOffNeighbours(Vec2 from);
    Routine comeDown();
    Routine launchLargest();
    Routine celebrate();
    Standstill standstill;
    Ref<Rocket> shown;
    size_t met = 0;  ///< friends who have come down
    size_t launches = 0;
    int bursts = 0;
    bool isCelebrating = false;
};

}  // namespace fire_work
