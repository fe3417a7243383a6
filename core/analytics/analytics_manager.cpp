/*
 * Appends events and properties to a text file, one JSON object a line, and reads two ad unit
 * names from a configuration file. All log methods end in report, which asks for the setting at
 * each call, so a change of it counts at once. A second manager destroys itself in created before
 * it touches a file; the first reads the configuration whatever the setting is.
 */
#include "core/analytics/analytics_manager.h"

#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/files.h"
#include "engine/game.h"
#include "engine/log.h"
#include "engine/settings.h"

namespace {

using OrderedJson = nlohmann::ordered_json;

bool isWanted() { return settings.get("analytics", 0) == 1; }

void report(const char* kind, const std::string& name, const OrderedJson& details) {
    if (!isWanted()) return;
    std::ofstream file(dataFolder() / "events.txt", std::ios::app);
    // The ordered type keeps the kind in front of the details. With the replace handler, text that
    // is not valid UTF-8 gets a substitute character, where dump would otherwise throw.
    file << OrderedJson{{kind, name}, {"details", details}}.dump(-1, ' ', false, OrderedJson::error_handler_t::replace) << "\n";
    if (!file) log("the event could not be written");
}

}  // namespace

void AnalyticsManager::created() {
    if (instance.get() != this) return destroy();
    object().makeLasting();
    fetchConfiguration();
    if (isWanted()) signInAnonymously();
}

void AnalyticsManager::fetchConfiguration() {
    auto text = readFile(dataFolder() / "remote_configuration.json");
    if (!text) return;
    // With exceptions switched off, broken text gives a discarded value, which the next line turns
    // away together with arrays and bare numbers.
    auto values = OrderedJson::parse(*text, nullptr, false);
    if (!values.is_object()) return log("FetchComplete was unsuccessful\nLastFetchStatus: Failure");
    auto read = [&](const char* key) {
        return values.contains(key) && values[key].is_string() ? values[key].get<std::string>() : "";
    };
    bannerAdId = read("admob_bannerId");
    interstitialAdId = read("admob_interestitialId");
}

/// The device gets a random name, which says nothing about the family.
void AnalyticsManager::signInAnonymously() {
    // Drawn once and then kept in the settings, so later starts report the same name.
    if (!settings.has("anonymousId")) {
        std::string id;
        for (int i = 0; i < 28; i++) id += static_cast<char>('a' + randomInt(0, 26));
        settings.set("anonymousId", id);
    }
    report("property", "looker_identifier", settings.get("anonymousId", ""));
}

void AnalyticsManager::logEvent(std::string name) { report("event", name, OrderedJson::object()); }

void AnalyticsManager::logEventUserProperty(const std::string& name, const std::string& value) {
    report("property", name, value);
}

void AnalyticsManager::logEventSceneName() { report("event", "screen_view", {{"screen_name", activeScene()}}); }

void AnalyticsManager::logEventAdImpression(const std::vector<Parameter>& adsParameters) {
    OrderedJson details;
    // The visit keeps a number a number and a text a text. Of two parameters with the same name
    // the later value wins.
    for (auto& one : adsParameters) std::visit([&](auto& value) { details[one.name] = value; }, one.value);
    report("event", "paid_ad_impression", details);
}
