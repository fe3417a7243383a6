#pragma once
#include "engine/interface/scroll_view.h"

/// Cards on the screen to pull things out of: on each a spot that holds something, or a `Giver`. The finger scrolls along them.
/// Once it has left the row across, it takes along what it pressed.
class CardRow : public ScrollView {
public:
    COMPONENT(CardRow, ScrollView, out)
    Vec2 out;  ///< if things come out to one side only, the way there: a finger that pulls straight there has them at once
    bool takesTouch() override;
    void pressed() override;
    void dragged() override;

private:
    Ref<Object> cardUnder(Vec2 screen) const;
    bool isPulledOut() const;
    Ref<Object> card;
};
