/*
 * Checks by the files in the test app's folder that events are written only with the setting on,
 * and that the configuration fills the ad units. The manager reads the configuration in created,
 * so a test has to write that file before it calls begin.
 */
#include "core/analytics/analytics_manager.h"

#include <gtest/gtest.h>

#include "core/test_app.h"
#include "engine/settings.h"

namespace {

struct Analytics : testing::Test {
    TestApp app;
    AnalyticsManager& begin() { return *createObject("Analytics")->add<AnalyticsManager>(); }
    std::string events() const { return readFile(app.folder / "events.txt").value_or(""); }
};

}  // namespace

TEST_F(Analytics, NothingIsWrittenUnlessAGrownUpWantsIt) {
    setLogListener([](auto) {});
    AnalyticsManager& analytics = begin();
    analytics.logEvent("User_share_gallery");
    EXPECT_EQ(events(), "");
    // The manager is already there: report asks for the setting anew, and no sign-in line comes
    // before the events, because created has run without one.
    settings.set("analytics", 1);
    analytics.logEvent("User_share_gallery");
    analytics.logEventUserProperty("User_nailtype", "3");
    analytics.logEventAdImpression({{"valuemicros", 1200}, {"currency", "EUR"}});
    EXPECT_EQ(events(),
              "{\"event\":\"User_share_gallery\",\"details\":{}}\n"
              "{\"property\":\"User_nailtype\",\"details\":\"3\"}\n"
              "{\"event\":\"paid_ad_impression\",\"details\":{\"valuemicros\":1200,\"currency\":\"EUR\"}}\n");
}

TEST_F(Analytics, TheConfigurationNamesTheAdUnits) {
    std::string logged;
    setLogListener([&](auto line) { logged += line; });
    EXPECT_EQ(begin().bannerAdId, "");
    EXPECT_EQ(logged.find("unsuccessful"), logged.npos) << "most devices have none";
    // A second manager beside the first would destroy itself, so the app starts anew before the
    // next begin.
    app.restart();
    writeFile(app.folder / "remote_configuration.json", "rubbish");
    EXPECT_EQ(begin().bannerAdId, "");
    EXPECT_NE(logged.find("unsuccessful"), logged.npos);
    app.restart();
    // The 7 is valid JSON but not a string, so this unit stays empty while the other one is still
    // read.
    writeFile(app.folder / "remote_configuration.json", R"({"admob_bannerId":"strip","admob_interestitialId":7})");
    EXPECT_EQ(begin().bannerAdId, "strip");
    EXPECT_EQ(begin().interstitialAdId, "") << "no text";
}
