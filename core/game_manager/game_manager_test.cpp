#include "core/game_manager/game_manager.h"

#include <gtest/gtest.h>

#include <optional>

#include "core/analytics/analytics_manager.h"
#include "core/links/links.h"
#include "core/test_app.h"
#include "engine/settings.h"
#include "engine/test_server.h"

/// Begins with a story in which nothing can be touched.
class StoryFirst : public Component {
public:
    COMPONENT(StoryFirst, Component)
    static inline int times = 0;
    std::optional<InputLock::Hold> still;
    void started() override {
        still.emplace(GameManager::instance->worldLock);
        times++;
    }
};

namespace {

struct GameManagers : testing::Test {
    TestApp app;
    GameManager& manager = *GameManager::instance;

    bool isLocked() const { return manager.worldLock && manager.buttonLock; }
    bool isUnlocked() const { return !manager.worldLock && !manager.buttonLock; }
};

}  // namespace

TEST_F(GameManagers, ANewChildGetsItsFirstRewardsOnce) {
    EXPECT_EQ(manager.gameData.TotalSmiley, 10);
    EXPECT_EQ(manager.gameData.avalableToppinsCount, 6);
    EXPECT_EQ(std::count(manager.gameData.isPresentInScene.begin(), manager.gameData.isPresentInScene.end(), true), 3);
    manager.gameData.TotalSmiley = 3;
    manager.gameData.avalableToppinsCount = 1;
    game::pause(true);  // saves, as the device may end the app now
    app.restart();
    EXPECT_EQ(GameManager::instance->gameData.TotalSmiley, 3);
    EXPECT_EQ(GameManager::instance->gameData.avalableToppinsCount, 1);
}

TEST_F(GameManagers, WhateverFileIsLostNoSavingsAre) {
    manager.gameData.TotalSmiley = 57;
    game::pause(true);
    std::filesystem::remove(app.folder / "settings.json");
    app.restart();
    EXPECT_EQ(GameManager::instance->gameData.TotalSmiley, 57);
    game::pause(true);
    std::filesystem::remove(app.folder / "savedGame.dat");
    std::filesystem::remove(app.folder / "savedGame.dat.last");
    app.restart();
    EXPECT_EQ(GameManager::instance->gameData.TotalSmiley, 10) << "as on the first day";
}

TEST_F(GameManagers, ALockOpensWithTheRoutineThatHoldsIt) {
    auto hold = [](InputLock& lock, float time) -> Routine {
        InputLock::Hold still(lock);
        co_await seconds(time);
    };
    auto shorter = manager.run(hold(manager.worldLock, 0.5f)), longer = manager.run(hold(manager.worldLock, 5));
    EXPECT_TRUE(manager.worldLock);
    TestApp::wait(1);
    EXPECT_FALSE(shorter.isRunning());
    EXPECT_TRUE(manager.worldLock) << "the other one still holds it";
    longer.stop();
    TestApp::wait(0.1f);
    EXPECT_FALSE(manager.worldLock) << "stopped halfway";
}

TEST_F(GameManagers, ALaterCopyLeaves) {
    Ref<Object> copy = createObject("Managers");
    copy->add<GameManager>();
    copy->add<SoundManager>();
    TestApp::wait(0.1f);
    EXPECT_FALSE(copy);
    EXPECT_EQ(GameManager::instance.get(), &manager);
}

TEST_F(GameManagers, ScenesChangeBehindTheLoadingScreenWithoutTaps) {
    manager.loadingScreen = createObject("Loading", app.managers);
    manager.loadingScreen->hide();
    app.writeScene("Meadow", "<object name='Cow'/>");
    createObject("Old");
    manager.goToScene("Meadow");
    EXPECT_TRUE(isLocked());
    TestApp::wait(0.08f);
    EXPECT_FALSE(manager.loadingScreen->isShown());
    TestApp::wait(0.1f);
    EXPECT_TRUE(manager.loadingScreen->isShown());
    TestApp::wait(0.4f);
    EXPECT_TRUE(findObject("Old"));
    EXPECT_TRUE(isLocked());
    TestApp::wait(0.1f);
    EXPECT_TRUE(findObject("Cow"));
    EXPECT_FALSE(findObject("Old"));
    EXPECT_FALSE(manager.loadingScreen->isShown());
    EXPECT_TRUE(isUnlocked());
}

TEST_F(GameManagers, ASceneComesOnceAndCanBeginLocked) {
    app.writeScene("Story", "<object><StoryFirst/></object>");
    app.writeScene("Meadow", "<object name='Cow'/>");
    StoryFirst::times = 0;
    for (int hits = 0; hits < 3; hits++) {  // on the back key
        manager.goToScene("Story");
        TestApp::wait(0.1f);
        manager.goToScene("Meadow");  // by a second hand
    }
    TestApp::wait(1);
    EXPECT_EQ(StoryFirst::times, 1);
    EXPECT_FALSE(findObject("Cow"));
    EXPECT_TRUE(manager.worldLock);
    EXPECT_FALSE(manager.buttonLock);
}

TEST_F(GameManagers, AMissingSceneLeavesTheChildWhereItIs) {
    setLogListener([](auto) {});
    createObject("Old");
    manager.goToScene("Nowhere");
    TestApp::wait(1);
    EXPECT_TRUE(findObject("Old"));
    EXPECT_TRUE(isUnlocked());
}

TEST_F(GameManagers, TheMainSceneStaysWhenOthersAreAddedAndClosed) {
    app.writeScene("Studio", "<object name='Desk'/>");
    app.writeScene("Page", "<object name='Crayon'/>");
    manager.mainSceneName = "Studio";
    int calls = 0;
    auto count = [&] { calls++; };
    manager.openQuietly("Studio", count);
    TestApp::wait(0.2f);
    manager.openQuietly("Page", count);
    EXPECT_TRUE(manager.worldLock);
    EXPECT_FALSE(manager.buttonLock);
    TestApp::wait(0.2f);
    EXPECT_EQ(activeScene(), "Page");
    manager.unloadScene("Page", count);
    manager.unloadScene("Studio", count);
    TestApp::wait(0.1f);
    EXPECT_EQ(calls, 4);
    EXPECT_FALSE(findObject("Crayon"));
    EXPECT_TRUE(findObject("Desk"));
}

TEST_F(GameManagers, EachSceneThatOpensIsReported) {
    app.writeScene("Home", "<object/>");
    app.writeScene("Game", "<object/>");
    settings.set("analytics", 1);
    createObject("Analytics")->add<AnalyticsManager>();
    for (auto scene : {"Home", "Game", "Game"}) {
        openScene(scene);
        TestApp::wait(0.1f);
    }
    manager.openQuietly("Home", {});
    TestApp::wait(0.2f);
    manager.unloadScene("Home", {});
    TestApp::wait(0.1f);
    std::string seen, events = *readFile(app.folder / "events.txt");
    for (size_t at = 0; (at = events.find("screen_name\":\"", at)) != events.npos;) seen += events.substr(at += 14, 4) + " ";
    EXPECT_EQ(seen, "Home Game Game Home ") << "and not the one below that is there again";
}

TEST_F(GameManagers, ASecondTapOpensNoSecondPage) {
    std::vector<std::string> opened;
    auto opener = std::exchange(linkOpener, [&](auto& link) { return opened.push_back(link), true; });
    manager.openLink("https://example.org/a");
    TestApp::wait(0.5f);
    manager.openLink("https://example.org/b");
    TestApp::wait(1);
    manager.openLink("market://details?id=org.example");
    TestApp::wait(1);
    linkOpener = opener;
    EXPECT_EQ(opened, (std::vector<std::string>{"https://example.org/a", "market://details?id=org.example"}));
}

TEST_F(GameManagers, AMessageStaysForThreeSeconds) {
    manager.notificationPanel = createObject("Panel");
    manager.notificationText = manager.notificationPanel->add<Text>();
    manager.showMessage("Hello");
    EXPECT_EQ(manager.notificationText->text, "Hello");
    TestApp::wait(2);
    manager.showMessage("Good-bye");
    TestApp::wait(2.9f);
    EXPECT_TRUE(manager.notificationPanel->isShown());
    TestApp::wait(0.2f);
    EXPECT_FALSE(manager.notificationPanel->isShown());
}

TEST_F(GameManagers, NumbersAreWrittenInTheChildsLanguage) {
    app.writeText("localization/japanese.json",
                  R"({"items":[{"key":"0","value":"〇"},{"key":"2","value":"二"},{"key":"5","value":"五"}]})");
    manager.gameData.language = 6;
    manager.setLanguageFile();
    EXPECT_EQ(manager.getLocalizedNumber(205), "二〇五");
    EXPECT_EQ(manager.getLocalizedNumber(0), "〇");
}

TEST(Links, AreHttpsOrMarketAddresses) {
    for (auto good : {"https://example.org/a?b=c&d", "market://search?q=pub:Somebody"}) EXPECT_TRUE(isLink(good)) << good;
    for (auto bad : {"", "https://", "http://example.org", "file:///etc/passwd", "--help", "https://a.org https://b.org",
                     "https://a.org\n", "<html>", "javascript:alert(1)"})
        EXPECT_FALSE(isLink(bad)) << bad;
    EXPECT_FALSE(isLink("https://example.org/" + std::string(5000, 'a')));
}

TEST(moreApps, TheServersLinkIsTakenOnlyIfItIsOne) {
    for (std::string text : {"https://example.org/apps\n", "<html>not found</html>"}) {
        TestApp app;
        TestServer server;
        server.on("/wp-content/uploads/MoreAppsLink/MoreApps.txt", [&](auto&) { return TestServer::Answer{.body = text}; });
        server.on("/last", [](auto&) { return TestServer::Answer(); });
        settings.set("CONTENTSERVER", server / "");
        std::string& link = GameManager::instance->moreApps;
        std::string before = link;
        TestApp::wait(2.1f);
        if (text.starts_with("https")) {
            EXPECT_TRUE(waitForWeb([&] { return link == "https://example.org/apps"; }));
            continue;
        }
        waitForWeb([&] { return !server.requests().empty(); });
        waitFor(web.get(server / "last"));
        EXPECT_EQ(link, before);
    }
}
