#pragma once
#include <cstdint>
#include <variant>

#include "engine/object.h"

/// The only one who reports what happens in the app. There is no analytics service behind it: events are lines of
/// "events.txt" in the data folder, and only if the setting "analytics" is 1. The remote configuration is the file
/// "remote_configuration.json" there.
class FirebaseManager : public Manager {
public:
    MANAGER(FirebaseManager, Manager)
    OPERATIONS(FirebaseManager, LogEvent)
    struct Parameter {
        std::string name;
        std::variant<int64_t, std::string> value;
    };

    void LogEvent(std::string name);
    void LogEventUserProperty(const std::string& name, const std::string& value);
    /// The child has come to another scene.
    void LogEventSceneName();
    void LogEventAdImpression(const std::vector<Parameter>& adsParameters);

    // The ad units of the remote configuration; empty if there is none
    std::string bannerAdId, interstitialAdId;

    void created() override;

private:
    void fetchConfiguration();
    static void signInAnonymously();
};
