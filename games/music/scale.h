#pragma once
#include "engine/audio.h"

/// The eight notes of an instrument or of a singer, from low to high. Scenes name the lowest: `piano-60`, `cat-sings-1`.
struct Scale {
    std::vector<AudioClip> notes;
};
template <>
struct FieldType<Scale> {
    static void read(const FieldReader& from, Scale& to);
};
