#pragma once
#include "games/colouring/pads/page_show.h"

class LineDrawing;

namespace printables {

/// The page becomes a kite. It goes where the finger is, and the small dinosaur runs along at its string, or is lifted off the
/// ground.
class KiteFlight : public PageShow {
public:
    COMPONENT(KiteFlight, PageShow, meadow, dinosaur, clouds)
    Ref<Object> meadow, dinosaur;
    std::vector<Ref<Object>> clouds;

    void frame() override;

protected:
    Routine play() override;
    Routine leave() override;

private:
    Ref<Object> makeKite();
    Vec2 wind();
    void showTail(bool isShown);
    void fly(Vec2 to);
    void runAlong();
    void trailTail();
    void pushClouds();

    Ref<Object> kite;
    Ref<LineDrawing> line, tailLine;
    std::vector<Ref<Object>> bows;
    std::vector<Vec2> tail;
    Vec2 speed, size;
    float time = 0;
    bool isFlying = false, isLifted = false;
};

}  // namespace printables
