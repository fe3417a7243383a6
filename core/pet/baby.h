#pragma once
#include "engine/figure.h"

/// The pet that the child has chosen, with the places on it that hold what it wears.
class Baby : public Component {
public:
    COMPONENT(Baby, Component, glassHolder, HatHolder, shirtHolder, shoeHolder, dressHolder)
    Ref<Object> glassHolder, HatHolder, shirtHolder;
    std::vector<Ref<Object>> shoeHolder;  ///< one for each foot
    Ref<Object> dressHolder;              ///< for a dress that covers all of it
};
