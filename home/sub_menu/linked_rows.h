#pragma once
#include "core/localization/localization_manager.h"
#include "engine/interface/rows.h"
#include "engine/interface/scroll_view.h"
#include "engine/sprite.h"

/// One of the two endless rows of the menu, which keep in step. The finger pushes it, or it moves to a category by itself; what
/// is asked of it meanwhile is passed over.
class LinkedRow : public Component {
public:
    COMPONENT(LinkedRow, Component, scrollRect, row)
    Ref<ScrollView> scrollRect;
    Ref<EndlessRow> row;
    void frame() override;

protected:
    virtual void rested() = 0;  ///< after a push
    /// The finger cannot push it until it is let go.
    Tween moveTo(float place, float seconds);
    virtual void letGo() { scrollRect->isLocked = false; }
    bool isMoving() const { return scrollRect->isLocked; }
    bool isPushed = false;  ///< or still glides
    Tween moving;
};

class CategoryRow;

/// The games of all categories, panel by panel, and behind them the maker's other apps. It goes on slowly while nobody touches
/// it.
class GamesRow : public LinkedRow {
public:
    COMPONENT(GamesRow, LinkedRow, categories)
    Ref<CategoryRow> categories;
    void goTo(int category, float seconds = 0.5f);
    void started() override;
    void frame() override;
    /// A finger that comes down while it moves stops it, and can push it at once.
    bool takesTouch() override;

protected:
    void rested() override;
};

class CategoryIcon;

/// Icons of all categories.
class CategoryRow : public LinkedRow {
public:
    COMPONENT(CategoryRow, LinkedRow, games, title, description)
    Ref<GamesRow> games;
    Ref<LocalizedText> title, description;  ///< of the category in the middle

    void goTo(int category, float seconds = 0.2f);
    /// Both rows go there.
    void select(int category);
    void started() override;
    void frame() override;

protected:
    void rested() override { select(row->middle()); }
    void letGo() override;

private:
    void showAllAlike();
    void showChosen();
    void setTappable(bool to);
    std::vector<Ref<CategoryIcon>> icons() const { return row->object().allBelow<CategoryIcon>(); }
    int chosen = -1;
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
