#pragma once
#include <string>
#include <vector>

/// What the app has to know of a sound.
struct SoundTraits {
    float spread = 0;     ///< percent by which its speed may differ each time
    bool isLoop = false;  ///< goes round without a seam
};

/// Samples as an Ogg Vorbis file. The same samples give the same bytes.
std::string toOgg(const std::vector<float>& samples, const SoundTraits& traits = {});
