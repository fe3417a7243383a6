#pragma once
#include "engine/figure.h"

/// Beside a figure that takes on the colours of its food, until it eats something else.
class TakesAfter : public Component {
public:
    COMPONENT(TakesAfter, Component, looks)
    std::vector<FigureName> looks;  ///< after each of the foods that there are
    void taste(size_t food) { get<Figure>()->figure = looks.at(food); }
};
