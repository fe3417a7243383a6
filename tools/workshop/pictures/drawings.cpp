/*
 * Reads symbols from SVG files and copies them into pictures with their ids, colours and, if a
 * size is given, their outlines changed. Drawings::read keeps each file with its parsed document,
 * because the stored drawings point into it. To write one, a Writer walks through the symbol and
 * sends its attributes through changed, which renames ids, turns names of colours into paint and
 * asks Stretch for new places. Unknown colours and references come to light only then, and are
 * reported with the file and line of their element.
 */
#include "tools/workshop/pictures/drawings.h"

#include <algorithm>
#include <cstring>
#include <sstream>

#include "engine/lines.h"

namespace pictures {

namespace {

// Numbers are parted by white space; reading ends at the first thing that is no number, and an
// empty text gives none.
std::vector<float> readNumbers(const char* text) {
    std::istringstream in(text);
    std::vector<float> numbers;
    for (float number; in >> number;) numbers.push_back(number);
    return numbers;
}

/// Nine parts: corners and sides move apart, and only what lies in the middle is stretched.
class Stretch {
public:
    // The middle holds left, top, width and height in units of the drawing, 100 of which are one
    // unit of the world. A viewBox 100 wide stretched to 3 grows by 200; a smaller size makes this
    // negative.
    Stretch(const Rect& viewBox, const std::vector<float>& middle, Vec2 size) {
        Vec2 grow = 100 * size - viewBox.size();
        for (int i : {0, 1}) {
            auto& axis = axes[i];
            axis.from = middle[i];
            axis.length = middle[i + 2];
            axis.grow = i == 0 ? grow.x : grow.y;
            // Decides which side stays where it is. With the middle right of zero, what is left of
            // it stays; with the middle left of zero, what is right of it stays; otherwise both
            // sides move apart by half.
            axis.shift = axis.from > 0 ? 0 : axis.from + axis.length < 0 ? -axis.grow : -axis.grow / 2;
        }
    }

    float moved(int axis, float value) const {
        auto& [from, length, grow, shift] = axes[axis];
        // Before the middle nothing of the growth is added, behind it all, within it a share. For
        // a middle from -10 to 10 that grows by 200, the shift is -100: -10 goes to -110, 0 stays
        // and 10 goes to 110.
        return value + shift + grow * std::clamp((value - from) / length, 0.f, 1.f);
    }

    /// The outline of a path in capital letters, whose numbers are places.
    std::string path(std::string_view text) const {
        std::string result;
        char command = 0;
        for (size_t i = 0, count = 0; i < text.size();) {
            if (std::isalpha(text[i])) {
                // Small letters are followed by distances, which cannot be moved like places.
                if (std::islower(text[i])) throw ContentError("only capital letters can be stretched");
                result += command = text[i++];
                count = 0;
                continue;
            }
            // The search begins one character later, so that a sign or a space stays with the
            // number behind it: "10-5 20" is read as "10", "-5" and " 20".
            size_t end = text.find_first_not_of("0123456789.", i + 1);
            std::string_view word = text.substr(i, end - i);
            i = std::min(end, text.size());
            // Nothing but a separator.
            if (word.find_first_of("0123456789") == word.npos) continue;
            int axis = axisOf(command, count++);
            float number = std::stof(std::string(word));
            result += " " + shortest(axis < 0 ? number : moved(axis, number));
        }
        return result;
    }

private:
    /// The first five numbers of an arc are no place.
    static int axisOf(char command, size_t count) {
        // The result is 0 for x, 1 for y and negative for a number to be kept. An arc has seven
        // numbers: the radii, the rotation and two flags give -5 to -1, then the end point gives 0
        // and 1. Counting by sevens also covers several arcs after one letter.
        if (command == 'H') return 0;
        if (command == 'V') return 1;
        if (command == 'A') return int(count % 7) - 5;
        return count % 2;
    }

    struct Axis {
        float from, length, grow, shift;
    } axes[2];
};

// Copies what is inside one symbol, not the symbol element itself. It only borrows what it is
// given, so it lives no longer than one call. All ids and the references to them get the same
// prefix and so still fit together.
class Writer {
public:
    Writer(Svg& svg, const Drawing& drawing, const Palette& palette, const Tints& tints, const Air& air, const Stretch* stretch)
        : svg(svg), drawing(drawing), palette(palette), tints(tints), air(air), stretch(stretch) {}

    void writeAll() {
        for (auto child : drawing.symbol) write(child);
    }

private:
    void write(pugi::xml_node node) {
        // The parser has resolved entities such as &amp;, so they must be written as entities
        // again.
        if (node.type() == pugi::node_pcdata) svg.elements += escaped(node.value());
        if (node.type() != pugi::node_element) return;
        bool isRectangle = stretch && !std::strcmp(node.name(), "rect");
        (svg.elements += '<') += node.name();
        // Only the attributes are in here. Children report their own mistakes below, and catching
        // those again would put the lines of all outer elements before theirs. What was written
        // before an error stays in the Svg.
        try {
            for (auto attribute : node.attributes())
                if (!isRectangle || !isPlaceOfRectangle(attribute.name())) write(attribute.name(), attribute.value());
            if (isRectangle) writeRectangle(node);
        } catch (const ContentError& error) {
            throw ContentError(drawing.file->name, drawing.file->lineOf(node), error.what());
        }
        if (!node.first_child()) {
            svg.elements += "/>";
            return;
        }
        svg.elements += '>';
        for (auto child : node) write(child);
        ((svg.elements += "</") += node.name()) += '>';
    }

    void write(std::string_view name, std::string_view value) {
        (((svg.elements += ' ') += name) += "=\"") += changed(name, value);
        svg.elements += '"';
    }

    std::string changed(std::string_view name, std::string_view value) {
        if (name == "id") return prefix + std::string(value);
        if (name.ends_with("href") && value.starts_with('#')) return "#" + ownId(value.substr(1));
        // Takes the name out of the brackets: "url(#leaf)" has 10 characters, and 10 - 6 leaves
        // the 4 of leaf.
        if (value.starts_with("url(#") && value.ends_with(')')) {
            value = value.substr(5, value.size() - 6);
            bool isPaint = name == "fill" || name == "stroke" || name == "stop-color";
            // An id in the symbol, such as that of a gradient, goes before a colour of the same
            // name. Other attributes, such as masks, can only mean an id.
            return isPaint && !drawing.ids.contains(value) ? paint(value) : "url(#" + ownId(value) + ")";
        }
        if (stretch && name == "d") return stretch->path(value);
        // The comparison is the axis: false is 0 for cx, true is 1 for cy. Radii are kept, so
        // circles stay round.
        if (stretch && (name == "cx" || name == "cy"))
            return shortest(stretch->moved(name == "cy", std::stof(std::string(value))));
        return escaped(value);
    }

    std::string ownId(std::string_view id) const {
        if (!drawing.ids.contains(id))
            throw ContentError("there is no " + std::string(id) + " in this symbol, and each is drawn by itself");
        return prefix + std::string(id);
    }

    static bool isPlaceOfRectangle(std::string_view name) {
        return name == "x" || name == "y" || name == "width" || name == "height";
    }

    // Moves the edges, since a width alone does not tell whether it crosses the middle. With a
    // middle from -10 to 10 growing by 200, x=-50 width=100 becomes x=-150 width=300. A missing x
    // or y counts as 0.
    void writeRectangle(pugi::xml_node node) {
        float x = node.attribute("x").as_float(), y = node.attribute("y").as_float();
        float left = stretch->moved(0, x), right = stretch->moved(0, x + node.attribute("width").as_float());
        float top = stretch->moved(1, y), bottom = stretch->moved(1, y + node.attribute("height").as_float());
        write("x", shortest(left));
        write("y", shortest(top));
        write("width", shortest(right - left));
        write("height", shortest(bottom - top));
    }

    /// Follows a name through the tints to a colour of the palette: paw, fur-side, honey-side. A way that a tint brings
    /// goes before the way of the drawing.
    std::string paint(std::string_view name) {
        std::string_view wanted = name;
        // One colour for everything: glows vanish, and the name from the drawing, with its way, is
        // forgotten.
        if (auto all = tints.find("all"); all != tints.end()) {
            svg.usedTints.insert("all");
            if (name.ends_with("-glow")) return "none";
            name = all->second;
        }
        std::string_view way;
        auto split = [&](std::string_view text) {
            size_t dash = text.find('-');
            // Without a dash the way found earlier stays. For fur-side, fur=honey gives honey with
            // side, while fur=honey-dark gives honey with dark.
            if (dash != text.npos) way = text.substr(dash + 1);
            return text.substr(0, dash);
        };
        std::string_view colour = split(name);
        // The first step is taken even from a colour of the palette, or it could not be exchanged.
        // After that the first such colour ends the search, so leaf=sun with sun=leaf swaps both.
        // The limit ends circles of names that are no colours.
        for (int steps = 0; steps < 8 && (steps == 0 || !palette.contains(colour)); steps++) {
            auto tint = tints.find(colour);
            if (tint == tints.end()) break;
            svg.usedTints.insert(tint->first);
            colour = split(tint->second);
        }
        auto tones = palette.find(colour);
        auto painted = tones == palette.end() ? "" : svg.paint(tones->second, way, air);
        // Empty if the palette lacks the colour or it could not be painted that way. The message
        // also gives the name in the drawing if a tint led away from it: snu, which stands for
        // leaf.
        if (painted.empty()) {
            std::string written = std::string(colour) + (way.empty() ? "" : "-") + std::string(way);
            throw ContentError("there is no colour " + written +
                               (written == wanted ? "" : ", which stands for " + std::string(wanted)));
        }
        return painted;
    }

    Svg& svg;
    const Drawing& drawing;
    const Palette& palette;
    const Tints& tints;
    const Air& air;
    const Stretch* stretch;
    std::string prefix = svg.idsOfItsOwn();
};

}  // namespace

// The attribute holds a corner and a size, the result two corners: "-50 -50 100 100" becomes -50,
// -50 and 50, 50. Anything but four numbers gives none.
std::optional<Rect> Drawing::viewBox() const {
    auto box = place("viewBox");
    if (!box || box->size() != 4) return {};
    return Rect{{box->at(0), box->at(1)}, {box->at(0) + box->at(2), box->at(1) + box->at(3)}};
}

int DrawingFile::lineAt(ptrdiff_t offset) const {
    // Counts the line ends before the offset; one outside the text is brought back to its nearest
    // end.
    return 1 + std::count(text.begin(), text.begin() + std::clamp<ptrdiff_t>(offset, 0, text.size()), '\n');
}

void Drawings::read(std::string name, std::string text) {
    // Each file has its own place in memory, so pointers to it hold when the list grows.
    auto& file = *files.emplace_back(std::make_unique<DrawingFile>(std::move(name), std::move(text)));
    auto result = file.document.load_buffer(file.text.data(), file.text.size());
    if (!result) throw ContentError(file.name, file.lineAt(result.offset), result.description());
    for (auto symbol : file.document.document_element().children("symbol")) {
        Drawing drawing{.file = &file, .symbol = symbol};
        for (auto attribute : symbol.attributes()) {
            std::string_view key = attribute.name();
            // data-middle is found as middle, beside attributes without the prefix such as
            // viewBox.
            if (key.starts_with("data-")) key.remove_prefix(5);
            if (key != "id") drawing.places.emplace(key, readNumbers(attribute.value()));
        }
        // Collected before writing, so that a reference may come before the element it means. The
        // symbol's own id is not among them.
        for (auto element : symbol.select_nodes(".//*[@id]")) drawing.ids.insert(element.node().attribute("id").value());
        // A name already there keeps its first drawing, which the message then points to. Symbols
        // read before the error stay.
        auto [there, isNew] = drawings.emplace(symbol.attribute("id").value(), std::move(drawing));
        if (!isNew)
            throw ContentError(file.name, file.lineOf(symbol),
                               there->first + " is drawn already in " + there->second.file->name + ":" +
                                   std::to_string(there->second.file->lineOf(there->second.symbol)));
    }
}

const Drawing* Drawings::find(std::string_view id) const {
    auto found = drawings.find(id);
    return found == drawings.end() ? nullptr : &found->second;
}

// Without a size the places are copied as they are. With one, the symbol needs a viewBox and a
// middle of four numbers each, as the growth is measured from the one and put into the other.
void write(Svg& svg, const Drawing& drawing, const Palette& palette, const Tints& tints, const Air& air,
           std::optional<Vec2> size) {
    std::optional<Stretch> stretch;
    if (size) {
        auto viewBox = drawing.viewBox();
        auto middle = drawing.place("middle");
        if (!viewBox || !middle || middle->size() != 4)
            throw ContentError(std::string(drawing.symbol.attribute("id").value()) + " has no middle to stretch");
        stretch.emplace(*viewBox, *middle, *size);
    }
    Writer(svg, drawing, palette, tints, air, stretch ? &*stretch : nullptr).writeAll();
}

}  // namespace pictures
