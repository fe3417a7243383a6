#include "tools/workshop/menus/menus.h"

#include <array>
#include <iostream>
#include <nlohmann/json.hpp>
#include <set>

#include "core/pet/chosen_pet.h"
#include "engine/content.h"
#include "engine/files.h"
#include "engine/game.h"
#include "tools/workshop/pictures/icon.h"
#include "tools/workshop/project.h"
#include "tools/workshop/templates.h"

namespace fs = std::filesystem;

namespace {

using namespace templates;

constexpr const char* items = "home/sub_menu/items/";
constexpr const char* sleepers[] = {"bear", "dovar", "cat", "tuvo", "frog", "vuv", "zaz"};

// ---- Items

/// A pet in an icon is always the one that the child has chosen, so it cannot be a part of the picture.
bool showsPet(const pictures::Icon& icon) {
    return std::ranges::any_of(icon.front, [](auto& item) {
        auto live = liveFigure(item);
        return live && std::ranges::find(petNames, live->figure) != petNames.end();
    });
}

/// Its figures live; a front without any sways as a whole.
void addFront(pugi::xml_node item, const pictures::Icon& icon) {
    auto front = add(item, "object", {{"name", "Front"}});
    bool hasFigure = false;
    for (auto& one : icon.front) {
        auto live = liveFigure(one);
        hasFigure |= live.has_value();
        float scale = live ? one.scale * pictures::iconScale : 1;
        auto drawn = one;
        drawn.scale *= pictures::iconScale;
        auto made = add(front, "object",
                        {{"at", place(one.at.x * pictures::iconScale, one.at.y * pictures::iconScale)},
                         {live ? "figure" : "picture", live ? live->figure : drawn.specAtScale()},
                         {"scale", place(one.flip ? -scale : scale, scale)},
                         {"turn", number(one.turn)},
                         {"alpha", number(one.fade)}});
        if (live) made.append_attribute("state") = live->state.c_str();
    }
    if (!hasFigure) front.append_attribute("from") = (std::string(items) + "swaying").c_str();
}

/// `kind` is the template that makes an item of the picture: one of the game's own, of its menu's, or the usual one.
/// It is covered until its pack, if it lies in one, is on the device.
pugi::xml_document item(const std::string& game, const std::string& menu, const std::string& pack, const pictures::Icon& icon,
                        bool isAlive) {
    constexpr float drawn = 0.8f;  // of its size, since menus show it smaller
    std::string kind = items + std::string("game");
    for (auto& name : {menu, game})
        if (templateExists(items + name)) kind = items + name;
    pugi::xml_document text;
    auto root = add(text, "template", {{"name", game}, {"from", kind}});
    add(root, "object",
        {{"name", "Picture"},
         {"picture", "icon:" + game + (isAlive ? " behind " : " ") + number(drawn)},
         {"scale", number(1 / drawn)}});
    if (isAlive) addFront(root, icon);
    if (!pack.empty()) add(add(root, "object", {{"from", "core/packs/cover"}}), "PackCover", {{"pack", pack}});
    return text;
}

// ---- Menus

struct Category {
    std::string name, pack, path;
    size_t number;  ///< in the list
    std::vector<std::string> games;
};

/// How the games of a category lie in its wagon: in two rows, and up to three large ones side by side.
struct Load {
    int columns, rows;
    float cell, itemScale;

    explicit Load(size_t games) {
        bool isSmall = games < 4;
        rows = isSmall ? 1 : 2;
        columns = std::max(1, static_cast<int>(games + (isSmall ? 0 : 1)) / rows);
        cell = isSmall ? 4 : 2.5f;
        itemScale = isSmall ? 1.15f : 0.71f;
    }
    float width() const { return std::max(5.f, float(columns) * cell) + 0.6f; }
    Vec2 first() const { return {-float(columns - 1) * cell / 2, rows == 1 ? 0 : cell / 2}; }
};

/// Its games come later. In the wagon of a category without games somebody still sleeps.
pugi::xml_document wagon(const Category& category) {
    constexpr float height = 5.5f;
    float width = Load(category.games.size()).width(), axle = width / 2 - 1.5f;

    pugi::xml_document text;
    auto root = add(text, "template", {{"name", category.name}, {"picture", "panel"}, {"stretch", place(width - 3, height - 3)}});
    add(root, "CategoryPanel", {});
    for (float x : {-axle, axle}) add(root, "object", {{"from", "home/sub_menu/wheel"}, {"at", place(x, -height / 2 - 0.05f)}});
    add(root, "object", {{"picture", "coupling"}, {"order", "-1"}, {"at", place(width / 2, -height / 2 + 0.35f)}});
    std::string colour = pictures::readIcon(pictures::library(), category.name).frame;
    add(root, "object",
        {{"picture", "roof coral=" + colour}, {"stretch", place(width - 3.3f, 0)}, {"at", place(0, height / 2 - 0.02f)}});
    if (category.games.empty()) {
        auto soon = add(root, "object", {{"from", "home/sub_menu/soon"}});
        add(soon, "object", {{"figure", sleepers[category.number % std::size(sleepers)]}, {"state", "sleep"}, {"at", "0 -2.3"}});
        return text;
    }
    add(root, "ComesWhenNear", {{"prefabPath", category.path + "/games"}});
    return text;
}

pugi::xml_document gamesOf(const Category& category) {
    Load load(category.games.size());
    pugi::xml_document text;
    auto games = add(text, "template", {{"name", "Games"}, {"at", place(load.first().x, load.first().y)}});
    add(games, "Grid", {{"columns", std::to_string(load.columns)}, {"cell", place(load.cell, load.cell)}, {"isCentred", "yes"}});
    add(games, "LivingItems", {{"prefabPath", category.path + "/alive"}});
    for (auto& game : category.games) {
        auto spot = add(games, "object", {{"name", "Place"}, {"scale", number(load.itemScale)}});
        add(spot, "object", {{"from", category.path + "/" + game}});
    }
    return text;
}

/// Two rows, filled column by column. A few games stand further apart, so that they do not huddle in the middle; eight just fit
/// on a tablet. The shorter row stands in the middle of the other one.
pugi::xml_document rows(const std::string& menu, const std::vector<std::string>& games) {
    constexpr float cell = 3.3f, itemScale = 0.92f;
    float apart = games.size() <= 6 ? 4.2f : games.size() <= 8 ? 3.05f : cell;
    float shift = games.size() % 2 ? apart / 2 : 0;
    pugi::xml_document text;
    auto root = add(text, "template", {{"name", "Rows"}});
    for (int row : {0, 1}) {
        auto line = add(root, "object", {{"name", "Row"}, {"at", place(float(row) * shift, (0.5f - float(row)) * cell)}});
        for (size_t i = size_t(row); i < games.size(); i += 2) {
            auto spot =
                add(line, "object", {{"name", "Place"}, {"at", place(float(i / 2) * apart, 0)}, {"scale", number(itemScale)}});
            add(spot, "Box", {{"size", "3 3"}});
            add(spot, "Button", {});
            add(spot, "object", {{"from", menu + "/" + games[i]}});
        }
    }
    return text;
}

/// By an operation of a button, by a door, or by the way back.
bool isOpenedIn(const std::string& text, const std::string& game) {
    if (text.find("(" + game + ")") != text.npos) return true;
    return std::ranges::any_of(std::array{"submenuName", "sceneName", "previousSceneName"},
                               [&](std::string way) { return text.find(" " + way + "=\"" + game + "\"") != text.npos; });
}

/// Games, and rooms of the pets' house, that no menu shows and no other scene opens. Films and examples are no games.
int findLostGames(const std::set<std::string>& listed) {
    int mistakes = 0;
    auto all = contentBelow("scenes"), games = contentBelow("scenes/games"), rooms = contentBelow("scenes/petcare");
    games.insert(games.end(), rooms.begin(), rooms.end());
    for (auto& file : games) {
        std::string name = fs::path(file).stem().string();
        bool isFilm = file.find("/films/") != file.npos, isExample = file.find("/example/") != file.npos;
        if (!file.ends_with(".xml") || sceneFile(name) != file || listed.contains(name) || isFilm || isExample) continue;
        // After a room the pet shows its picture from the menu.
        bool isRoom = readContent(file)->find("nextGamePopUp=") != std::string::npos;
        if (!isRoom && std::ranges::any_of(
                           all, [&](auto& other) { return other != file && isOpenedIn(readContent(other).value_or(""), name); }))
            continue;
        std::cerr << file.substr(file.find('/') + 1) << ":1: no menu shows this: name it in content/json/android.json\n";
        mistakes++;
    }
    return mistakes;
}

}  // namespace

int writeMenus(const fs::path& content) {
    int mistakes = 0;
    auto list = nlohmann::ordered_json::parse(readText(projectFolder() / "content/json/android.json"));
    Writer templates(content / "scenes");
    std::set<std::string> listed;
    size_t number = 0;
    for (auto& entry : list.at("data")) {
        Category category{entry.at("catagoryName"), entry.at("asseteBundleName"), entry.at("submenuPrefabPath"), number++, {}};
        std::string ownMenu = entry.value("ownMenu", "");
        for (const std::string game : entry.at("allGames")) try {
                listed.insert(game);
                if (!sceneExists(game)) continue;
                auto icon = pictures::readIcon(pictures::library(), game);
                templates.write(category.path + "/" + game, item(game, category.name, category.pack, icon, showsPet(icon)));
                templates.write(category.path + "/alive/" + game, item(game, category.name, category.pack, icon, true));
                if (!ownMenu.empty())
                    templates.write(ownMenu + "/" + game, item(game, ownMenu, category.pack, icon, showsPet(icon)));
                category.games.push_back(game);
            } catch (const std::exception& failure) {
                std::cerr << "the menus do not show " << game << ": " << failure.what() << "\n";
                mistakes++;
            }
        entry["allGames"] = category.games;
        templates.write(category.path, wagon(category));
        templates.write(category.path + "/games", gamesOf(category));
        if (!ownMenu.empty()) templates.write(ownMenu + "/rows", rows(ownMenu, category.games));
    }
    mistakes += findLostGames(listed);
    templates.clear([](const std::string& folder) { return folder.starts_with("0_Sub") || folder == "Submenu"; });
    if (!writeFile(content / "json/android.json", list.dump())) throw std::runtime_error("the game list could not be written");
    setContentFolder(content);
    return mistakes;
}
