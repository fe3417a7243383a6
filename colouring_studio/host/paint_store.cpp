/*
 * Holds painted parts by name in two maps: saved pages also go to files, cached ones last until
 * clear. fetch reads the files on another thread into a map of its own, and only hasFetched moves
 * the result into saved, so somebody must call it afterwards. Saving, clearing and reading raise
 * the version, by which a look can be known as outdated.
 */
#include "colouring_studio/host/paint_store.h"

#include <nlohmann/json.hpp>
#include <set>

#include "engine/background.h"
#include "engine/files.h"
#include "engine/log.h"

namespace fs = std::filesystem;

namespace colouring_studio {

namespace {

fs::path folder() { return dataFolder() / "data/TextureData"; }

/// A painted part as its file keeps it.
struct PaintedPart {
    std::string name;
    int width = 0, height = 0;
    std::string data;  ///< a PNG file

    std::string json() const;
    /// Throws if the text is damaged.
    static PaintedPart of(const std::string& json);
};

/// Written by hand: a JSON value for each byte would take fifty times the memory of the picture.
std::string PaintedPart::json() const {
    std::string text = nlohmann::ordered_json{{"name", name}, {"width", width}, {"height", height}}.dump(-1, ' ', true);
    // The closing brace gives way to a comma so that the bytes can follow:
    // {"name":"A","width":3,"height":2} goes on as ,"data":[137,80]}.
    text.back() = ',';
    text += "\"data\":[";
    for (size_t i = 0; i < data.size(); i++) {
        if (i > 0) text += ',';
        text += std::to_string(static_cast<uint8_t>(data[i]));
    }
    return text + "]}";
}

PaintedPart PaintedPart::of(const std::string& json) {
    auto read = nlohmann::json::parse(json);
    PaintedPart made{read.at("name"), read.at("width"), read.at("height"), {}};
    for (uint8_t one : read.at("data").get<std::vector<uint8_t>>()) made.data += static_cast<char>(one);
    return made;
}

}  // namespace

PaintStore& PaintStore::instance() {
    static PaintStore one;
    return one;
}

void PaintStore::saveTexture(const std::string& name, const Texture& texture, bool cachedOnly) {
    // A copy, so later strokes on the caller's texture change neither the map nor what is written.
    Texture painted = texture.copy();
    (cachedOnly ? cached : saved)[name] = {painted, {}};
    changes++;
    if (cachedOnly) return;
    // page looks into cached first, so an old entry there would hide the new one.
    cached.erase(name);  // older
    auto pack = [name, painted] { return PaintedPart{name, painted.width(), painted.height(), painted.png()}.json(); };
    writeFileSoon(folder() / name, pack, {.byChild = true});
}

void PaintStore::clear() {
    cached.clear();
    changes++;
}

const PaintStore::Page* PaintStore::page(const std::string& name) const {
    auto& pages = cached.contains(name) ? cached : saved;
    auto found = pages.find(name);
    return found == pages.end() ? nullptr : &found->second;
}

void PaintStore::fetch() {
    std::set<std::string> names;  // also of what waits for room on the device
    // Must come before saved is emptied, or pages without a finished file would be lost.
    for (auto& [name, page] : saved) names.insert(name);
    saved.clear();
    changes++;
    fetched = inBackground([folder = folder(), names] {
        // Pages saved a moment ago must be in their files before these are read.
        finishWriting();
        std::set<fs::path> files;
        std::error_code error;
        for (auto& entry : fs::directory_iterator(folder, error))
            if (entry.path().extension() != ".new") files.insert(entry.path());  // left half written by a sudden end
        for (auto& name : names)
            if (fileExists(folder / name)) files.insert(folder / name);
        Pages read;
        for (auto& file : files) try {
                // A file that cannot be read gives an empty text, which fails to parse and is left
                // out like a damaged one.
                auto page = PaintedPart::of(readFile(file).value_or(""));
                read[page.name] = {{}, std::move(page.data)};
            } catch (const std::exception&) {
                log("A damaged page of the colouring studio is left out");
            }
        return read;
    });
}

bool PaintStore::hasFetched(bool waits) {
    if (!fetched.valid()) return true;
    if (!waits && fetched.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
    // get empties the future, so later calls return true at the first line.
    saved = fetched.get();
    changes++;
    return true;
}

}  // namespace colouring_studio
