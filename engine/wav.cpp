#include <algorithm>
#include <cstdint>

#include "engine/audio.h"
#include "engine/files.h"

bool writeWav(const std::string& file, const std::vector<float>& samples, int rate) {
    std::string bytes;
    auto add = [&](uint32_t value, int count) {
        for (int i = 0; i < count; i++) bytes += static_cast<char>(value >> 8 * i & 255);
    };
    auto size = static_cast<uint32_t>(samples.size() * 2);
    bytes.reserve(44 + size);
    bytes += "RIFF";
    add(36 + size, 4);
    bytes += "WAVEfmt ";
    add(16, 4);
    add(1, 2);  // plain samples
    add(1, 2);  // one channel
    add(static_cast<uint32_t>(rate), 4);
    add(static_cast<uint32_t>(rate) * 2, 4);
    add(2, 2);
    add(16, 2);
    bytes += "data";
    add(size, 4);
    for (float value : samples) add(static_cast<uint32_t>(static_cast<int32_t>(std::clamp(value, -1.f, 1.f) * 32767)), 2);
    return writeFile(file, bytes);
}
