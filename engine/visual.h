#pragma once
#include <tuple>

#include "engine/game.h"

class Canvas;
class Group;

/// A layer of the draw list, by its name in `content/layers.txt`, which lists them from back to front.
struct Layer {
    int index = 0;
    Layer() = default;
    Layer(std::string_view name);
    const std::string& name() const;
    auto operator<=>(const Layer&) const = default;
};
template <>
struct FieldType<Layer> {
    static void read(const FieldReader& from, Layer& to);
};

/// Where something lies in the draw list: layer, order, depth (far first), place in the tree. Greater is in front. What
/// lies in a group is compared with things outside by the group's place.
struct DrawPlace {
    int layer = 0;
    int32_t order = 0;
    float nearness = 0;
    uint32_t tree = 0;
    const Group* group = nullptr;
    bool operator==(const DrawPlace&) const = default;
    bool operator<(const DrawPlace& other) const;
};

enum class Masked { always, inside, outside };

/// Everything that is seen: pictures, text, lines, particles, figures. In a panel, it lies in the panel's layer unless it
/// names one further in front, and its order counts from the panel's.
class Visual : public Component {
public:
    using ComponentType = Visual;
    static const TypeInfo& type();
    static std::string_view typeName() { return "Visual"; }

    Layer layer;
    int order = 0;
    Colour colour;  ///< multiplies the picture's colours; scenes can also set its `alpha` alone
    Masked masked = Masked::always;

    /// As it lies in the world; empty when there is nothing to see.
    virtual Rect bounds() const = 0;
    /// Whether a picture of it covers that place in the world.
    virtual bool isPaintedAt(Vec2) const { return false; }
    /// Puts its pictures on the canvas. The canvas knows this visual's place in the list and its masks.
    virtual void draw(Canvas& canvas) const = 0;
    /// For `shiftOrder` and `moveToLayer`.
    virtual void lift(int steps) { order += steps; }
    virtual void setLayer(Layer to) { layer = to; }
    /// Whether any camera sees it.
    bool isSeen() const;
};

DrawPlace drawPlace(const Visual& visual);
/// What may be painted at a place in the world, from back to front.
std::vector<Ref<Visual>> visualsAt(Vec2 place);

/// Around all that is shown on an object and below it, as it lies in the world; empty when there is nothing to see.
Rect boundsOf(const Object& object);

/// Reads the pictures of an object and of all that is shown below it while the game goes on, so that they are there when it
/// comes into view. Those of what lies near the view are read by themselves.
void readAhead(Ref<Object> object);

/// Lifts or lowers all pictures and masks of an object and of all below it by steps, hidden ones included.
void shiftOrder(Ref<Object> object, int steps);
/// Moves them all to another layer.
void moveToLayer(Ref<Object> object, Layer layer);
