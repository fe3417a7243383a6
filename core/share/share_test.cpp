#include "engine/device/share.h"

#include <gtest/gtest.h>
#include <stdlib.h>

#include "core/share/share_manager.h"
#include "core/test_app.h"
#include "engine/settings.h"

TEST(share, HandsOverThePictureOnceWithTheAppsLink) {
    TestApp app;
    app.managers->add<ShareManager>();
    settings.set("STOREPAGE", "https://example.org/app");
    std::vector<Sharing> shared;
    auto own = std::exchange(share, [&](auto& what, auto done) {
        shared.push_back(what);
        done({Shared::cancelled, ""});
    });
    ShareManager::instance->shareImage("a.png");
    ShareManager::instance->shareImage("b.png");
    EXPECT_TRUE(shared.empty());
    TestApp::wait(0.7f);
    ShareManager::instance->shareImage("");
    TestApp::wait(0.7f);
    share = own;
    ASSERT_EQ(shared.size(), 2);
    EXPECT_EQ(shared[0].picture, "a.png");
    EXPECT_EQ(shared[0].subject, "");
    EXPECT_EQ(shared[1].subject, "Rezavid Game for Kids");
    EXPECT_EQ(shared[1].link, "https://example.org/app");
}

TEST(share, ADesktopSavesThePictureBesideTheOthers) {
    TestFolder home;
    setenv("XDG_CONFIG_HOME", home.path.c_str(), 1);
    writeFile(home / "user-dirs.dirs", "XDG_PICTURES_DIR=\"" + (home / "Bilder").string() + "\"\n");
    writeFile(home / "Bilder/fish.png", "an older fish");
    writeFile(home / "fish.png", "a fish");
    std::vector<Shared::Result> results;
    for (auto picture : {home / "fish.png", home / "lost.png"})
        share({.picture = picture}, [&](auto& shared) { results.push_back(shared.result); });
    unsetenv("XDG_CONFIG_HOME");
    EXPECT_EQ(results, (std::vector{Shared::pictureSaved, Shared::notAvailable}));
    EXPECT_EQ(readFile(home / "Bilder/fish.png"), "an older fish");
    EXPECT_EQ(readFile(home / "Bilder/fish-2.png"), "a fish");
}
