#pragma once
#include "engine/event.h"
#include "engine/panel.h"
#include "engine/sprite.h"

/// In the middle of a scene the screen has another shape: a phone was opened or folded, a window made wider or narrower. Who lays
/// things out by its width does it anew then.
inline Event<> onNewShape;

/// On a long phone, which shows half as much again as a tablet, the object has another place and size: a friend who looks over
/// the board on a tablet stands beside it there. What moves meanwhile, as a camera that travels, is only shifted. Beside a
/// `Camera` with `size="0.85"` it gives a closer view; things at the edges of the world need more room then.
class OnWideScreen : public ViewBound {
public:
    COMPONENT(OnWideScreen, Component, place, size, isWide, shift, growth)
    Vec2 place;      ///< where it stands there
    float size = 1;  ///< its scale there
    bool isWide = false;
    Vec2 shift;        ///< from its place on a tablet to that on a phone
    float growth = 0;  ///< and how many times as large it is there
    void follow() override;

private:
    Vec2 firstPlace;  ///< where the scene has put it; it may have travelled on when a phone is folded
    float firstSize = 0;
};

/// What lies closer to the middle belongs to the game, on every screen.
constexpr float besideTheGame = 6.2f;

/// The step to the side after which a thing is whole in view or not in view at all: towards the middle, as far as that leaves
/// `nearest` free, and else out. `seen` is the thing, `middle` that of the view which shows it.
float stepToBeWhole(const Rect& seen, float middle, float nearest = besideTheGame);

/// Who stands beside the game is whole in view or not in view at all: a figure that a side of the screen would cut takes a step
/// towards the game or out. What goes with it lies below its object.
class StaysWhole : public ViewBound {
public:
    COMPONENT(StaysWhole, Component, nearest, middle)
    float nearest = besideTheGame;  ///< its step takes no part of it closer to the middle: another thing may be there
    float middle = 0;               ///< of the view that shows it, in a world with several stops
    void enabled() override;
    void follow() override;

private:
    float worldPlace() const { return object().parent() ? object().parent()->position().x : 0; }
    float began = 0;   ///< where the world lay at first, which may glide past the view
    float screen = 0;  ///< the width for which it is placed
    bool isPlaced = false;
    float step = 0;
};

/// A phone's, where more has room side by side.
bool isLongScreen();

/// Where a camera stands that is to look at `x`: as near to it as it can be without an edge of the view that cuts the friend in
/// half. Who stands there is seen whole or not at all. `half` of the view's width is as now, if nothing else is said.
float viewBeside(float x, const Object& friendly, float half = 0);

/// Where a finger meets nothing that answers, a few sparks do: for games that wait, or that have nothing but a sky.
class TouchSparks : public Component {
public:
    COMPONENT(TouchSparks, Component)
    void frame() override;
};

/// Not shown where the scene that it leads to does not exist.
class NeedsScene : public Component {
public:
    COMPONENT(NeedsScene, Component, sceneName)
    std::string sceneName;
    bool isThere() const;
    void created() override;
};

/// Says kindly that there is nothing yet: shown only while nothing can be touched in `things`.
class OpensSoon : public Component {
public:
    COMPONENT(OpensSoon, Component, things)
    Ref<Object> things;
    void started() override;
};
