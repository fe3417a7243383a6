#pragma once
#include "games/colouring/pads/page_show.h"

namespace spooky_colouring_pad {

/// It gets dark in the picture, which fills the view, and the host of the house comes to visit. Whoever is touched there wakes in
/// its colours and has its act with him: it carries him through the air, rolls with him on its back, frightens him or dances with
/// him. When all are awake there is a ball, at which all do what the one does that is touched.
class Midnight : public PageShow {
public:
    COMPONENT(Midnight, PageShow, lights, dracula)
    Ref<Object> lights, dracula;  ///< those of the ball, and its host

protected:
    Routine play() override;
    Routine leave() override;

private:
    struct Guest {
        Ref<Object> who;
        Vec2 place, scale;  ///< as it was drawn
        float turn;
        bool isAwake = false, isHome = false;
    };
    Vec2 freePlace() const;
    void brighten(float share);
    void shine(Ref<Object> one, const Colour& light);
    void light(Ref<Object> one);
    void answer(Ref<Object> one);
    Routine haunt(size_t guest);
    Routine act(size_t guest);
    Routine goHome(size_t guest);
    void beginBall();
    void lead(Ref<Object> one);
    std::vector<Guest> guests;
    Vec2 host;                        ///< where he stands
    Ref<Object> spot;                 ///< of light
    std::vector<RoutineHandle> ways;  ///< of guests
    bool isOnStage = false;           ///< somebody has its act
    bool isBall = false;
};

}  // namespace spooky_colouring_pad
