#pragma once
#include <memory>
#include <optional>
#include <pugixml.hpp>
#include <vector>

#include "tools/workshop/pictures/svg.h"

namespace pictures {

struct DrawingFile {
    std::string name;  ///< from the project's folder on
    std::string text;
    pugi::xml_document document;

    int lineOf(pugi::xml_node node) const { return lineAt(node.offset_debug()); }
    int lineAt(ptrdiff_t offset) const;
};

/// A `<symbol>` of our own, painted with the names of colours.
struct Drawing {
    const DrawingFile* file;
    pugi::xml_node symbol;
    std::set<std::string, std::less<>> ids;  ///< of the elements in it
    /// What its attributes say in numbers: `viewBox`, and without their `data-` `middle`, `seat`, `eye` and so on.
    std::map<std::string, std::vector<float>, std::less<>> places;

    const std::vector<float>* place(std::string_view name) const {
        auto found = places.find(name);
        return found == places.end() ? nullptr : &found->second;
    }
    /// Things and scenery have one, parts of figures do not.
    std::optional<Rect> viewBox() const;
};

/// What is wider is scenery that fills a view.
constexpr float widestThing = 2000;

/// All drawings by their ids.
class Drawings {
public:
    /// Adds the symbols of a file. An id that exists already is an error.
    void read(std::string name, std::string text);
    const Drawing* find(std::string_view id) const;
    const std::map<std::string, Drawing, std::less<>>& all() const { return drawings; }

private:
    std::vector<std::unique_ptr<DrawingFile>> files;
    std::map<std::string, Drawing, std::less<>> drawings;
};

/// Writes a drawing in other colours. Given a size in units of the world, its middle is stretched to that size, while
/// corners and sides keep theirs, and 0 0 stays where it is.
void write(Svg& svg, const Drawing& drawing, const Palette& palette, const Tints& tints, const Air& air,
           std::optional<Vec2> size = {});

}  // namespace pictures
