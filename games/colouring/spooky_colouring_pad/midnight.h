#pragma once
#include "games/colouring/pads/page_show.h"

namespace spooky_colouring_pad {

/// The picture hangs in a dark hall. At midnight all who are drawn there climb out of it. Whoever of them is touched has its act
/// with the host of the house: it carries him through the air, rolls with him on its back, frightens him or dances with him. Then
/// it jumps back into the picture, which gets its colours again, as the hall its lights. When all are back there is a ball in the
/// picture, as large as there is room.
class Midnight : public PageShow {
public:
    COMPONENT(Midnight, PageShow, room, ballroom, dracula)
    Ref<Object> room, ballroom, dracula;  ///< the hall in the dark, and in all its lights

protected:
    Routine play() override;
    Routine leave() override;

private:
    struct Guest {
        Ref<Object> who, picture;
        Vec2 place, scale;  ///< in the picture, to which it goes back
        float turn;
        int index;
        Ref<Object> gap;
        bool isGoing = false, isBack = false;
    };
    std::vector<Ref<Object>> chooseGuests() const;
    Routine climbOut(Ref<Object> one, Vec2 foot, Vec2 room);
    static Ref<Object> leaveGap(Ref<Object> one);
    void brighten(float share);
    void answer(Ref<Object> one);
    Routine haunt(size_t guest);
    Routine act(size_t guest);
    Routine goBack(size_t guest);
    void sortPicture();
    Routine dance();
    std::vector<Guest> guests;
    Vec2 host;  ///< where Dracula stands at the ball
    RoutineHandle ball;
    std::vector<RoutineHandle> ways;  ///< of guests
    bool areAllOut = false;           ///< who leave the picture
    bool isOnStage = false;           ///< somebody has its act
    bool isBall = false;
};

}  // namespace spooky_colouring_pad
