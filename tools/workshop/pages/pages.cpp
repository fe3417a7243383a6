/*
 * Reads the list of pages from a text file once and brings any of them up in the running game,
 * much as a finger would. `Page::open` goes to the island, then works through the list of things
 * to tap, show, hide or copy, and fills in texts last. Between the steps it lets frames pass, so
 * that each step finds what the one before has opened.
 */
#include "tools/workshop/pages/pages.h"

#include <algorithm>
#include <ranges>
#include <stdexcept>

#include "core/game_manager/game_manager.h"
#include "core/localization/localization_manager.h"
#include "core/player/saved_game.h"
#include "engine/camera.h"
#include "engine/lines.h"
#include "engine/settings.h"
#include "engine/touch.h"
#include "home/home_screen/home_screen.h"
#include "tools/workshop/project.h"

namespace {

std::vector<Page> readPages() {
    std::vector<Page> pages;
    for (auto& line : readLines(readText(projectFolder() / "tools/workshop/pages/pages.txt"))) {
        // Any word other than `in`, `island` and `open` is taken as the name of an object with a
        // text, so a misspelt option only shows up when `open` fails to find that object.
        Page page{.name = line.name};
        for (auto& [word, value] : line.options)
            if (word == "in")
                page.scene = value;
            else if (word == "island")
                page.island = value;
            else if (word == "open")
                page.opened = split(value, ',');
            else
                page.said.emplace_back(word, value);
        pages.push_back(std::move(page));
    }
    return pages;
}

/// Also a hidden one.
Ref<Object> find(const std::vector<Object*>& among, std::string_view name) {
    // Goes depth first: all that lies below one object is searched before its next sibling, and
    // the first match wins.
    for (Object* one : among) {
        if (one->name == name) return one;
        if (auto found = find(one->children(), name)) return found;
    }
    return nullptr;
}

/// By a name or a path that begins with one.
Ref<Object> find(const std::string& path) {
    // `Panel/Close` looks for the first `Panel` at any depth, then for `Close` as a path below it.
    // If that `Panel` has no such child, the search moves on to the other scene, not to a second
    // `Panel` in the same one.
    size_t slash = path.find('/');
    for (auto scene : {&mainCamera()->object().scene(), &GameManager::instance->object().scene()})
        if (auto found = find(scene->roots, path.substr(0, slash)))
            if (auto below = slash == path.npos ? found : found->child(path.substr(slash + 1))) return below;
    throw std::runtime_error("there is no object called " + path);
}

void wait(int frames) {
    for (int i = 0; i < frames; i++) game::step();
}

// The finger stays down for four frames, so the game sees a press before the release. No frame
// runs after the release; callers have to wait before they look at the result.
void tap(Vec2 place) {
    while (areQuickTapsPassedOver()) wait(1);
    input::fingerDown(0, mainCamera()->toScreen(place));
    wait(4);
    input::fingerUp(0);
}

void goToIsland(const std::string& name) {
    GameManager::instance->selectedMenuId = static_cast<int>(find("Menus/" + name)->index());
    HomeScreen::instance->showIsland();
    wait(30);
}

/// `words` are keys, and texts that are the same in all languages, with a | in between.
void say(const Ref<Text>& text, const std::string& words) {
    text->text = "";
    for (auto part : std::views::split(words, '|')) {
        // An empty translation means that the part is no key, and it is shown as it stands. With a
        // key `SCORE`, `SCORE|: 10` gives the translated word followed by `: 10`. The font changes
        // only for translated parts.
        std::string word(part.begin(), part.end()), translated = LocalizationManager::instance->getLocalizedValue(word);
        if (!translated.empty()) LocalizationManager::instance->setFont(text);
        text->text += translated.empty() ? word : translated;
    }
}

}  // namespace

void prepareDevice(int language) {
    SavedGame::save({.timesPlayed = 1, .language = language});
    for (auto page : {"PRINTABLES", "YOUTUBE", "CONTACTUS", "PRIVACYPOLICY", "TERMSOFUSE", "FACEBOOK", "LINKEDIN", "INSTAGRAM",
                      "TIKTOK", "SPOTIFY", "CHATSERVICE", "SUPPORTNUMBER", "STOREPAGE", "MOREAPPS", "BASEURL"})
        settings.set(page, "https://example.org");
    for (int app = 0; app < 20; app++) settings.set("APPAD" + std::to_string(app), "https://example.org");
    settings.set("SUPPORTMAIL", "help@example.org");
}

const std::vector<Page>& allPages() {
    // Read at the first call and never changed afterwards, so the pointers that `findPage` gives
    // out stay valid.
    static const std::vector<Page> pages = readPages();
    return pages;
}

const Page* findPage(const std::string& name) {
    auto found = std::ranges::find(allPages(), name, &Page::name);
    return found == allPages().end() ? nullptr : &*found;
}

void Page::open() const {
    wait(5);
    if (!island.empty()) goToIsland(island);
    // The order of the cases matters: a template's path is copied before anything is looked up,
    // and a leading `-` hides. What is active gets a tap; what is hidden is shown directly.
    for (auto& path : opened) {
        if (templateExists(path))
            copy(objectTemplate(path));
        else if (path[0] == '-')
            find(path.substr(1))->hide();
        else if (auto thing = find(path); thing->isActive())
            tap(thing->position());
        else {
            thing->show();
            // Showing an object doesn't make it active while one above it is hidden, so the list
            // has to open the outer things first.
            if (!thing->isActive()) throw std::runtime_error(path + " lies on something that is not open");
        }
        wait(5);
    }
    // Comes last, so that the objects exist by now and opening the page can't overwrite the words.
    for (auto& [name, words] : said) say(find(name)->get<Text>(), words);
}
