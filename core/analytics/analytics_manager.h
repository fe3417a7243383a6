#pragma once
#include <cstdint>
#include <variant>

#include "engine/object.h"

/// The only one who reports what happens in the app. There is no analytics service behind it: events are lines of
/// "events.txt" in the data folder, and only if the setting "analytics" is 1. The remote configuration is the file
/// "remote_configuration.json" there.
class AnalyticsManager : public Manager {
public:
    MANAGER(AnalyticsManager, Manager)
    OPERATIONS(AnalyticsManager, logEvent)
    struct Parameter {
        std::string name;
        std::variant<int64_t, std::string> value;
    };

    void logEvent(std::string name);
    void logEventUserProperty(const std::string& name, const std::string& value);
    /// The child has come to another scene.
    void logEventSceneName();
    void logEventAdImpression(const std::vector<Parameter>& adsParameters);

    // The ad units of the remote configuration; empty if there is none
    std::string bannerAdId, interstitialAdId;

    void created() override;

private:
    void fetchConfiguration();
    static void signInAnonymously();
};
