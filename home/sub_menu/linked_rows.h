#pragma once
#include "core/localization/localization_manager.h"
#include "engine/interface/rows.h"
#include "engine/interface/scroll_view.h"
#include "engine/sprite.h"

/// How the two rows of the menu keep in step: each tells the number of the category that has come to rest in its middle, or
/// was chosen there.
struct LinkedRows {
    static inline Event<int> onUpperElementStopped, onLowerElementStopped;
};

/// An endless row under the finger.
class InfiniteRow : public Component {
public:
    COMPONENT(InfiniteRow, Component, scrollRect, row)
    Ref<ScrollView> scrollRect;
    Ref<EndlessRow> row;
    bool isScroll = false;  ///< the finger pushes it, or it glides
    bool stopCall = false;  ///< it is being moved to an element

    void frame() override;

protected:
    void stopScroll();
    virtual void stopped() = 0;
};

/// Icons of all categories.
class CategoryRow : public InfiniteRow {
public:
    COMPONENT(CategoryRow, InfiniteRow)
    void frame() override;

protected:
    void stopped() override;
};

/// The games of all categories, panel by panel, and behind them the maker's other apps. It goes on slowly while nobody touches
/// it.
class GamesRow : public InfiniteRow {
public:
    COMPONENT(GamesRow, InfiniteRow)
    void frame() override;
    bool takesTouch() override;

protected:
    void stopped() override;
};

/// Moves a row to an element. What is asked meanwhile is passed over.
class RowMovement : public Component {
public:
    COMPONENT(RowMovement, Component, infiniteScroll, movementTime, delayTime)
    Ref<InfiniteRow> infiniteScroll;
    EndlessRow& row() const { return *infiniteScroll->row; }
    float movementTime = 0.5f;
    float delayTime = 0.2f;      ///< after the move, before the row can be touched again
    bool restrictEvent = false;  ///< it moves, or has just come to rest
    int previousIndex = -1;      ///< where it was moved to last

protected:
    void moveTo(float place, float seconds, Ease ease, std::function<void()> arrived = {});
    virtual void settle();
    Tween moving;
};

class GamesRowMovement : public RowMovement {
public:
    COMPONENT(GamesRowMovement, RowMovement)
    void storeValue(int value) { contentMovement(value, movementTime); }
    void contentMovement(int index, float time);
    /// The finger takes hold of the row: it stops and can be pushed at once.
    void interrupt();

    void enabled() override { LinkedRows::onUpperElementStopped.listen(this, &GamesRowMovement::storeValue); }
    void disabled() override { LinkedRows::onUpperElementStopped.forget(this); }
    void started() override;
};

class CategoryIcon;

class CategoryRowMovement : public RowMovement {
public:
    COMPONENT(CategoryRowMovement, RowMovement, title, description)
    Ref<LocalizedText> title, description;  ///< of the category in the middle
    void storeValue(int value) { contentMovement(value, movementTime); }
    void contentMovement(int elementIndex, float time);
    /// Both rows go to a category.
    void select(int index);

    void enabled() override { LinkedRows::onLowerElementStopped.listen(this, &CategoryRowMovement::storeValue); }
    void disabled() override { LinkedRows::onLowerElementStopped.forget(this); }
    void started() override;

protected:
    void settle() override;

private:
    void showAllAlike();
    void showChosen(int index);
    void setTappable(bool to);
    std::vector<Ref<CategoryIcon>> icons() const;
};

/// The icon of a category. A tap on it brings the category to the middle of both rows, unless it is about to leave the screen.
class CategoryIcon : public Component {
public:
    COMPONENT(CategoryIcon, Component, title, description)
    std::string title, description;
    int index() const;

    void pressed() override;
    void released() override;

private:
    void tintTo(const Colour& tone);
    bool isPressed = false;
};
