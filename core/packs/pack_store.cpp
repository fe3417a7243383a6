/*
 * Keeps packs in the data folder, along with a list of them in the settings, and gets missing ones
 * from the server. `PackFetch` first asks `findPack` for a stored file and starts a download only
 * if there is none; after a good answer it asks `findPack` again. A pack is handed out only if its
 * name and version are exactly those wanted. Open packs are shared between callers for as long as
 * one of them holds on.
 */
#include "core/packs/pack_store.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "core/links/content_server.h"
#include "engine/content.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/settings.h"

using nlohmann::json;

namespace {

constexpr std::string_view listKey = "ASSET_BUNDLE";

std::filesystem::path fileOf(const PackVersion& bundle) { return dataFolder() / "packs" / (bundle.name + ".pack"); }

/// The same pack as before while it is in use and its file has not changed: each takes memory for its long index.
std::shared_ptr<Pack> openPack(const std::filesystem::path& file) {
    struct Known {
        std::filesystem::file_time_type written;
        std::weak_ptr<Pack> pack;
    };
    // Holds the packs weakly, so an entry here does not keep a file open.
    static std::map<std::filesystem::path, Known> all;
    auto written = std::filesystem::last_write_time(file);
    auto& known = all[file];
    auto pack = known.written == written ? known.pack.lock() : nullptr;
    if (!pack) {
        pack = std::make_shared<Pack>(file);
        known = {written, pack};
    }
    return pack;
}

}  // namespace

std::vector<PackVersion> downloadedPacks() {
    std::vector<PackVersion> all;
    try {
        const json stored = json::parse(settings.get(listKey, "{}"));
        // A damaged entry ends the loop, but those read before it are still returned.
        for (auto& one : stored.value("list", json::array()))
            all.push_back({one.at("name").get<std::string>(), one.at("version").get<uint32_t>()});
    } catch (const std::exception& failure) {
        log(std::string("Damaged list of packs: ") + failure.what());
    }
    return all;
}

void noteDownloadedPack(const PackVersion& bundle) {
    auto all = downloadedPacks();
    auto known = std::ranges::find(all, bundle.name, &PackVersion::name);
    if (known == all.end())
        all.push_back(bundle);
    else
        known->version = std::max(known->version, bundle.version);
    json list = json::array();
    for (auto& one : all) list.push_back({{"name", one.name}, {"version", one.version}});
    settings.set(listKey, json{{"list", list}}.dump());
}

std::shared_ptr<Pack> findPack(const PackVersion& bundle) {
    // The name becomes part of a path, so anything but a plain file name is turned away first.
    if (!isPlainFileName(bundle.name)) return {};
    std::vector<std::filesystem::path> files{fileOf(bundle)};
    if (!hasContentServer()) files.push_back(contentFolder() / "packs" / fileOf(bundle).filename());
    std::error_code error;
    for (auto& file : files) {
        if (!std::filesystem::exists(file, error)) continue;
        try {
            auto pack = openPack(file);
            // A pack of another version is passed over, and the next place is tried.
            if (pack->bundle() == bundle) return pack;
        } catch (const std::exception& failure) {
            log("Pack " + bundle.name + ": " + failure.what());
        }
    }
    return {};
}

PackFetch::PackFetch(const std::string& address, PackVersion wanted) : bundle(std::move(wanted)), found(findPack(bundle)) {
    if (found || !isPlainFileName(bundle.name)) return;
    // Opening, hashing and comparing all throw on failure, which refuses the file. The full hash
    // is computed here and not in `findPack`, so it is not repeated at each start.
    request = web.download(address, fileOf(bundle), {}, [bundle = bundle](const std::filesystem::path& file) {
        Pack pack(file);
        pack.check();
        if (pack.bundle() != bundle) throw std::runtime_error("another pack than asked for");
    });
}

std::shared_ptr<Pack> PackFetch::pack() {
    // Looks on the disk only after a good answer, and keeps the result for later calls.
    if (!found && request.answer().isGood()) found = findPack(bundle);
    return found;
}
