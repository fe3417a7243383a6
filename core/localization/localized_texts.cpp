#include "core/localization/localized_texts.h"

#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/device/device.h"
#include "engine/log.h"

int languageOfDevice() {
    constexpr std::array<std::string_view, languageNames.size()> codes{"en", "es", "de", "it", "fr", "pt", "ja"};
    for (auto& wanted : device::languages())
        if (auto found = std::ranges::find(codes, wanted); found != codes.end()) return static_cast<int>(found - codes.begin());
    return 0;
}

bool LocalizedTexts::load(const std::string& file) {
    std::map<std::string, std::string, std::less<>> loaded;
    try {
        std::ifstream in(file, std::ios::binary);
        if (!in) throw std::runtime_error("cannot be read");
        auto content = nlohmann::json::parse(in);
        for (auto& item : content.at("items")) {
            auto& key = item.at("key").get_ref<const std::string&>();
            if (!loaded.emplace(key, item.at("value").get<std::string>()).second) {
                log("Texts: " + std::filesystem::path(file).filename().string() + " has \"" + key +
                    "\" twice; the rest is left out");
                break;
            }
        }
    } catch (const std::exception& error) {
        log("Texts: " + std::filesystem::path(file).filename().string() + ": " + error.what());
        return false;
    }
    texts = std::move(loaded);
    return true;
}

const std::string& LocalizedTexts::get(std::string_view key) const {
    static const std::string none;
    auto found = texts.find(key);
    return found == texts.end() ? none : found->second;
}
