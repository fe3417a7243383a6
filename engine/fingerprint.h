#pragma once
#include <cstdint>
#include <string>
#include <string_view>

/// 64 bits that tell texts apart. The same text has the same ones on every machine.
constexpr uint64_t fingerprint(std::string_view text, uint64_t before = 0xcbf29ce484222325) {
    for (char c : text) before = (before ^ static_cast<unsigned char>(c)) * 0x100000001b3;
    return before;
}

/// As 16 characters that fit into a file's name.
inline std::string inHex(uint64_t value) {
    std::string text(16, '0');
    for (int i = 15; i >= 0; i--, value >>= 4) text[i] = "0123456789abcdef"[value & 15];
    return text;
}
