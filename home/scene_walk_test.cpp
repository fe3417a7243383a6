#include <gtest/gtest.h>

#include <map>
#include <regex>
#include <set>

#include "engine/camera.h"
#include "engine/content.h"
#include "engine/play.h"

namespace {

const std::string homeScreen = "0_HomeScreen";

/// Opened by code, wherever the child is; by its name alone, as the salon's own opening; and the examples that only newcomers
/// see.
const std::set<std::string> alwaysOpened{"Splash",       "MiniGame", "newsubmenuandroid", homeScreen, "NailSalonOpening",
                                         "AppleBaskets", "Picnic",   "FlowerRoom"};

bool isNamedElsewhere(const std::string& scene) {
    std::regex name("\\b" + scene + "\\b");
    auto files = contentBelow("scenes");
    files.emplace_back("json/android.json");
    return std::ranges::any_of(files, [&](auto& file) {
        return file != sceneFile(scene) && file.find("/" + scene + ".") == file.npos &&
               std::regex_search(*readContent(file), name);
    });
}

/// Where the button in the upper left corner leads; a small child needs two taps on most.
std::string sceneBehind(const std::string& scene) {
    Play play(scene);
    play.wait(1);
    for (int taps = 0; taps < 2 && activeScene() == scene; taps++) {
        play.tap(mainCamera()->toWorld({1.05f * 108, 8.95f * 108}));
        play.wait(1);
    }
    for (int seconds = 0; seconds < 4 && activeScene() == scene; seconds++) play.wait(1);  // it may be on its way
    return activeScene();
}

TEST(Scenes, EachIsOpenedBySomethingAndLeadsBackHome) {
    std::map<std::string, std::string> behind;
    for (auto& scene : allSceneNames()) {
        if (!std::filesystem::exists(contentFolder() / sceneFile(scene))) continue;  // another test has made it up
        if (sceneFile(scene).find("/films/") != std::string::npos) continue;         // nobody enters it: the workshop films it
        EXPECT_TRUE(alwaysOpened.contains(scene) || isNamedElsewhere(scene)) << scene << " is opened by nothing";
        if (scene != "Splash" && scene != homeScreen) behind[scene] = sceneBehind(scene);
    }
    for (auto& [scene, _] : behind) {
        std::string at = scene;
        for (int steps = 0; at != homeScreen && steps < 5; steps++) at = behind[at];
        EXPECT_EQ(at, homeScreen) << "from " << scene;
    }
}

}  // namespace
