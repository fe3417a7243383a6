#pragma once
#include "core/hint_hand/helping_hand.h"
#include "engine/interface/tappable.h"
#include "petcare/pet_room.h"

namespace flower_room {

/// The pet smells it.
class Flower : public Tappable {
public:
    COMPONENT(Flower, Tappable, number)
    int number = 0;  ///< the mark that it makes on the bar

protected:
    void tapped() override;
};

/// Three flowers pay the smiley.
class FlowerRoom : public PetRoom {
public:
    MANAGER(FlowerRoom, PetRoom, help)
    Ref<HelpingHand> help;
    void started() override;

private:
    HelpingHand::Move nextMove() const;
};

}  // namespace flower_room
