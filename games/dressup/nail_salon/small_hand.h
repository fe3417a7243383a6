#pragma once
#include "engine/sprite.h"

namespace nail_salon {

/// How a guest's hand looks from afar.
struct HandLook {
    Picture skin, marks;
    RECORD(HandLook, skin, marks)
};

/// The hand of any guest, small, on cards and on the table.
class SmallHand : public Component {
public:
    COMPONENT(SmallHand, Component, guests, skin, marks, nails, claws)
    std::vector<HandLook> guests;  ///< by their numbers
    Ref<Sprite> skin, marks;
    std::vector<Ref<Sprite>> nails, claws;  ///< of the girl, and of all others

    /// Its nails, from the thumb on.
    const std::vector<Ref<Sprite>>& belongTo(int guest);
};

}  // namespace nail_salon
