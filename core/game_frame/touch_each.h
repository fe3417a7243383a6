#pragma once
#include <functional>

#include "core/hint_hand/standstill.h"
#include "engine/object.h"

/// Things that wait for the child: each does its part when it is touched. `co_await touchEach->go(shapes, climb)` ends when all
/// have done it. To a child that only looks on they show how, one after another.
class TouchEach : public Component {
public:
    COMPONENT(TouchEach, Component, patience)
    float patience = 2.5f;  ///< seconds until the first one goes by itself

    Routine go(std::vector<Ref<Object>> things, std::function<void(Ref<Object>)> part);
    void touch(Ref<Object> thing);
    const std::vector<Ref<Object>>& waiting() const { return left; }
    void frame() override;

private:
    std::vector<Ref<Object>> left;
    std::function<void(Ref<Object>)> does;
    Standstill standstill;
    float nextAt = 0;
};

/// On each of them.
class WaitsForTouch : public Component {
public:
    COMPONENT(WaitsForTouch, Component)
    Ref<TouchEach> by;  ///< nobody for copies
    void pressed() override {
        if (by) by->touch(&object());
    }
};
