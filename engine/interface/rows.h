#pragma once
#include "engine/object.h"

/// Gives the things right below it their places, and does so again when some come, go or are hidden, or the screen has another
/// shape.
class ChildLayout : public Component {
public:
    void enabled() override { arranged.clear(); }
    void frame() override;
    /// What has come after the layouts of this frame is not seen in a heap.
    void lateFrame() override;

protected:
    virtual void arrange(const std::vector<Object*>& things) = 0;

private:
    std::vector<Object*> shown() const;
    std::vector<Object*> arranged;
    float screen = 0;  ///< the width for which they are arranged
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
    COMPONENT(Grid, Component, columns, cell, isCentred)
    int columns = 3;
    Vec2 cell{2, 2};
    bool isCentred = false;  ///< a last row that is not full stands in the middle

protected:
    void arrange(const std::vector<Object*>& things) override;
};

/// Side by side, or one below the other, without an end, for the content of an endless scroll view whose middle is at 0 0: what
/// leaves at one side comes back at the other. Where there is too little to fill the view's window, all of it comes several
/// times.
class EndlessRow : public Component {
public:
    COMPONENT(EndlessRow, Component, spacing, isUpright)
    float spacing = 0.4f;
    bool isUpright = false;

    /// After which it repeats itself.
    float length() const { return ownLength; }
    /// The things of the scene, without the repeated ones.
    int count() const { return ownCount; }
    /// How much of the row a thing takes: its height if the row is upright.
    float width(int index) const { return spots.at(index).width; }
    /// The one in the middle of the window.
    int middle() const { return middleAt(place()); }
    /// The one that is there when this object has another place along its way.
    int middleAt(float place) const;
    /// Where this object has to be for a thing to be in the middle, by the shortest way.
    float placeFor(int index) const { return placeFor(index, place()); }
    /// The same, as near as possible to another place.
    float placeFor(int index, float near) const;

    /// Takes in what lies right below it. Who fills it later than the scene calls this afterwards.
    void arrange();
    void created() override { arrange(); }
    void lateFrame() override;

private:
    struct Spot {
        float middle, width;
        float offset;  ///< from its middle to the thing's place
    };
    float place() const { return isUpright ? object().localPosition().y : object().localPosition().x; }
    /// Rows begin at the left, or at the top.
    float forward() const { return isUpright ? -1.f : 1.f; }

    std::vector<Spot> spots;  ///< along the row, one for each thing
    float ownLength = 0;
    int ownCount = 0;
};
