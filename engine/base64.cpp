#include "engine/base64.h"

#include <openssl/evp.h>

static const unsigned char* raw(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
static unsigned char* raw(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

std::string toBase64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // with room for the zero that is written behind
    text.resize(EVP_EncodeBlock(raw(text), raw(bytes), static_cast<int>(bytes.size())));
    return text;
}

std::optional<std::string> fromBase64(std::string_view text) {
    std::string bytes(text.size() / 4 * 3 + 3, '\0');
    int length = text.empty() ? 0 : EVP_DecodeBlock(raw(bytes), raw(text), static_cast<int>(text.size()));
    if (length < 0) return {};
    bytes.resize(length - (text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0));
    return bytes;
}
