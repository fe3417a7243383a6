#pragma once
#include "engine/object.h"

/// Shows as many smileys as a thing costs: copies of the one that lies below it. A `Row` beside it places them.
class PriceTag : public Component {
public:
    COMPONENT(PriceTag, Component)
    void showPrice(int price);
};
