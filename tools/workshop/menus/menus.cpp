#include "tools/workshop/menus/menus.h"

#include <iostream>
#include <nlohmann/json.hpp>
#include <set>

#include "engine/content.h"
#include "engine/files.h"
#include "engine/game.h"
#include "engine/puppet.h"
#include "engine/repertoire.h"
#include "tools/workshop/pictures/icon.h"
#include "tools/workshop/project.h"

namespace fs = std::filesystem;
using pictures::escaped;
using pictures::shortest;

namespace {

constexpr const char* items = "home/sub_menu/items/";
constexpr const char* sleepers[] = {"bear", "dovar", "cat", "tuvo", "frog", "vuv", "zaz"};

/// A game or a category can have an item of its own, by its name; all others have the usual one.
std::string itemFor(const std::string& category, const std::string& game) {
    for (auto& name : {game, category})
        if (templateExists(items + name)) return items + name;
    return items + std::string("game");
}

/// `attributes` are those of an object, its own place in the icon comes from the item.
std::string objectAt(const pictures::PlaceItem& item, const std::string& attributes) {
    Vec2 at = item.at * pictures::iconScale;
    std::string text = "    <object at=\"" + shortest({at.x, at.y}) + "\" " + attributes;
    if (item.turn != 0) text += " turn=\"" + shortest(item.turn) + "\"";
    if (item.fade < 1) text += " alpha=\"" + shortest(item.fade) + "\"";
    return text;
}

std::string picture(const pictures::PlaceItem& item) {
    std::string scale = item.flip ? " scale=\"-1 1\"" : "";
    auto drawn = item;
    drawn.scale *= pictures::iconScale;
    return objectAt(item, "picture=\"" + escaped(drawn.specAtScale()) + "\"" + scale) + "/>\n";
}

/// The figure of `dara:wave fur=coral`, which plays what it does in the picture, or rests; none if the item is no figure.
std::string figure(const pictures::PlaceItem& item) {
    size_t colon = item.spec.find(':'), end = std::min(item.spec.find_first_of(": "), item.spec.size());
    std::string name = item.spec.substr(0, end);
    if (!pictures::library().cast.contains(name)) return "";
    std::string pose = colon == end ? item.spec.substr(colon + 1, item.spec.find(' ') - colon - 1) : "idle";
    if (pose.ends_with("head")) return "";
    size_t blank = item.spec.find(' ');
    if (blank != item.spec.npos) name += item.spec.substr(blank);
    auto& states = Repertoire::of(Puppet::named(name)->movementTexts());
    std::string state = pose.substr(0, pose.find('+'));
    if (!states.find(state)) state = "idle";
    float size = item.scale * pictures::iconScale;
    return objectAt(item, "figure=\"" + escaped(name) + "\" scale=\"" + shortest({item.flip ? -size : size, size}) + "\" state=\"" +
                              state + "\"") +
           "/>\n";
}

/// Its figures live; an icon without any sways as a whole.
std::string aliveFront(const pictures::Icon& icon) {
    std::string text;
    bool hasFigure = false;
    for (auto& item : icon.front) {
        std::string live = figure(item);
        hasFigure |= !live.empty();
        text += live.empty() ? picture(item) : live;
    }
    return std::string("  <object name=\"Front\"") + (hasFigure ? "" : " from=\"home/sub_menu/items/swaying\"") + ">\n" + text +
           "  </object>\n";
}

/// In two rows. In one of a category without games somebody still sleeps.
std::string wagon(const std::string& category, const std::string& pack, const std::vector<std::string>& games) {
    constexpr float cell = 2.5f, itemScale = 0.71f, height = 2 * cell + 0.5f;
    std::string path = "Submenu/" + category, content;
    int columns = std::max(2, int(games.size() + 1) / 2);
    float left = -(columns - 1) * cell / 2;
    if (games.empty())
        content = std::string("  <object from=\"home/sub_menu/soon\"><object figure=\"") + sleepers[category.size() % std::size(sleepers)] +
                  "\" state=\"sleep\" at=\"0 -2.3\"/></object>\n";
    else {
        content = "  <object name=\"Games\" at=\"" + shortest({left, cell / 2}) + "\">\n    <Grid columns=\"" +
                  std::to_string(columns) + "\" cell=\"" + shortest({cell, cell}) +
                  "\"/><LoadAnimatedPrefabsForSubmenu prefabPath=\"" + path + "/alive\"/>\n";
        for (auto& game : games)
            content += "    <object name=\"Place\" scale=\"" + shortest(itemScale) + "\"><object from=\"" + path + "/" + game +
                       "\"/></object>\n";
        content += "  </object>\n";
    }
    float width = columns * cell + 0.6f;
    std::string body;
    for (float x : {left, -left})
        body += "  <object from=\"home/sub_menu/wheel\" at=\"" + shortest({x, -height / 2 - 0.05f}) + "\"/>\n";
    body += "  <object picture=\"coupling\" order=\"-1\" at=\"" + shortest({width / 2, -height / 2 + 0.35f}) + "\"/>\n";
    body += "  <object picture=\"roof " + shortest(width - 0.3f) + "x0.72 coral=" + pictures::readIcon(pictures::library(), category).frame +
            "\" at=\"" + shortest({0, height / 2 - 0.02f}) + "\"/>\n";
    return "<template name=\"" + category + "\" picture=\"panel " + shortest(width) + "x" + shortest(height) +
           "\">\n  <SubmenuDataHolder asseteBundleName=\"" + pack + "\" submenuPrefabPath=\"" + path + "\"/>\n" + body + content +
           "</template>\n";
}

/// Lies over a game until its pack is on the device.
std::string coverOf(const std::string& pack) {
    if (pack.empty()) return "";
    return "  <object from=\"core/packs/cover\"><DownloadElements asseteBundleName=\"" + pack + "\"/></object>\n";
}

/// What is written stays, what was there before and is no longer wanted goes.
class Folder {
public:
    explicit Folder(fs::path path) : path(std::move(path)) {}
    void write(const std::string& name, const std::string& text) {
        fs::path file = path / name;
        written.insert(file);
        std::error_code error;
        if (fs::exists(file, error) && readText(file) == text) return;
        fs::create_directories(file.parent_path());
        if (!writeFile(file, text)) throw std::runtime_error(file.string() + " could not be written");
    }
    void clear() const {
        std::error_code error;
        for (auto it = fs::recursive_directory_iterator(path, error); !error && it != fs::recursive_directory_iterator();
             it.increment(error))
            if (it->is_regular_file() && !written.contains(it->path())) fs::remove(it->path());
    }

private:
    fs::path path;
    std::set<fs::path> written;
};

}  // namespace

int writeMenus(const fs::path& content) {
    int mistakes = 0;
    auto list = nlohmann::ordered_json::parse(readText(projectFolder() / "content/json/android.json"));
    Folder menus(content / "scenes/Submenu");
    for (auto& category : list.at("data")) {
        std::string name = category.at("catagoryName"), cover = coverOf(category.at("asseteBundleName"));
        std::vector<std::string> existing;
        for (const std::string game : category.at("allGames")) {
            if (!sceneExists(game)) continue;
            existing.push_back(game);
            try {
                auto icon = pictures::readIcon(pictures::library(), game);
                std::string begin = "<template name=\"" + game + "\" from=\"" + itemFor(name, game) + "\">\n";
                std::string still = "  <object name=\"Picture\" picture=\"icon:" + game;
                menus.write(name + "/" + game + ".template.xml", begin + still + "\"/>\n" + cover + "</template>\n");
                menus.write(name + "/alive/" + game + ".template.xml",
                            begin + still + " behind\"/>\n" + aliveFront(icon) + cover + "</template>\n");
            } catch (const std::exception& failure) {
                std::cerr << "the menu's picture of " << game << ": " << failure.what() << "\n";
                mistakes++;
            }
        }
        category["allGames"] = existing;
        menus.write(name + ".template.xml", wagon(name, category.at("asseteBundleName"), existing));
    }
    menus.clear();
    Folder(content / "json").write("android.json", list.dump());
    setContentFolder(content);
    return mistakes;
}
