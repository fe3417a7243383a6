#include "core/cross_promotion/ad_in_house.h"

#include <gtest/gtest.h>

#include "core/grown_ups/grown_up_popup.h"
#include "core/links/links.h"
#include "core/test_app.h"
#include "engine/interface/button.h"
#include "engine/settings.h"
#include "engine/test_server.h"

namespace {

constexpr auto list = "/wp-content/uploads/AdManager/android_petcare.txt";
constexpr auto picture = "/wp-content/uploads/AdManager/org.example.app.png";

struct CrossPromotion : testing::Test {
    std::function<bool()> store = std::exchange(hasStore, [] { return true; });
    std::string logged;
    TestApp app;
    TestServer server;
    GameManager& manager = *GameManager::instance;
    AdInHouse& ad = *app.managers->add<AdInHouse>();

    void SetUp() override {
        setLogListener([this](auto line) { logged += line; });
        settings.set("CONTENTSERVER", server / "");
        server.on(picture, [](auto&) { return TestServer::Answer{.body = Texture(30, 20, {255, 0, 0, 255}).png()}; });
    }
    ~CrossPromotion() override { hasStore = store; }
    void serveList(const std::string& text) {
        server.on(list, [text](auto&) { return TestServer::Answer{.body = text}; });
    }
    /// Reads the list until it has been understood, or refused with a line in the log.
    bool read() {
        manager.gameData.timesPlayed = 0;
        ad.readTextFile();
        return waitForWeb([&] { return ad.isReady || !logged.empty(); }) && ad.isReady;
    }
};

}  // namespace

TEST_F(CrossPromotion, TheListNamesTheAppAndItsPicture) {
    for (std::string text : {"5;org.example.app\n", "6;org.example.app;", "7;org.example.app;https://example.org/app\r\n"}) {
        serveList(text);
        EXPECT_TRUE(read()) << logged;
        EXPECT_EQ(manager.gameData.inHouseAdURL,
                  text[0] == '7' ? "https://example.org/app" : "market://details?id=org.example.app");
        EXPECT_EQ(ad.adImage.width(), 30);
    }
    size_t asked = server.requests().size();
    manager.gameData.timesPlayed = 1;
    ad.readTextFile();
    EXPECT_TRUE(ad.isReady) << "from the device";
    EXPECT_EQ(server.requests().size(), asked);
}

TEST_F(CrossPromotion, AnAppThatTheDeviceCannotOpenIsNotShown) {
    serveList("5;org.example.app");
    ASSERT_TRUE(read());
    hasStore = [] { return false; };
    manager.gameData.timesPlayed = 1;
    ad.readTextFile();
    EXPECT_FALSE(ad.isReady) << "though its picture is on the device";
}

TEST_F(CrossPromotion, ARefusedAppStaysAwayUntilTheNextOne) {
    serveList("5;org.example.app");
    ASSERT_TRUE(read());
    ad.inHouseNeverClick();
    ad.isReady = false;
    ad.loadAd();
    EXPECT_FALSE(ad.isReady);
    serveList("5;org.example.app");
    ad.readTextFile();
    size_t asked = server.requests().size();
    waitForWeb([&] { return server.requests().size() > asked; });
    EXPECT_TRUE(manager.gameData.isInHouseAdClicked);
    serveList("6;org.example.app");
    EXPECT_TRUE(read());
}

TEST_F(CrossPromotion, WhatTheServerSaysIsCheckedFirst) {
    const std::vector<std::string> wrong{"5;ProfilePic",
                                         "5;../org.example",
                                         "x;org.example.app",
                                         "5x;org.example.app",
                                         "5;org.example.app;http://example.org",
                                         "5;org.example.app;https://a.org --flag",
                                         "5;org." + std::string(300, 'a')};
    for (auto& text : wrong) {
        logged.clear();
        serveList(text);
        EXPECT_FALSE(read()) << text;
        EXPECT_EQ(manager.gameData.inHouseAdNumber, 0) << text;
    }
}

TEST_F(CrossPromotion, ADamagedOrHugePictureIsNotKept) {
    constexpr std::string_view refusal = "a picture could not be read";
    auto file = app.folder / "org.example.app.png";
    serveList("5;org.example.app");
    for (auto& body : {std::string("<html>"), Texture(4200, 4200).png()}) {
        writeFile(file, body);  // as an older app may have done
        server.on(picture, [body](auto&) { return TestServer::Answer{.body = body}; });
        logged.clear();
        ad.readTextFile();
        EXPECT_TRUE(waitForWeb([&] { return logged.find(refusal) != logged.rfind(refusal); })) << "that one and the new one";
        EXPECT_FALSE(ad.isReady);
        EXPECT_FALSE(std::filesystem::exists(file));
    }
}

TEST_F(CrossPromotion, ItsPageLocksTheWorldBehindIt) {
    app.writeText("scenes/page.template.xml", "<template name=\"Page\"><LocksWorld/></template>");
    ad.adTemplate = objectTemplate("page");
    ad.showInHouseAdCanvas();
    TestApp::wait(0.2f);
    ad.inHouseCanvasClose();
    TestApp::wait(1);
    EXPECT_FALSE(manager.worldLock);
    ad.showInHouseAdCanvas();
    TestApp::wait(1);
    EXPECT_TRUE(manager.worldLock);
    std::string opened;
    auto opener = std::exchange(linkOpener, [&](auto& link) { return opened = link, true; });
    manager.gameData.inHouseAdURL = "market://details?id=org.example.app";
    GrownUpPopup& gate = *createObject("Gate")->add<GrownUpPopup>();
    gate.panel = createObject("Question");
    gate.inputText = createObject("Answer")->add<Text>();
    gate.viewEquation = createObject("Equation")->add<Text>();
    ad.inHouseAdClick();
    TestApp::wait(0.1f);
    EXPECT_EQ(opened, "") << "a child cannot leave the app";
    for (char digit : std::to_string(gate.viewEquation->text[0] + gate.viewEquation->text[4] - 2 * '0'))
        gate.typeDigit(digit - '0');
    TestApp::wait(0.1f);
    linkOpener = opener;
    EXPECT_TRUE(opened.starts_with("market://details?id=org.example.app&referrer=")) << opened;
    EXPECT_FALSE(manager.worldLock);
}

TEST(Actions, FindManagersThatComeLater) {
    TestApp app;
    app.writeScene("Page", "<object name='Never'><Button onTap='AdInHouse.inHouseNeverClick'/></object>");
    openScene("Page");
    TestApp::wait(0.1f);
    app.managers->add<AdInHouse>();
    findObject("Never")->get<Button>()->onTap();
    EXPECT_TRUE(GameManager::instance->gameData.isInHouseAdClicked);
}
