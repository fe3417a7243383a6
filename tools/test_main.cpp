#include <gtest/gtest.h>

#include "engine/test_folder.h"
#include "engine/visual.h"

int main(int count, char** words) {
    testing::InitGoogleTest(&count, words);
    TestFolder folder;  // no test writes where the app of this machine's user keeps its files
    setenv("APP_DATA", folder.path.c_str(), 1);
    Layer("Default");  // reads the app's layers once and for all, before a test brings content of its own
    return RUN_ALL_TESTS();
}
