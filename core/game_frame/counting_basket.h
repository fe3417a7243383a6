#pragma once
#include "engine/audio.h"
#include "engine/sprite.h"
#include "engine/text.h"

/// A basket that fills with what the child has won, while its number counts along:
/// `<object from="core/game_frame/counting_basket"><CountingBasket thing="noto:red-apple 0.85 centred"/></object>`.
class CountingBasket : public Component {
public:
    COMPONENT(CountingBasket, Component, thing, number, one, drop)
    Picture thing;
    Ref<Text> number;
    Ref<Sprite> one;  ///< copied for each thing; the heap ends with the tenth
    AudioClip drop;

    Routine fill(int count, float interval = 0.1f);
};
