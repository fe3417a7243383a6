/*
 * Checks that texts of zero to three bytes survive the way there and back, also with a line break
 * behind, and that wrong padding, letters or lengths give none.
 */
#include "engine/base64.h"

#include <gtest/gtest.h>

TEST(Base64, BytesComeBackAndDamageIsNoticed) {
    for (std::string bytes : {std::string(), std::string("a"), std::string("ab"), std::string("\0\xff\n", 3)}) {
        EXPECT_EQ(fromBase64(toBase64(bytes)), bytes);
        EXPECT_EQ(fromBase64(toBase64(bytes) + "\r\n"), bytes) << "as some servers end a text";
    }
    for (auto damaged : {"YQ=", "YQ==YQ==", "Y===", "====", "Y!==", "=", "YWJ"}) EXPECT_FALSE(fromBase64(damaged)) << damaged;
}
