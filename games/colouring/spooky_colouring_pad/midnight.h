#pragma once
#include "core/motion/steered.h"
#include "games/colouring/pads/page_show.h"

namespace spooky_colouring_pad {

/// The picture fills the view, and the host of the house comes to dance. The child leads him by the finger: whoever he comes to
/// joins the line behind him. At midnight they are at home around his cauldron, and who is touched dives into it, comes out large
/// before the moon and leads the dance.
class Midnight : public PageShow {
public:
    COMPONENT(Midnight, PageShow, night, cauldron, host)
    Ref<Object> night;     ///< a template: falls behind them
    Ref<Object> cauldron;  ///< waits below the view
    Ref<Steered> host;     ///< its place is his middle
    void frame() override;

protected:
    Routine play() override;
    Routine leave() override;

private:
    struct Guest {
        Ref<Object> who;
        Vec2 place, scale;  ///< as it was drawn
        float turn;
        Vec2 hub;  ///< from its place to its middle
        float drawnHeight;
        float height;  ///< while it dances
        Vec2 middle;
        float since = 0;
        Vec2 home;  ///< at the ball
        float homeHeight = 0;
    };
    Vec2 freePlace() const;
    void join(Ref<Object> one);
    std::vector<Ref<Object>> throwSweets();
    void eat(Ref<Object> sweet);
    void darken(float share);
    void show(const Guest& guest, Vec2 middle, float height, float turn);
    void gather(float time);
    void go(Guest& guest, Vec2 to, float height, float time);
    void lead(Ref<Object> one);
    void comeOut(Ref<Object> one);
    void shineOn(const Ref<Object>& one, Vec2 place);
    std::vector<Guest> guests;
    std::vector<Guest> line;  ///< behind the host, the last one that has come first
    Ref<Object> leader;       ///< of the ball
    Ref<Object> spot;         ///< of light
    Ref<Object> darkness;     ///< the night of this show
    bool isBall = false;
};

}  // namespace spooky_colouring_pad
