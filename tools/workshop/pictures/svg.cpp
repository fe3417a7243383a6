/*
 * Builds the text of an SVG from strings. Elements are appended in the order they are drawn, while
 * `usualPaint` collects gradients on the side and hands out references to them by number.
 * `document` puts both together, the gradients in front, and changes nothing, so the same Svg can
 * be written out with several views.
 */
#include "tools/workshop/pictures/svg.h"

#include <charconv>
#include <optional>
#include <vector>

namespace pictures {

namespace {

// Gives the ways that are a single colour; nothing for the others, which `usualPaint` then tries
// as gradients.
std::optional<Tone> flat(const Tones& tones, std::string_view way) {
    auto& [light, middle, dark] = tones;
    if (way == "light") return light;
    if (way == "mid") return middle;
    if (way == "dark") return dark;
    if (way == "side") return mix(middle, dark, 0.3f);
    return {};
}

/// Light falls from straight above, so that anything can be mirrored.
constexpr std::string_view down = R"(linearGradient x1=".5" x2=".5" y2="1")";
// Its numbers are shares of the shape's own box, so the light sits a quarter down from the top
// whatever the size.
constexpr std::string_view ball = R"(radialGradient cx=".5" cy=".25" r=".85")";
// Measured in the units of the drawing, not of each shape, so neighbouring shapes melt around one
// common middle.
constexpr std::string_view around = R"(radialGradient gradientUnits="userSpaceOnUse" cx="0" cy="-12" r="100")";

// The shape is a tag's name with its attributes but without brackets; the stops are spread evenly
// over it.
struct Gradient {
    std::string_view shape;
    std::vector<Tone> stops;
};

std::optional<Gradient> gradual(const Tones& tones, std::string_view way) {
    auto& [light, middle, dark] = tones;
    if (way == "") return Gradient{down, {mix(light, middle, 0.35f), middle, mix(middle, dark, 0.2f)}};
    if (way == "deep") return Gradient{down, {light, middle, dark}};
    if (way == "ball") return Gradient{ball, {mix(light, middle, 0.4f), middle, mix(middle, dark, 0.6f)}};
    if (way == "glow") return Gradient{"radialGradient", {middle, middle.faded(0.53f), middle.faded(0.17f), middle.faded(0)}};
    if (way == "melt")
        return Gradient{
            // Five stops lie at 0, 0.25, 0.5, 0.75 and 1 of the radius 100: clear up to 25, then
            // solid from 50 outwards.
            around,
            {middle.faded(0), middle.faded(0), mix(light, middle, 0.4f), mix(light, middle, 0.6f), mix(light, middle, 0.8f)}};
    return {};
}

}  // namespace

// Writes the fewest digits that read back as the same float, whatever the locale. 32 characters
// are enough for any float, and the end comes from `to_chars`, as it writes no closing zero.
std::string shortest(float number) {
    char text[32];
    return {text, std::to_chars(text, text + sizeof text, number).ptr};
}

std::string shortest(std::initializer_list<float> numbers) {
    std::string text;
    for (float number : numbers) text += (text.empty() ? "" : " ") + shortest(number);
    return text;
}

std::string viewBox(const Rect& box) {
    return "viewBox=\"" + shortest({box.min.x, box.min.y, box.size().x, box.size().y}) + "\"";
}

// Enough for text and for attributes in double quotes, where `>` may stand as it is.
std::string escaped(std::string_view text) {
    std::string safe;
    for (char c : text) {
        if (c == '&')
            safe += "&amp;";
        else if (c == '<')
            safe += "&lt;";
        else if (c == '"')
            safe += "&quot;";
        else
            safe += c;
    }
    return safe;
}

// Returns what goes into a `fill`: a colour, a reference to a gradient, or an empty text if the
// way is unknown. Air is applied to a flat tone after mixing, but to the three tones before a
// gradient is mixed from them.
std::string Svg::usualPaint(const Tones& tones, std::string_view way, const Air& air) {
    if (auto tone = flat(tones, way)) return inHex(air(*tone));
    auto gradient = gradual({air(tones[0]), air(tones[1]), air(tones[2])}, way);
    if (!gradient) return "";
    std::string text(gradient->shape);
    text += '>';
    for (size_t i = 0; i < gradient->stops.size(); i++) {
        auto& stop = gradient->stops[i];
        text += "<stop offset=\"" + shortest(float(i) / (gradient->stops.size() - 1)) + "\" stop-color=\"" + inHex(stop);
        // The quote of the colour is still open here: this closes it and leaves its own open, for
        // the line below to close either way.
        if (stop.alpha < 1) text += "\" stop-opacity=\"" + shortest(stop.alpha);
        text += "\"/>";
    }
    // The text of the gradient is the key, so equal ones share a number and a new one takes the
    // count so far.
    return "url(#g" + std::to_string(gradients.try_emplace(std::move(text), gradients.size()).first->second) + ")";
}

// Maps `part`, in the units of what follows, onto `place` in the units around it. The element
// stays open until the view is ended.
void Svg::beginView(const Rect& place, const Rect& part, bool isOpen) {
    elements += "<svg x=\"" + shortest(place.min.x) + "\" y=\"" + shortest(place.min.y) + "\" width=\"" +
                shortest(place.size().x) + "\" height=\"" + shortest(place.size().y) + "\" " + viewBox(part) + " overflow=\"" +
                (isOpen ? "visible" : "hidden") + "\">";
}

void Svg::beginRound(const Rect& box, float radius) {
    std::string id = idsOfItsOwn() + "round";
    elements += "<clipPath id=\"" + id + "\"><rect x=\"" + shortest(box.min.x) + "\" y=\"" + shortest(box.min.y) + "\" width=\"" +
                shortest(box.size().x) + "\" height=\"" + shortest(box.size().y) + "\" rx=\"" + shortest(radius) +
                "\"/></clipPath>";
    // Opens a group that the caller has to close; what is written until then is cut to the round
    // box.
    beginGroup("clip-path=\"url(#" + id + ")\"");
}

// `place` is the middle of the line of text, on its baseline. The family has to be the one that
// the renderer loads, as it knows no other.
void Svg::writeText(Vec2 place, float size, std::string_view paint, std::string_view text) {
    elements += "<text x=\"" + shortest(place.x) + "\" y=\"" + shortest(place.y) + "\" font-size=\"" + shortest(size) +
                "\" fill=\"" + std::string(paint) + R"(" text-anchor="middle" font-family="Fredoka" font-weight="600">)" +
                escaped(text) + "</text>";
}

std::string Svg::document(const Rect& view) const {
    std::string text = R"(<svg xmlns="http://www.w3.org/2000/svg" stroke-linecap="round" stroke-linejoin="round" )";
    text += "width=\"" + shortest(view.size().x) + "\" height=\"" + shortest(view.size().y) + "\" " + viewBox(view) + "><defs>";
    for (auto& [gradient, id] : gradients) {
        // The key is split behind the tag's name to slip in the id and to close the tag. The name
        // ends at a space, or at `>` for `radialGradient` without attributes; that character stays
        // with the rest.
        size_t length = gradient.find_first_of(" >");
        std::string shape = gradient.substr(0, length);
        text += "<" + shape + " id=\"g" + std::to_string(id) + "\"" + gradient.substr(length) + "</" + shape + ">";
    }
    return text + "</defs>\n" + elements + "</svg>";
}

}  // namespace pictures
