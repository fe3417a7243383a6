#pragma once
#include "engine/event.h"
#include "engine/sprite.h"

/// A knob on a track, which the finger slides. `value` goes from 0 to 1, from left to right.
class Slider : public Component {
public:
    COMPONENT(Slider, Component, value, length, knob, filled, onChanged)
    float value = 0;
    float length = 4;  ///< of the way that the knob can go, around the object's place
    Ref<Object> knob;
    Ref<Sprite> filled;  ///< grows with the value
    Action onChanged;    ///< the finger has moved it

    void frame() override;
    void pressed() override { dragged(); }
    void dragged() override;
    void released() override { dragged(); }
};
