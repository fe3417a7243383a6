#pragma once
#include "engine/event.h"
#include "engine/object.h"

/// Cars side by side on their turntables. The child slides them along and plays with the one in the middle.
class CarRow : public Component {
public:
    COMPONENT(CarRow, Component, cars, tables, next, previous, onPlay)
    OPERATIONS(CarRow, slide, play)
    std::vector<Ref<Object>> cars;
    Ref<Object> tables;  ///< what slides
    Ref<Object> next, previous;
    bool isResting = true;  ///< while it does not, no tap moves it or takes a car
    Action onPlay;          ///< it has been chosen: `chosen` is on the road now, and the row is gone

    Ref<Object> chosen() const { return cars.at(middle); }
    /// By one car, to the right or, with -1, to the left.
    void slide(int by);
    /// Slides on to its middle, the first time.
    void open();
    void play();
    void started() override { showWays(); }
    void frame() override;

private:
    void showWays();
    /// A swipe along the row, or a tap on a car beside the middle.
    int wishedWay() const;
    int middle = 0;
    bool isSliding = false, isOpen = false;
};
