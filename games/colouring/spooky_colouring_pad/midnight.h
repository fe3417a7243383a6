#pragma once
#include "games/colouring/pads/page_show.h"

namespace spooky_colouring_pad {

/// The picture hangs in a dark hall. At midnight all who are drawn there climb out of it, and whoever of them is tapped grows
/// and frightens the host of the house. When all have done so, he gives in and there is a ball.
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
    void grow(Ref<Object> one);
    Routine frighten();
    Routine dance();
    struct Guest {
        Ref<Object> who, picture;
        Vec2 place, scale;  ///< in the picture, to which it goes back
        float turn;
        bool hasScared = false;
    };
    std::vector<Guest> guests;
    Vec2 host;  ///< where Dracula stands
    RoutineHandle fright, ball;
    bool areAllOut = false;  ///< who leave the picture
    bool isBall = false;
};

}  // namespace spooky_colouring_pad
