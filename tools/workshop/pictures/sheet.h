#pragma once
#include <filesystem>

#include "tools/workshop/command.h"

namespace pictures {

/// Shows things side by side in a PNG, each row as wide as the sheet. A thing is
/// - any picture by its name;
/// - a text of a place, as the longest phone and as a tablet show it;
/// - a file of drawings, `pieces/road.svg`, or `palette.txt`: all of it with its names;
/// - a size: how much is seen of each figure in its row.
void showSheet(const std::filesystem::path& file, const std::vector<Words>& rows, float width = 1960);

}  // namespace pictures
