#pragma once
#include "engine/visual.h"

/// An endless row of scenery. It glides to one side, and the piece that has left the picture joins the row at the other end, as
/// far from its neighbour there as pieces are on the whole.
class Parallax : public Component {
public:
    COMPONENT(Parallax, Component, speed, direction, checkChildNo)
    Vec2 speed{10, 10}, direction{-1, 0};
    int checkChildNo = 0;  ///< the piece that is watched while the row glides to the left

    void started() override;
    void frame() override;

private:
    void sortPieces();
    void fillView();
    std::vector<Ref<Visual>> pieces;  ///< from left to right
    float length = 0;                 ///< of the row, with a gap at its end
};
