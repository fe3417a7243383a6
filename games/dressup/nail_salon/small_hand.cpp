#include "games/dressup/nail_salon/small_hand.h"

namespace nail_salon {

const std::vector<Ref<Sprite>>& SmallHand::belongTo(int guest) {
    skin->picture = guests.at(guest).skin;
    marks->picture = guests.at(guest).marks;
    bool hasPaw = guest > 0;
    for (auto& one : nails) one->object().setShown(!hasPaw);
    for (auto& one : claws) one->object().setShown(hasPaw);
    return hasPaw ? claws : nails;
}

}  // namespace nail_salon
