#pragma once
#include "engine/picture.h"

namespace tap_colour_book {

/// A drawing that takes its colours one by one: `house coral=poppy | poppy, sun` is the house, of which what is painted in poppy
/// and what is painted in sun can be coloured.
struct DrawingParts {
    struct Part {
        std::string colour;
        Picture paper, coloured;
    };
    Picture paper, lines;
    std::vector<Part> parts;
};

}  // namespace tap_colour_book

template <>
struct FieldType<tap_colour_book::DrawingParts> {
    static void read(const FieldReader& from, tap_colour_book::DrawingParts& to);
};
