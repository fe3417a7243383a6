#pragma once
#include "core/drag/tool.h"
#include "core/toppings/topping.h"
#include "engine/audio.h"
#include "engine/picture.h"

namespace diaper_change {

/// A part of the new diaper, which takes colours and stickers.
class DiaperDiaperDesign : public Component {
public:
    COMPONENT(DiaperDiaperDesign, Component, id)
    int id = 0;
    static constexpr int front = 2;
};

/// The new diaper. Tapped in its drawer, it goes to be designed.
class CreatDiaperDesignForGame : public Component {
public:
    COMPONENT(CreatDiaperDesignForGame, Component)
    static constexpr float small = 0.3f;  ///< its size in the drawer
    int coloured = 0;                     ///< times that a part took a colour
    void pressed() override;
    /// Its parts take colours and stickers, or it is one thing again.
    void ChildCollider(bool isOn);
};

/// A colour or pattern for the diaper. Dropped on a part, it colours that; taps colour one after another.
class SprayColoringDiaperDesign : public Drag {
public:
    COMPONENT(SprayColoringDiaperDesign, Drag, diaperPart)
    std::vector<Picture> diaperPart;  ///< the front in it, and any other part
    void pressed() override;
    void released() override;

private:
    const Picture& look(const DiaperDiaperDesign& part) const;
};

/// It smells good, and changes nothing. What comes out of it lies below it.
class PerfumeDiaperDesign : public Tool {
public:
    COMPONENT(PerfumeDiaperDesign, Tool, spray)
    AudioClip spray;
    void pressed() override;

protected:
    void work() override {}
    void rest() override;
};

}  // namespace diaper_change
