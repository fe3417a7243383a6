#include "engine/lines.h"

#include <gtest/gtest.h>

TEST(Lines, KeepNumbersOptionsAndWhereTheyStand) {
    auto lines = readLines(
        "# a place\ntree -4 -2 1.2 leaf=sun flip  # a comment\n\npanel <1 0 10x6\n   say=\"two # words\" colour=#fff\n");
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[0].name, "tree");
    EXPECT_EQ(lines[0].numbers, (std::vector<std::string>{"-4", "-2", "1.2"}));
    EXPECT_EQ(lines[0].get("leaf"), "sun");
    EXPECT_TRUE(lines[0].has("flip"));
    EXPECT_EQ(lines[1].number, 4);
    EXPECT_EQ(lines[1].numbers[0], "<1");
    EXPECT_EQ(lines[1].get("size"), "10x6");
    EXPECT_EQ(lines[1].get("say"), "two # words");
    EXPECT_EQ(lines[1].get("colour"), "#fff");
}
