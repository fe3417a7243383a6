#pragma once
#include <climits>

#include "engine/picture.h"
#include "engine/visual.h"

/// A place in the draw list, without what decides between things of one order: `characters 20`.
struct ListPlace {
    Layer layer;
    int order = 0;
    auto operator<=>(const ListPlace&) const = default;
    static ListPlace inFrontOfAll();
};
template <>
struct FieldType<ListPlace> {
    static void read(const FieldReader& from, ListPlace& to);
};

/// All on its object and below is one picture for the draw list and fades as one; inside, the same rules hold again.
class Group : public Visual {
public:
    COMPONENT(Group, Visual, window)
    Vec2 window;  ///< cuts off what lies outside of this size around the object; 0 cuts nothing

    Rect bounds() const override { return {}; }
    void draw(Canvas&) const override {}

private:
    friend class DrawList;
    friend class Painter;
    friend struct DrawPlace;
    Group* outer = nullptr;
    DrawPlace listed;   ///< as the list was sorted last
    DrawPlace current;  ///< for who asks in between
    bool hasMoved = false;
};

/// Whether the window of a group above it cuts it off at that place in the world.
bool isCutOff(const Object& object, Vec2 place);

/// Its picture is a hole, or a cover, for the visuals that heed masks, where they lie between two places of the draw list.
/// A mask in a group acts only there.
class Mask : public Visual {
public:
    COMPONENT(Mask, Visual, picture, threshold, from, to)
    Picture picture;
    float threshold = 0.2f;  ///< the shape is where the picture is more solid than this
    ListPlace from{.order = INT_MIN}, to = ListPlace::inFrontOfAll();

    Rect bounds() const override;
    void draw(Canvas& canvas) const override;
    void lift(int steps) override;
    void setLayer(Layer layer) override;
};
