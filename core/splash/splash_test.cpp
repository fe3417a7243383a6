/*
 * Follows the splash along its timetable, with the permission request replaced by a recorder, and
 * checks that home opens though no answer ever comes.
 */
#include <gtest/gtest.h>

#include "core/permissions/permissions.h"
#include "core/splash/splash_manager.h"
#include "core/test_app.h"

TEST(Splash, LeadsHomeWithoutWaitingForAnAnswer) {
    TestApp app;
    app.writeScene("0_HomeScreen", "<object name='Home'/>");
    std::string asked;
    // The replacement never calls back. The real function is kept and put back at the end.
    auto asker = std::exchange(requestPermission, [&](auto& right, auto) { asked = right; });
    auto splash = createObject("Splash")->add<SplashManager>();
    splash->versionText = createObject("Version")->add<Text>();
    splash->loading = createObject("Loading");
    splash->loading->hide();
    TestApp::wait(0.1f);
    EXPECT_EQ(splash->versionText->text[0], 'v');
    // The checks lie around the steps of the routine: 3.9 seconds is before the loading picture at
    // 4, 4.05 is between it and the change of scene at 4.1, and 4.2 is after both.
    TestApp::wait(3.8f);
    EXPECT_FALSE(splash->loading->isShown());
    TestApp::wait(0.15f);
    EXPECT_TRUE(splash->loading->isShown());
    EXPECT_EQ(asked, "android.permission.POST_NOTIFICATIONS");
    TestApp::wait(0.15f);
    EXPECT_TRUE(findObject("Home"));
    requestPermission = asker;
}
