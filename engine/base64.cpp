/*
 * Encodes and decodes base64 through OpenSSL's block functions, with its own check of the padding.
 */
#include "engine/base64.h"

#include <openssl/evp.h>

#include <algorithm>

static const unsigned char* raw(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
static unsigned char* raw(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

std::string toBase64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // with room for the zero that is written behind
    text.resize(EVP_EncodeBlock(raw(text), raw(bytes), static_cast<int>(bytes.size())));
    return text;
}

std::optional<std::string> fromBase64(std::string_view text) {
    // Text of nothing but white space becomes empty, since npos + 1 is 0.
    text = text.substr(0, text.find_last_not_of(" \t\r\n") + 1);
    size_t letters = std::min(text.find('='), text.size()), filled = text.size() - letters;
    // Padding may stand only at the end, two signs at most.
    if (filled > 2 || text.find_first_not_of('=', letters) != text.npos) return {};
    std::string bytes(text.size() / 4 * 3 + 3, '\0');
    int length = text.empty() ? 0 : EVP_DecodeBlock(raw(bytes), raw(text), static_cast<int>(text.size()));
    if (length < 0) return {};
    // OpenSSL counts padding as zero bytes: `YQ==` gives 3, less 2 leaves the one byte `a`.
    bytes.resize(static_cast<size_t>(length) - filled);
    return bytes;
}
