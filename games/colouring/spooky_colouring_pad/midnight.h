#pragma once
#include "games/colouring/pads/page_show.h"

namespace spooky_colouring_pad {

/// The picture hangs in a dark hall. At midnight all who are drawn there climb out of it, and whoever of them is tapped frightens
/// the host of the house.
class Midnight : public PageShow {
public:
    COMPONENT(Midnight, PageShow, room, dracula)
    Ref<Object> room, dracula;

protected:
    Routine play() override;
    Routine leave() override;

private:
    bool hasRoom(const Object& one) const;
    Routine climbOut(Ref<Object> one, int number);
    Routine frighten();
    Vec2 host;  ///< where Dracula stands
    RoutineHandle fright;
};

}  // namespace spooky_colouring_pad
