#include "core/scene_state/cipher.h"

#include <openssl/evp.h>

#include <memory>
#include <stdexcept>
#include <vector>

#include "engine/base64.h"
#include "engine/protected_settings.h"

namespace {

using Bytes = std::vector<unsigned char>;
const unsigned char* raw(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

Bytes secret(const char* name) {
    auto bytes = fromBase64(protectedSettings->get(name));
    if (!bytes || bytes->empty()) throw std::runtime_error(std::string("there is no ") + name);
    return {bytes->begin(), bytes->end()};
}

const EVP_CIPHER* kindFor(const Bytes& key) {
    switch (key.size()) {
        case 16:
            return EVP_aes_128_cbc();
        case 24:
            return EVP_aes_192_cbc();
        case 32:
            return EVP_aes_256_cbc();
        default:
            throw std::runtime_error("the key has a wrong length");
    }
}

}  // namespace

Cipher::Cipher() : key(secret("saveKey")), vector(secret("saveVector")) {
    kindFor(key);
    if (vector.size() != 16) throw std::runtime_error("the vector has a wrong length");
}

std::string Cipher::run(std::string_view from, bool encrypts) const {
    std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    std::string to(from.size() + 16, '\0');
    auto out = reinterpret_cast<unsigned char*>(to.data());
    int most = 0, rest = 0;
    if (!EVP_CipherInit_ex(cipher.get(), kindFor(key), nullptr, key.data(), vector.data(), encrypts) ||
        !EVP_CipherUpdate(cipher.get(), out, &most, raw(from), static_cast<int>(from.size())) ||
        !EVP_CipherFinal_ex(cipher.get(), out + most, &rest))
        throw std::runtime_error("the content is damaged");
    to.resize(most + rest);
    return to;
}
