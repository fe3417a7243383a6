#pragma once
#include <functional>

#include "engine/lines.h"
#include "tools/workshop/pictures/svg.h"

/// Pictures as colouring pages need them. Each takes what writes the picture in all its colours.
namespace pictures::colouring_page {

/// Takes the words for all this out of a picture's name; false where it has none.
bool makePlain(Line& name);

using Write = std::function<void()>;

inline constexpr std::string_view usualPencil = "#4a5777";
/// A line around the picture and wherever two colours meet. What is very dark stays, as eyes are.
void writeLines(Svg& svg, const Write& write, std::string_view pencil = usualPencil);
/// The same on white paper.
void writeUncoloured(Svg& svg, const Write& write);
/// Until `endGroup`, only what the picture paints in one colour is seen.
void beginPart(Svg& svg, const Tones& colour, const Write& write);

}  // namespace pictures::colouring_page
