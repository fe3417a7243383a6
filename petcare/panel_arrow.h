#pragma once
#include "engine/interface/scroll_view.h"

/// Beside a `Button`: sends a row that rests at its panels to the next one, or to the one before.
class PanelArrow : public Tappable {
public:
    COMPONENT(PanelArrow, Tappable, row, way)
    Ref<ScrollView> row;
    int way = 1;  ///< -1 leads back

protected:
    void tapped() override;
};
