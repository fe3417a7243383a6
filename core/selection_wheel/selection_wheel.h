#pragma once
#include "engine/interface/scroll_view.h"
#include "engine/sprite.h"

/// A wheel that the finger turns. It comes to rest on the nearest item, and a tap brings an item to the top. If there is a list
/// that shows the same items, that one moves into its middle.
class ChoiceWheel : public Component {
public:
    COMPONENT(ChoiceWheel, Component, angleOffset, totalCount, items, scrollRect, movementDelay)
    float angleOffset = 45;  ///< degrees from one item to the next
    int totalCount = 8;
    std::vector<Ref<Object>> items;  ///< the list's items, in the order of the wheel
    Ref<ScrollView> scrollRect;      ///< cannot be pushed while the wheel moves it
    float movementDelay = 0.5f;      ///< seconds of a movement

    /// Turns an item to the top. With `isBuffer` the next turn counts as one from the second item.
    void turnToItem(int index, bool isBuffer);
    float angleOf(int index) const;
    int indexAt(int angle) const;
    void setPreviousAngle(float rotation) { previousAngle = rotation; }
    /// The nearest item's angle; exact halves go towards 0.
    float snapped(float degrees) const;

    void pressed() override;
    void dragged() override;
    void released() override;

protected:
    float fingerAngle() const;
    /// Glides to the item that is nearest to an angle.
    void restNear(float degrees);
    /// The item that it comes to rest on, also when that has not changed.
    virtual void chosen(int /*index*/) {}

private:
    void moveListTo(float angle);
    Tween moveList(int index, float seconds);

    Tween turning;
    float offsetAngle = 0;  ///< from the wheel to the finger that holds it
    float restAngle = 0;    ///< where it rested before the finger came
    float previousAngle = 0;
};
