#pragma once
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "engine/geometry.h"
#include "tools/workshop/pictures/colours.h"

namespace pictures {

/// The shortest way to write a number.
std::string shortest(float number);
/// Several, with blanks between them.
std::string shortest(std::initializer_list<float> numbers);
/// The attribute that shows so much.
std::string viewBox(const Rect& box);
std::string escaped(std::string_view text);

/// A picture while it is written: its elements, and the gradients that they are painted with. 100 units are one of the
/// world, y goes down.
class Svg {
public:
    std::string elements;
    /// Writes colours in another way, for those who need the shapes of a picture and not its looks.
    using OwnPaint = std::function<std::string(const Tones& tones, std::string_view way)>;
    OwnPaint ownPaint;
    /// Tints that met something to tint. One that never does is a mistake of whoever asked for it.
    std::set<std::string, std::less<>> usedTints;

    /// How to write a colour in a fill or a stroke. The way is a flat tone (`light`, `mid`, `dark`, `side`) or a gradient
    /// (none, `deep`, `ball`, `glow`, `melt`); one that is neither gives nothing.
    std::string paint(const Tones& tones, std::string_view way, const Air& air) {
        return ownPaint ? ownPaint(tones, way) : usualPaint(tones, way, air);
    }
    std::string usualPaint(const Tones& tones, std::string_view way, const Air& air);
    /// Each copy of a drawing has ids of its own.
    std::string idsOfItsOwn() { return "c" + std::to_string(++copies) + "-"; }

    void beginGroup(std::string_view attributes) { ((elements += "<g ") += attributes) += '>'; }
    /// Cuts off what lies outside of a box with round corners, until `endGroup`.
    void beginRound(const Rect& box, float radius);
    void endGroup() { elements += "</g>\n"; }
    /// A window at a place that shows a part of what is written until its end, stretched to fill it.
    void beginView(const Rect& place, const Rect& part, bool isOpen);
    void endView() { elements += "</svg>\n"; }
    /// In our font, with its middle at the place.
    void writeText(Vec2 place, float size, std::string_view paint, std::string_view text);

    /// The whole text, showing this much; y goes down, `min` is the upper left corner.
    std::string document(const Rect& view) const;

private:
    std::map<std::string, int> gradients;
    int copies = 0;
};

}  // namespace pictures
