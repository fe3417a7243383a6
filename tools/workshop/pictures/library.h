#pragma once
#include <filesystem>

#include "engine/lines.h"
#include "tools/workshop/pictures/drawings.h"
#include "tools/workshop/pictures/package_drawings.h"

namespace pictures {

/// A joint of a body, in the way the text of the body lists it. Lengths are hundredths of the world's units, y goes down.
struct Joint {
    std::string name;
    std::string on;           ///< the joint it hangs on; none for the root
    std::string group;        ///< what builds stretch together: head, body, arm, leg, end
    bool isPair = false;      ///< there are a left one and a right one, and what is said holds for the right one
    Vec2 place;               ///< on the joint it hangs on, until the drawing of a part says better
    float slide = 0;          ///< how far it moves when the head turns
    std::optional<Vec2> far;  ///< both of a pair point the same way, and the left one stands so far off
};

/// What stands in a line, by its words.
using Options = std::map<std::string, std::string, std::less<>>;

struct Body {
    std::vector<Joint> joints;  ///< from back to front
    std::map<std::string, Options, std::less<>> poses;

    const Joint* find(std::string_view name) const;
};

/// A text of the cast.
struct FigureText {
    std::string file;
    std::vector<Line> lines;
};

/// Everything that pictures are drawn from. It is read once; then all threads may draw from it.
struct Library {
    explicit Library(const std::filesystem::path& project);

    Palette palette;
    Drawings drawings;
    PackageDrawings package;
    std::map<std::string, Body, std::less<>> bodies;
    std::map<std::string, Options, std::less<>> builds;
    std::map<std::string, FigureText, std::less<>> cast;
};

/// The one of this project.
const Library& library();

}  // namespace pictures
