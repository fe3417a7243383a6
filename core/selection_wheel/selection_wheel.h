#pragma once
#include "engine/interface/scroll_view.h"
#include "engine/sprite.h"

/// Lays pictures out on a ring. Each is a copy whose first child shows the picture, and that one's first child its number.
class CircleLoader : public Component {
public:
    COMPONENT(CircleLoader, Component, spriteList, imagePrefab)
    std::vector<Picture> spriteList;
    Ref<Object> imagePrefab;
    void started() override;
};

/// A wheel that the finger turns. It comes to rest on the nearest item. If there is a list that shows the same items, that one
/// moves into its middle.
class RotateUICircle : public Component {
public:
    COMPONENT(RotateUICircle, Component, angleOffset, totalCount, allrects, scrollRect, MovementDelay)
    float angleOffset = 45;  ///< degrees from one item to the next
    int totalCount = 8;
    std::vector<Ref<Object>> allrects;  ///< the list's items, in the order of the wheel
    Ref<ScrollView> scrollRect;         ///< cannot be pushed while the wheel moves it
    float MovementDelay = 0.5f;         ///< seconds of a movement

    /// Turns an item to the top. With `isbuffer` the next turn counts as one from the second item.
    void RotateCircle(int index, bool isbuffer);
    float CheckIndexWiseAngle(int index) const;
    int CheckWheelAngleWiseIndex(int angle) const;
    void SetPreviousAngle(float rotation) { previousAngle = rotation; }
    /// The nearest item's angle; exact halves go towards 0.
    float snapped(float degrees) const;

    void pressed() override;
    void dragged() override;
    void released() override { restNear(object().localTurn()); }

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
    float offsetAngel = 0;  ///< from the wheel to the finger that holds it
    float tempAngle = 0;    ///< where it rested before the finger came
    float previousAngle = 0;
};
