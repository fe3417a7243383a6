/*
 * Reads one text into the pictures of a drawing. The words before the bar name the drawing, and
 * each picture adds its own words to them; every name is also reported if somebody listens.
 */
#include "games/colouring/tap_colour_book/drawing_parts.h"

#include "engine/lines.h"

void FieldType<tap_colour_book::DrawingParts>::read(const FieldReader& from, tap_colour_book::DrawingParts& to) {
    auto halves = split(from.text(), '|');
    auto picture = [&](const std::string& words) {
        Picture named(halves.at(0) + words);
        if (onPictureNamed) onPictureNamed(from.file(), named.name());
        return named;
    };
    to = {.paper = picture(" uncoloured"), .lines = picture(" lines")};
    // Without a bar there are paper and lines but nothing to colour.
    if (halves.size() < 2) return;
    for (auto& colour : split(halves[1], ','))
        to.parts.push_back({colour, picture(" uncoloured only=" + colour), picture(" only=" + colour)});
}
