#include <gtest/gtest.h>

#include "engine/test_folder.h"
#include "engine/touch.h"
#include "engine/visual.h"
#include "world/finger_takes.h"

#ifdef __SANITIZE_ADDRESS__
/// What libraries keep until the end is none of ours.
extern "C" const char* __asan_default_options() { return "detect_leaks=0"; }
#endif

int main(int count, char** words) {
    testing::InitGoogleTest(&count, words);
    TestFolder folder;  // no test writes where the app of this machine's user keeps its files
    setenv("LANG", "C", 1);
    unsetenv("LANGUAGE");
    setenv("APP_DATA", folder.path.c_str(), 1);
    Layer("Default");  // reads the app's layers once and for all, before a test brings content of its own
    whoIsMeant = meantInWorld;
    return RUN_ALL_TESTS();
}
