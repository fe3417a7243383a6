#pragma once
#include <map>
#include <optional>

#include "games/dressup/nail_salon/nail.h"

namespace nail_salon {

/// What paints an open nail. Each finger of a hand has a tool of its own, which asks for another gesture.
class PaintTool : public Component {
public:
    enum Way {
        brush,   ///< follows the finger
        pot,     ///< lets paint run down the whole nail
        sponge,  ///< is pressed on
        can,     ///< sprays as long as a finger stays
        splat,   ///< is thrown
    };
    COMPONENT(PaintTool, Component, looks, thrown)
    std::vector<Ref<Object>> looks;  ///< by the ways
    Ref<Object> thrown;              ///< a template: what flies onto the nail

    Way way() const { return current; }
    void takeUp(const Ref<Nail>& which, int number);
    void putDown();
    void started() override { home = position(); }
    void frame() override;

private:
    struct Stroke {
        bool isOurs = true;        ///< did not come down on the interface
        std::optional<Vec2> last;  ///< where it has left paint
    };
    void follow(Vec2 finger);
    void paint(Vec2 finger, std::optional<Vec2>& last);
    void pour(Vec2 finger);
    void spray(Vec2 finger);
    void throwAt(Vec2 finger);
    void rest();
    Ref<Nail> nail;
    Way current = brush;
    std::map<int, Stroke> strokes;  ///< by their fingers
    Vec2 home;
    float idle = 0, sprayed = 0;  ///< seconds
};

}  // namespace nail_salon
