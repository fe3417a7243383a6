#pragma once
#include "core/motion/steered.h"
#include "games/colouring/pads/page_show.h"

namespace spooky_colouring_pad {

/// The picture fills the view, and the host of the house comes to dance. The child leads him by the finger: whoever he comes to
/// joins the line behind him. When all are in it, they stand in an arch, and who is touched comes into its middle and
/// leads the dance.
class Midnight : public PageShow {
public:
    COMPONENT(Midnight, PageShow, lights, host)
    Ref<Object> lights;  ///< hang there when all dance
    Ref<Steered> host;   ///< its place is his middle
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
    };
    Vec2 freePlace() const;
    void join(Ref<Object> one);
    std::vector<Ref<Object>> throwSweets();
    void eat(Ref<Object> sweet);
    void show(const Guest& guest, Vec2 middle, float height, float turn);
    void gather(float time);
    void go(Guest& guest, Vec2 to, float height, float time);
    void lead(Ref<Object> one);
    std::vector<Guest> guests;
    std::vector<Guest> line;  ///< behind the host, the last one that has come first
    Ref<Object> leader;       ///< of the ball
    Ref<Object> spot;         ///< of light
    bool isBall = false;
};

}  // namespace spooky_colouring_pad
