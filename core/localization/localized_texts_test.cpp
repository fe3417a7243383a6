#include "core/localization/localized_texts.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/log.h"
#include "engine/test_folder.h"

namespace fs = std::filesystem;

namespace {

struct Texts : testing::Test {
    TestFolder folder;
    std::string logged;
    void SetUp() override {
        setLogListener([this](std::string_view line) { logged += line; });
    }
    void TearDown() override { setLogListener({}); }
    fs::path file(const std::string& text) {
        std::ofstream(folder / "some.json") << text;
        return folder / "some.json";
    }
};

TEST_F(Texts, ADamagedFileLeavesTheFormerOnes) {
    LocalizedTexts texts;
    ASSERT_TRUE(texts.load(file(R"({"items":[{"key":"Yes","value":"Sí"},{"key":"No","value":"No"}]})")));
    for (const char* damaged : {"", R"({"items":[{"key":"Yes","val)", "[]", R"({"items":7})", R"({"items":[{"key":"Yes"}]})",
                                R"({"items":[{"key":"Yes","value":3}]})", "{\"items\":[{\"key\":\"\xff\",\"value\":\"\"}]}"}) {
        logged.clear();
        EXPECT_FALSE(texts.load(file(damaged))) << damaged;
        EXPECT_EQ(texts.get("Yes"), "Sí") << damaged;
        EXPECT_NE(logged, "") << damaged;
    }
    EXPECT_FALSE(texts.load(folder / "missing.json"));
    EXPECT_EQ(texts.get("Yes"), "Sí");
    EXPECT_EQ(texts.get("Maybe"), "");
}

TEST_F(Texts, OfADoubleKeyTheFirstCountsAndNothingBehindIt) {
    LocalizedTexts texts;
    ASSERT_TRUE(texts.load(file(R"({"items":[{"key":"a","value":"1"},{"key":"b","value":"2"},{"key":"a","value":"3"},
                                             {"key":"c","value":"4"}]})")));
    EXPECT_EQ(texts.get("a"), "1");
    EXPECT_EQ(texts.get("b"), "2");
    EXPECT_EQ(texts.get("c"), "");
    EXPECT_NE(logged, "");
}

}  // namespace
