#pragma once
#include <filesystem>

#include "engine/skeleton.h"
#include "tools/workshop/pictures/drawings.h"
#include "tools/workshop/pictures/package_drawings.h"

namespace pictures {

/// What stands in a line, by its words.
using Options = std::map<std::string, std::string, std::less<>>;

/// A text of the cast.
struct FigureText {
    std::string file;
    std::vector<Line> lines;
};

/// A text of a place, `ShapeClock.icon.txt` or `picnic.page.txt`.
struct PlaceText {
    std::string file, text;
};

/// Everything that pictures are drawn from. It is read once; then all threads may draw from it.
struct Library {
    explicit Library(const std::filesystem::path& project);

    Palette palette;
    Drawings drawings;
    PackageDrawings package;
    /// The skeletons of each body, by the cut that pictures and poses have.
    std::map<std::string, std::map<std::string, Skeleton>, std::less<>> bodies;
    std::map<std::string, Options, std::less<>> builds;
    std::map<std::string, FigureText, std::less<>> cast;
    std::map<std::string, PlaceText, std::less<>> icons, pages, postcards;
};

/// The one of this project.
const Library& library();

}  // namespace pictures
