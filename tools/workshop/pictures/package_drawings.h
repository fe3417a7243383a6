#pragma once
#include <filesystem>
#include <map>
#include <mutex>

#include "tools/workshop/pictures/svg.h"

namespace pictures {

/// The drawings that a package brings, named `noto:cow`. The package is one huge file, of which only what is asked for
/// gets parsed.
class PackageDrawings {
public:
    explicit PackageDrawings(std::filesystem::path file) : file(std::move(file)) {}

    /// The text of a drawing's entry; empty if there is none.
    std::string_view find(std::string_view name) const;
    const std::map<std::string_view, std::string_view>& all() const;

private:
    std::filesystem::path file;
    mutable std::once_flag isRead;
    mutable std::string text;
    mutable std::map<std::string_view, std::string_view> entries;
};

/// Writes a drawing of the package, 1 high and with its foot at 0 0, or its middle if it is `centred`. Flat ones get our light:
/// every colour brings its own highlight and shade. Tints exchange the colours it is drawn in: `#ffca28=leaf`, `all=ink-dark`,
/// `#ffca28=none`.
void writePackageDrawing(Svg& svg, std::string_view entry, const Palette& palette, const Tints& tints, const Air& air);

}  // namespace pictures
