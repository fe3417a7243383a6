#pragma once
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/content.h"
#include "engine/device/share.h"
#include "engine/object.h"
#include "engine/texture.h"
#include "engine/visual.h"
#include "engine/window.h"

/// `INSTANTIATE_TEST_SUITE_P(Scenes, AnyChild, testing::ValuesIn(allSceneNames()), caseName)`: a test for each scene there is.
inline std::string caseName(const testing::TestParamInfo<std::string>& scene) {
    std::string name = scene.param;
    std::ranges::replace_if(
        name, [](char one) { return !std::isalnum(one); }, '_');
    return name;
}

/// A child plays the scene. It leaves no pictures among those of who runs the test.
struct EveryScene : testing::TestWithParam<std::string> {
    ~EveryScene() override { share = former; }
    decltype(share) former = std::exchange(share, [](auto&, auto done) { done({Shared::cancelled, ""}); });
};

/// Another one with `--gtest_random_seed=7`.
inline uint64_t luck() { return 1 + testing::GTEST_FLAG(random_seed); }

inline void hideWaysOut() {
    for (auto name : {"BackButton", "HomeButton"})
        if (auto back = findObject(name)) back->hide();
}

/// What the child sees when it is stuck. Says where that lies.
inline std::string keepPicture(const std::string& name) {
    auto file = std::filesystem::path(testing::TempDir()) / (name + ".png");
    screenshot(1000, static_cast<int>(1000 * screenHeight / screenWidth())).writePng(file);
    return file.string();
}
