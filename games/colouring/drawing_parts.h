#pragma once
#include "engine/picture.h"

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

template <>
struct FieldType<DrawingParts> {
    static void read(const FieldReader& from, DrawingParts& to);
};
