#include "engine/play.h"

#include <gtest/gtest-spi.h>
#include <gtest/gtest.h>

#include <fstream>

#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/content.h"

namespace pond {

/// Follows the finger; dropped on the boat, it is caught, and when all are caught the scene changes.
class Fish : public Component {
public:
    COMPONENT(Fish, Component)
    void dragged() override { setPosition(touchingFinger().position()); }
    void released() override {
        for (auto& one : collidersAt(position()))
            if (one->name() == "Boat") destroy();
    }
    void destroyed() override {
        if (!isQuitting() && findAll<Fish>().empty() && isOpen("Pond")) openScene("Reward");
    }
};
class Crab : public Component {
public:
    COMPONENT(Crab, Component)
    void pressed() override { throw std::runtime_error("pinched"); }
};

struct Playing : testing::Test {
    void SetUp() override {
        std::filesystem::create_directories(content / "scenes/pond");
        write("Pond", R"(
            <object name="Eye"><Camera/></object>
            <object name="Boat" at="5 3"><Box size="2 2"/></object>
            <object name="Red" at="-4 0"><Circle/><Fish/></object>
            <object name="Blue" at="-2 -1"><Circle/><Fish/></object>
            <object name="Deep" at="-2 -9"><Circle/><Fish/></object>
            <object name="Crab" at="0 2"><Circle/><Crab/></object>)");
        write("Reward", R"(<object name="Eye"><Camera/></object>)");
        setContentFolder(content.path);
    }
    void TearDown() override { setContentFolder({}); }
    void write(const std::string& name, const std::string& objects) {
        std::ofstream(content / ("scenes/pond/" + name + ".xml")) << "<scene>" << objects << "</scene>";
    }
    /// What the child says when it cannot go on.
    template <class Action>
    static std::string complaint(Action action) {
        try {
            action();
        } catch (const std::runtime_error& failure) {
            return failure.what();
        }
        return "none";
    }
    TestFolder content;
};

TEST_F(Playing, AScenePlaysToItsEnd) {
    Play game("Pond");
    findObject("Deep")->destroy();
    auto boat = findObject("Boat");
    game.drag(game.first<Fish>(), Vec2{0, 0});
    EXPECT_EQ(game.all<Fish>().size(), 2u) << "dropped beside the boat";
    while (auto fish = game.first<Fish>()) game.drag(fish, boat);
    game.waitFor("Reward");
    EXPECT_FALSE(isOpen("Pond"));
}

TEST_F(Playing, OnlyTheSceneThatAskedForItLetsEachFingerHold) {
    Play game("Reward");
    letEachFingerHold();
    openScene("Pond");
    game.waitFor("Pond");
    auto red = findObject("Red"), blue = findObject("Blue");
    Vec2 before = blue->position();
    auto camera = mainCamera();
    input::fingerDown(1, camera->toScreen(red->position()));
    input::fingerDown(2, camera->toScreen(before));
    game.wait(0.1f);
    input::fingerMoved(1, camera->toScreen({0, 0}));
    input::fingerMoved(2, camera->toScreen({1, 1}));
    game.wait(0.1f);
    EXPECT_LT(distance(red->position(), {0, 0}), 0.06f);
    EXPECT_EQ(blue->position(), before);
}

TEST_F(Playing, SaysWhyAThingCannotBeTouched) {
    Play game("Pond");
    auto red = findObject("Red");
    auto tap = [&](Ref<Object> what) { return complaint([&] { game.tap(what); }); };
    EXPECT_EQ(tap(red), "none");
    EXPECT_NE(tap(findObject("Deep")).find("Pond: Deep cannot be touched: it is outside of the screen"), std::string::npos);
    findObject("Blue")->setPosition(red->position());
    EXPECT_NE(tap(red).find("it lies behind Pond: Blue"), std::string::npos) << tap(red);
    findObject("Blue")->setPosition(red->position() + Vec2{0.2f, 0});
    EXPECT_EQ(tap(red), "none") << "a part of it can be reached";
    red->hide();
    EXPECT_NE(tap(red).find("it is hidden"), std::string::npos);
    EXPECT_NE(complaint([&] { game.waitFor("Reward", 1); }).find("waited in vain for the scene Reward, still in Pond"),
              std::string::npos);
}

TEST_F(Playing, AMistakeOfTheGameFailsTheTest) {
    EXPECT_NONFATAL_FAILURE(
        {
            Play game("Pond");
            game.tap(findObject("Crab"));
        },
        "Pond: Crab Crab: pinched");
    write("Pond", R"(<object name="Eye"><Camera/></object><object name="Crab"><Circle radius="9"/><Crab/></object>)");
    EXPECT_NONFATAL_FAILURE(childPlays("Pond", 0.1f), "pinched");
    EXPECT_NONFATAL_FAILURE(childPlays("Reward", 120), "nothing to touch in Reward");
}

}  // namespace pond
