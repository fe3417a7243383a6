#include "core/scene_state/json_data_service.h"

#include <nlohmann/json.hpp>

#include "core/scene_state/cipher.h"
#include "engine/files.h"
#include "engine/log.h"

namespace {

constexpr int deepest = 100;
constexpr Keeping keeping{.lastCopy = true, .byChild = true};

std::string toText(const Json& data, int indent) { return data.dump(indent, ' ', false, Json::error_handler_t::replace); }

Json toJson(std::string_view text) {
    Json data =
        Json::parse(text, [](int depth, auto, auto&) { return depth < deepest ? true : throw std::runtime_error("too deep"); });
    return data.is_object() ? data : throw std::runtime_error("no record");
}

std::string withLength(const std::string& text) {
    std::string bytes;
    size_t left = text.size();
    for (; left >= 0x80; left >>= 7) bytes += static_cast<char>(left | 0x80);
    return bytes + static_cast<char>(left) + text;
}

std::string_view withoutLength(std::string_view bytes) {
    size_t length = 0, at = 0;
    for (bool goesOn = true; goesOn; at++) {
        if (at == 5 || at == bytes.size()) throw std::runtime_error("the length is damaged");
        length |= static_cast<size_t>(bytes[at] & 0x7f) << (7 * at);
        goesOn = bytes[at] & 0x80;
    }
    if (length != bytes.size() - at) throw std::runtime_error("the text is cut off");
    return bytes.substr(at);
}

}  // namespace

bool JSONDataService::saveData(const std::filesystem::path& path, const Json& data, bool encrypted) {
    try {
        return writeFile(path, encrypted ? Cipher().encrypt(toText(data, -1)) : withLength(toText(data, 2)), keeping);
    } catch (const std::exception& failure) {
        log("Unable to Save due to " + std::string(failure.what()));
        return false;
    }
}

void JSONDataService::saveSoon(const std::filesystem::path& path, Json data) {
    auto shared = std::make_shared<const Json>(std::move(data));
    writeFileSoon(
        path, [shared] { return withLength(toText(*shared, 2)); }, keeping);
}

Json JSONDataService::loadData(const std::filesystem::path& path, bool encrypted) {
    std::optional<Cipher> cipher;
    if (encrypted) cipher.emplace();  // a missing key is not the file's fault
    Json data;
    bool isRead = loadFile(path, [&](auto& bytes) { data = toJson(cipher ? cipher->decrypt(bytes) : withoutLength(bytes)); });
    if (!isRead) throw std::runtime_error(path.filename().string() + " cannot be read");
    return data;
}

bool JSONDataService::saveDefaultData(const std::filesystem::path& path, const Json& data) {
    return writeFile(path, toText(data, 2));
}

Json JSONDataService::loadDefaultData(std::string_view dataContent) { return toJson(dataContent); }
