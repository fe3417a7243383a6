/*
 * Works the back button and the back key in a small test app and looks at what is there
 * afterwards. The fixture adds the ad manager, which leaving calls, and writes two scenes with one
 * object each, whose name tells where a test has arrived. The last test plays two real games
 * instead.
 */
#include <gtest/gtest.h>

#include "core/ads/ad_manager.h"
#include "core/back/back_button.h"
#include "core/back/back_key.h"
#include "core/test_app.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/play.h"
#include "engine/window.h"

namespace {

struct Back : testing::Test {
    TestApp app;
    void SetUp() override {
        app.managers->add<AdManager>();
        app.writeScene("newsubmenuandroid", "<object name='Menu'/>");
        app.writeScene("MainMenu", "<object name='Before'/>");
    }
};

}  // namespace

TEST_F(Back, OnlyASecondTapWithinThreeSecondsLeaves) {
    auto button = createObject("Back")->add<DoubleTapToBack>();
    int left = 0;
    DoubleTapToBack::onButtonClick.listen(button.get(), [&] { left++; });
    TestApp::wait(0.1f);
    button->tapOnButton();
    // Longer than the three seconds and the 0.3 for shrinking: the first tap is forgotten, and the
    // next one arms the button again.
    TestApp::wait(3.4f);
    button->tapOnButton();
    TestApp::wait(0.5f);
    EXPECT_NEAR(button->object().localScale().x, 1.2f, 0.001f) << "armed";
    // With the 0.5 before, this makes 2.9 seconds since the tap, so the button is still armed.
    TestApp::wait(2.4f);
    EXPECT_EQ(left, 0);
    button->tapOnButton();
    EXPECT_EQ(left, 1);
    EXPECT_EQ(button->object().localScale().x, 1);
    // The event and the old size come within the tap itself, but the new scene needs some time.
    TestApp::wait(1);
    EXPECT_TRUE(findObject("Menu"));
}

TEST_F(Back, AHiddenButtonForgetsItsFirstTap) {
    auto button = createObject("Back")->add<DoubleTapToBack>();
    TestApp::wait(0.1f);
    button->tapOnButton();
    TestApp::wait(0.5f);
    button->hide();
    TestApp::wait(1);
    button->show();
    EXPECT_EQ(button->object().localScale().x, 1);
    // Had the first tap been remembered, this would be the second one and lead to the menu.
    button->tapOnButton();
    TestApp::wait(1);
    EXPECT_FALSE(findObject("Menu"));
}

TEST_F(Back, TheKeyClosesPopUpsAndThenTheScene) {
    std::vector<Ref<Object>> popUps;
    for (auto name : {"A", "B", "C"}) {
        popUps.push_back(createObject(name));
        popUps.back()->add<PopUp>();
    }
    createObject("Keys")->add<GameBackKey>()->previousSceneName = "MainMenu";  // a scene can begin with an open page
    auto shown = [&] {
        std::string names;
        for (auto& one : popUps)
            if (one && one->isShown()) names += one->name;
        return names;
    };
    // The list held A, B and C. Without B the key closes C first and then A.
    popUps[1]->hide();  // by its own button
    onBackKey();
    EXPECT_EQ(shown(), "A");
    onBackKey();
    EXPECT_EQ(shown(), "");
    // A press right after closing is swallowed as a hasty one; after this pause the next counts
    // for the scene.
    TestApp::wait(1);
    EXPECT_FALSE(findObject("Before"));
    onBackKey();
    TestApp::wait(1);
    EXPECT_TRUE(findObject("Before"));
}

TEST_F(Back, TheKeyAsksAgainWhoHasStayed) {
    int asked = 0, left = 0;
    auto page = createObject("Page");
    auto popUp = page->add<PopUp>();
    auto key = createObject("Keys")->add<GameBackKey>();
    key->leaving.add(key.get(), [&] { left++; });
    popUp->closing.add(popUp.get(), [&] {
        asked++;
        // The key has taken the pop-up off the list before calling this. Without stay the second
        // press would not ask again.
        popUp->stay();
    });
    page->hide();
    page->show();
    for (int i = 0; i < 2; i++) onBackKey();
    EXPECT_EQ(asked, 2);
    EXPECT_EQ(left, 0);
    page->hide();
    // The page is hidden, so stay does nothing. Were it listed again, the last press would ask the
    // page and left would remain 0.
    popUp->stay();  // too late
    onBackKey();
    EXPECT_EQ(left, 0) << "a hasty press was meant for the page";
    TestApp::wait(1);
    onBackKey();
    EXPECT_EQ(left, 1);
}

TEST_F(Back, AGameLeadsBackToTheMenuItWasOpenedIn) {
    // Each pair holds the remembered name and the menu expected for it; an unknown and an empty
    // name both give the general one.
    for (auto [last, menu] :
         {std::pair{"Submenu/Cars", "newsubmenuandroid"}, {"0_SubMenuVehicle", "0_SubMenuVehicle"}, {"", "newsubmenuandroid"}}) {
        GameManager::instance->selectedSubmenuName = last;
        EXPECT_EQ(menuOfGame(), menu);
    }
}

/// A finger that hunts what moves would hit the button instead, and leave the game.
TEST(BackButtons, NothingToTapPassesBelowThem) {
    for (std::string scene : {"MouseTrap", "BugTap"})
        for (float width : {1440.f, 2400.f}) {
            Play game(scene, [&] { setScreenWidth(width); });
            auto wayBack = game.first<DoubleTapToBack>()->get<Collider>();
            // 300 steps of 0.3 seconds are 90 seconds of play, with a tap at every tenth step,
            // which is every three seconds.
            for (int moment = 0; moment < 300; moment++) {
                game.wait(0.3f);
                if (moment % 10 == 0) game.tap(Vec2{0, -4.7f});  // on goes the street
                if (!wayBack) break;                             // the game is over
                for (auto& thing : game.all<Collider>()) {
                    Vec2 middle = thing->bounds().middle();
                    // Passed over are the button itself, things that do not work and those whose
                    // middle lies outside it. Edges may overlap, since only the middle is
                    // compared.
                    if (thing == wayBack || !thing->isWorking() || !wayBack->holds(middle)) continue;
                    FAIL() << thing->object().path() << " on a screen " << width << " wide";
                }
            }
        }
}
