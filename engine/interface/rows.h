#pragma once
#include "engine/object.h"

/// Gives the things right below it their places, and does so again when some come, go or are hidden.
class ChildLayout : public Component {
public:
    void enabled() override { arranged.clear(); }
    void frame() override;

protected:
    virtual void arrange(const std::vector<Object*>& things) = 0;

private:
    std::vector<Object*> arranged;
};

/// Side by side or one below the other, each taking as much room as its own picture or collider. The row begins at its object's
/// place, or has its middle there.
class Row : public ChildLayout {
public:
    COMPONENT(Row, Component, spacing, isUpright, isCentred)
    float spacing = 0.4f;
    bool isUpright = false;
    bool isCentred = false;

protected:
    void arrange(const std::vector<Object*>& things) override;
};

/// In cells of one size, row by row from the upper left one, whose middle is at the object's place.
class Grid : public ChildLayout {
public:
    COMPONENT(Grid, Component, columns, cell)
    int columns = 3;
    Vec2 cell{2, 2};

protected:
    void arrange(const std::vector<Object*>& things) override;
};
