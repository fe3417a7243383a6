#pragma once
#include "engine/game.h"

/// Horses that go round a column: each passes in front, on the right, behind and on the left, and going back it faces the other
/// way. A seat below it has a `Pole` and a `Horse`; who sits on the horse lies in the draw list where the horse does.
class Carousel : public Component {
public:
    COMPONENT(Carousel, Component, seats, speed, seconds, reach)
    std::vector<Ref<Object>> seats;
    float speed = 1;     ///< it gathers way and comes to rest within half a second, but not while a horse turns round
    float seconds = 20;  ///< for one round
    Vec2 reach{3.2f, 1.3f};

    void started() override;
    void frame() override;
    std::string mistakeInScene() const override;

private:
    void place();
    bool isEdgeways() const;
    float pace = 0, time = 0;
    std::vector<Vec2> horses;  ///< where the scene has put them
};
