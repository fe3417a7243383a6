#pragma once
#include "core/localization/localization_manager.h"
#include "engine/interface/rows.h"
#include "engine/interface/scroll_view.h"
#include "engine/sprite.h"

/// How the two rows of the menu keep in step: each tells the number of the category that has come to rest in its middle, or
/// was chosen there.
struct SubMenuCallbacks {
    static inline Event<int> OnUpperElementStopped, OnLowerElementStopped;
};

/// An endless row under the finger.
class InfiniteRow : public Component {
public:
    COMPONENT(InfiniteRow, Component, scrollRect, row)
    Ref<ScrollView> scrollRect;
    Ref<EndlessRow> row;
    bool isScroll = false;  ///< the finger pushes it, or it glides
    bool stopcall = false;  ///< it is being moved to an element

    void frame() override;

protected:
    void StopScroll();
    virtual void stopped() = 0;
};

/// Icons of all categories.
class UpperInfiniteScroll : public InfiniteRow {
public:
    COMPONENT(UpperInfiniteScroll, InfiniteRow)
    void frame() override;

protected:
    void stopped() override;
};

/// The games of all categories, panel by panel. It goes on slowly when nobody has touched it for a while.
class LowerInfiniteScroll : public InfiniteRow {
public:
    COMPONENT(LowerInfiniteScroll, InfiniteRow)
    void frame() override;
    bool takesTouch() override;

protected:
    void stopped() override;

private:
    float drift = 0;
    float rested = 0;  ///< seconds since a finger was there
};

/// Moves a row to an element. What is asked meanwhile is passed over.
class RowMovement : public Component {
public:
    COMPONENT(RowMovement, Component, infiniteScroll, movementTime, delayTime)
    Ref<InfiniteRow> infiniteScroll;
    EndlessRow& row() const { return *infiniteScroll->row; }
    float movementTime = 0.5f;
    float delayTime = 0.2f;     ///< after the move, before the row can be touched again
    bool resrticEvent = false;  ///< it moves, or has just come to rest
    int previousIndex = -1;     ///< where it was moved to last

protected:
    void moveTo(float place, float seconds, Ease ease, std::function<void()> arrived = {});
    virtual void settle();
    Tween moving;
};

class LowerScrollMovementController : public RowMovement {
public:
    COMPONENT(LowerScrollMovementController, RowMovement)
    void StoreValue(int value) { ContentMovement(value, movementTime); }
    void ContentMovement(int index, float time);
    /// The finger takes hold of the row: it stops and can be pushed at once.
    void interrupt();

    void enabled() override { SubMenuCallbacks::OnUpperElementStopped.listen(this, &LowerScrollMovementController::StoreValue); }
    void disabled() override { SubMenuCallbacks::OnUpperElementStopped.forget(this); }
    void started() override;
};

class UpperScrollRectElement;

class UpperScrollMovementController : public RowMovement {
public:
    COMPONENT(UpperScrollMovementController, RowMovement, title, description)
    Ref<LocalizedUIText> title, description;  ///< of the category in the middle
    void StoreValue(int value) { ContentMovent(value, movementTime); }
    void ContentMovent(int elementIndex, float time);
    /// Both rows go to a category.
    void select(int index);

    void enabled() override { SubMenuCallbacks::OnLowerElementStopped.listen(this, &UpperScrollMovementController::StoreValue); }
    void disabled() override { SubMenuCallbacks::OnLowerElementStopped.forget(this); }
    void started() override;

protected:
    void settle() override;

private:
    void showAllAlike();
    void showChosen(int index);
    void setTappable(bool to);
    std::vector<Ref<UpperScrollRectElement>> icons() const;
};

/// The icon of a category. A tap on it brings the category to the middle of both rows, unless it is about to leave the screen.
class UpperScrollRectElement : public Component {
public:
    COMPONENT(UpperScrollRectElement, Component, title, description)
    std::string title, description;
    int index() const;

    void pressed() override;
    void released() override;

private:
    void tintTo(const Colour& tone);
    bool isPressed = false;
};
