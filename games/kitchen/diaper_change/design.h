#pragma once
#include "core/drag/tool.h"
#include "core/toppings/topping.h"
#include "engine/audio.h"
#include "engine/picture.h"

namespace diaper_change {

/// Stands before the `Drag` of what lies in a drawer or on a panel, and lets it come back to its place there, wherever that is
/// by then.
class LiesInDrawer : public Component {
public:
    COMPONENT(LiesInDrawer, Component)
    void pressed() override;
    void frame() override;

private:
    Vec2 home;
};

/// A part of the new diaper, which takes colours and stickers.
class DiaperPart : public Component {
public:
    COMPONENT(DiaperPart, Component, id)
    int id = 0;
    static constexpr int front = 2;
};

/// The new diaper. Tapped in its drawer, it goes to be designed.
class NewDiaper : public Component {
public:
    COMPONENT(NewDiaper, Component)
    static constexpr float small = 0.3f;  ///< its size in the drawer
    int coloured = 0;                     ///< times that a part took a colour
    void pressed() override;
    /// Its parts take colours and stickers, or it is one thing again.
    void letDecorate(bool isOn);
};

/// A colour or pattern for the diaper. Dropped on a part, it colours that; taps colour one after another.
class DiaperPattern : public Drag {
public:
    COMPONENT(DiaperPattern, Drag, looks)
    std::vector<Picture> looks;  ///< the front in it, and any other part
    void released() override;

private:
    const Picture& look(const DiaperPart& part) const;
};

/// It smells good, and changes nothing. What comes out of it lies below it.
class Perfume : public Tool {
public:
    COMPONENT(Perfume, Tool, spray)
    AudioClip spray;
    void pressed() override;

protected:
    void work() override {}
    void rest() override;
};

}  // namespace diaper_change
