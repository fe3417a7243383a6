#pragma once
#include <string>
#include <string_view>
#include <vector>

/// AES with the key and the vector of the protected settings "saveKey" and "saveVector", both in Base64.
class Cipher {
public:
    /// Throws if they are not set.
    Cipher();
    std::string encrypt(std::string_view text) const { return run(text, true); }
    /// Throws if the bytes are damaged.
    std::string decrypt(std::string_view bytes) const { return run(bytes, false); }

private:
    std::string run(std::string_view from, bool encrypts) const;
    std::vector<unsigned char> key, vector;
};
