/*
 * Checks the packs of the prepared content against the menus, against the form they take on the
 * server, and against scenes that nest too deeply. The first two tests read the real content, so
 * it has to be prepared with its packs; the last one builds small scenes in a folder of its own.
 */
#include "tools/workshop/packs/packs.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "core/packs/pack.h"
#include "engine/content.h"
#include "engine/test_folder.h"
#include "tools/workshop/command.h"
#include "tools/workshop/packs/nesting.h"

TEST(ContentPacks, HoldTheGamesOfTheirCategories) {
    const auto menus = nlohmann::json::parse(readContent("json/android.json").value());
    int games = 0;
    for (auto& category : menus.at("data")) {
        std::string name = category.at("asseteBundleName");
        // A category without a bundle has no pack to open.
        if (name.empty()) continue;
        Pack pack(contentFolder() / "packs" / (name + ".pack"));
        for (const std::string game : category.at("allGames")) {
            EXPECT_TRUE(pack.has(sceneFile(game))) << game << " in " << name;
            games++;
        }
    }
    // Without this the test would also pass if the menus listed no games at all.
    EXPECT_GT(games, 0);
    EXPECT_TRUE(Pack(contentFolder() / "packs/cars.pack").has("sounds/loops/hair-dryer.ogg")) << "and what they sound like";
}

TEST(ContentPacks, TakeNoRoomTwiceInTheAppAndAreWholeOnTheServer) {
    TestFolder server;
    // Runs the command just as the workshop would, with the test folder as its only word.
    for (auto command : Command::all())
        if (command->name == "packs") command->run({server.path.string()});
    for (auto& file : std::filesystem::recursive_directory_iterator(server.path)) {
        if (!file.is_regular_file()) continue;
        // On the server a pack has the bare name of its bundle; beside the content the same name
        // ends in `.pack`.
        Pack whole(file.path()), own(contentFolder() / "packs" / (file.path().filename().string() + ".pack"));
        EXPECT_EQ(own.names(), whole.names());
        EXPECT_LT(std::filesystem::file_size(contentFolder() / "packs" / (whole.bundle().name + ".pack")), 1'000'000u);
        for (auto& name : whole.names()) {
            EXPECT_EQ(whole.read(name), readContent(name)) << name;
            // The app's pack knows the name but holds no bytes for it, so reading has to fail,
            // while the server's copy equals the content itself.
            EXPECT_THROW(own.read(name), std::runtime_error) << name;
        }
    }
}

TEST(ContentPacks, HoldNoSceneThatEndsTheApp) {
    TestFolder folder;
    std::string deep;
    // Ten thousand levels are far beyond the hundred that `checkNesting` allows, with no template
    // involved.
    for (int i = 0; i < 10'000; i++) deep += "<object>";
    for (int i = 0; i < 10'000; i++) deep += "</object>";
    struct Case {
        const char* what;
        std::string scene;
        bool isGood;
    } cases[]{
        {"two trees", R"(<template name="Leaf"/><object from="tree"/><object from="tree"><object from="Leaf"/></object>)", true},
        {"a template that holds itself", R"(<template name="Box"><object from="Box"/></template><object from="Box"/>)", false},
        {"two files that hold each other", R"(<object from="hen"/>)", false},
        {"deep objects", deep, false},
    };
    // A `from` finds these by file name, `tree`, not by the `Tree` inside. The good scene uses the
    // tree twice, once with a `Leaf` in it, and gets only three levels below its root: using
    // something again is not nesting. `hen` brings `egg`, which brings `hen` again, so that circle
    // spans two files.
    writeFile(folder / "scenes/tree.template.xml", R"(<template name="Tree"><object picture="tree"/></template>)");
    writeFile(folder / "scenes/hen.template.xml", R"(<template name="Hen"><object from="egg"/></template>)");
    writeFile(folder / "scenes/egg.template.xml", R"(<template name="Egg"><object from="hen"/></template>)");
    for (auto& [what, scene, isGood] : cases) {
        writeFile(folder / "scenes/Scene.xml", "<scene>" + scene + "</scene>");
        setContentFolder(folder.path);
        if (isGood)
            EXPECT_NO_THROW(checkNesting("scenes/Scene.xml")) << what;
        else
            EXPECT_THROW(checkNesting("scenes/Scene.xml"), std::runtime_error) << what;
    }
    // Tests that run later in the same process must not go on reading from this folder.
    setContentFolder({});
}
