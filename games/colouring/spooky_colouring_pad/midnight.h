#pragma once
#include "games/colouring/pads/page_show.h"

namespace spooky_colouring_pad {

/// The picture hangs in a dark hall. At midnight all who are drawn there climb out of it, and whoever of them is tapped grows
/// and frightens the host of the house. With each of them the hall gets brighter, and when all have done so, there is a ball.
class Midnight : public PageShow {
public:
    COMPONENT(Midnight, PageShow, room, ballroom, dracula)
    Ref<Object> room, ballroom, dracula;  ///< the hall in the dark, and in all its lights

protected:
    Routine play() override;
    Routine leave() override;

private:
    std::vector<Ref<Object>> chooseGuests() const;
    Routine climbOut(Ref<Object> one, Vec2 foot, Vec2 room);
    void brighten(float share);
    void grow(Ref<Object> one);
    Routine frighten();
    Routine dance();
    struct Guest {
        Ref<Object> who, picture;
        Vec2 place, scale;  ///< in the picture, to which it goes back
        Vec2 usual;         ///< how large it is in the hall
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
