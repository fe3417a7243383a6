/*
 * The finger's place in the object's own space becomes `value` (length 4, 1 to the right: 0.75),
 * which each frame places knob and fill.
 */
#include "engine/interface/slider.h"

#include "engine/touch.h"

void Slider::frame() {
    if (knob) knob->setLocalPosition({(value - 0.5f) * length, knob->localPosition().y});
    if (filled) filled->fill = value;
}

void Slider::dragged() {
    float at = object().world().inverse()(touchingFinger().position()).x;
    float wanted = std::clamp(at / length + 0.5f, 0.f, 1.f);
    if (wanted == value) return;
    value = wanted;
    onChanged();
}
