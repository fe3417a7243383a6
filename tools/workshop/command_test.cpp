#include "tools/workshop/command.h"

#include <gtest/gtest.h>

TEST(CommandWords, AreNumbersAsAWholeOrWrong) {
    EXPECT_EQ(toNumber("-1.5"), -1.5f);
    for (auto word : {"", "x", "1x", " 1", "nan", "inf"}) EXPECT_THROW(toNumber(word), WrongWords) << word;
}
