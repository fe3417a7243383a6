#pragma once
#include "engine/panel.h"
#include "engine/sprite.h"

/// A side's half of the view, from the middle line to the edge: 6.7 wide on a tablet, 11.7 on the longest phone.
Rect partyField(int side);

/// Stands in a half where a tablet shows it, and moves outwards by its share of what the half gains on a wider screen.
class InField : public ViewBound {
public:
    COMPONENT(InField, Component, share, widening, isElastic, gained)
    float share = 0.5f;      ///< 0.5 keeps it in the half's middle, 1 at its outer edge
    float widening = 0;      ///< its picture grows wider by this share of the gain
    bool isElastic = false;  ///< all of the picture grows wider, not only its middle
    float gained = 0;        ///< so far

    void follow() override;
};
