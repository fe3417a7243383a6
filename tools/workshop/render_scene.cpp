#include <algorithm>
#include <iostream>
#include <sstream>
#include <stdexcept>

#include "core/localization/localized_texts.h"
#include "engine/camera.h"
#include "engine/lines.h"
#include "engine/touch.h"
#include "engine/touch_outlines.h"
#include "engine/window.h"
#include "tools/workshop/command.h"
#include "tools/workshop/pages/pages.h"
#include "tools/workshop/unseen_scene.h"

namespace {

/// A finger that comes down at one place and lifts at another. It cannot leave the screen, nor begin beside it.
struct Stroke {
    Vec2 from, to;
    int frame, length;
};

/// The first frame is the earliest that can be seen or touched.
int toFrames(const std::string& seconds) { return std::max(1, static_cast<int>(toNumber(seconds) * 60 + 0.5f)); }

/// `2,-1` is one place, `2,-1,0,3` are two.
std::vector<Vec2> readPlaces(const std::string& word) {
    auto numbers = split(word, ',');
    if (numbers.size() % 2) throw WrongWords();
    std::vector<Vec2> places;
    for (size_t i = 0; i < numbers.size(); i += 2) places.push_back({toNumber(numbers[i]), toNumber(numbers[i + 1])});
    return places;
}

/// `2,-1@1.5` is a tap at 2 -1 of the world after one and a half seconds, `2,-1,0,3@1.5` a drag from there to 0 3.
Stroke readStroke(const std::string& word) {
    size_t at = word.find('@');
    if (at == word.npos) throw WrongWords();
    auto places = readPlaces(word.substr(0, at));
    if (places.size() > 2) throw WrongWords();
    constexpr int tapLength = 4, dragLength = 24;
    return {places.front(), places.back(), toFrames(word.substr(at + 1)), places.size() == 1 ? tapLength : dragLength};
}

void step(int frame, const std::vector<Stroke>& strokes) {
    auto screen = [](Vec2 world) { return mainCamera() ? mainCamera()->toScreen(world) : Vec2{}; };
    auto onGlass = [](Vec2 at) { return Rect{{}, {screenWidth(), screenHeight}}.nearest(at); };
    for (auto& stroke : strokes) {
        int since = frame - stroke.frame;
        if (Vec2 at = screen(stroke.from); since == 0 && at == onGlass(at)) input::fingerDown(0, at);
        if (since > 0 && since < stroke.length)
            input::fingerMoved(
                0, onGlass(screen(mix(stroke.from, stroke.to, std::min(1.f, float(since) / float(stroke.length - 3))))));
        if (since == stroke.length) input::fingerUp(0);
    }
    game::step();
}

/// Puts pictures of one height into rows, the first at the upper left, and into more of these columns side by side where they
/// would become a tower; smaller ones where a texture could not hold them all.
Texture joined(std::vector<Texture> all, int columns) {
    constexpr int gap = 20, most = 8000;
    int count = int(all.size()), each = columns, rows = 0, height = 0, width = 0;
    auto measure = [&] {
        rows = (count + columns - 1) / columns;
        height = all[0].height() + gap;
        width = 0;
        for (int i = 0; i < std::min(columns, count); i++) width += all[i].width() + gap;
    };
    measure();
    while (rows > 1 && rows * height > 2 * width) {
        columns += each;
        measure();
    }
    if (int longest = std::max(width, rows * height); longest > most) {
        int gaps = gap * std::max(columns, rows);
        float share = float(most - gaps) / float(longest);
        for (auto& one : all) one = one.scaled(int(float(one.width()) * share), int(float(one.height()) * share));
        measure();
    }
    Texture whole(width - gap, rows * height - gap);
    for (int i = 0, x = 0; i < int(all.size()); i++) {
        if (i % columns == 0) x = 0;
        int y = (rows - 1 - i / columns) * height;  // rows of a texture are counted from below
        for (int row = 0; row < all[i].height(); row++)
            std::copy_n(all[i].pixels().begin() + long(row) * all[i].width(), all[i].width(),
                        whole.paint().begin() + long(y + row) * whole.width() + x);
        x += all[i].width() + gap;
    }
    return whole;
}

struct Screen {
    int width, height;
};
std::vector<Screen> readScreens(const std::string& word) {
    if (word == "both") return {{2400, 1080}, {1440, 1080}};
    auto sides = readSize(word);
    if (!sides || sides->first < 1 || sides->second < 1) throw WrongWords();
    return {{int(sides->first), int(sides->second)}};
}

constexpr int notChosen = -1;
std::vector<int> readLanguages(const std::string& word) {
    std::vector<int> languages;
    for (int i = 0; i < int(languageNames.size()); i++)
        if (word == languageNames[i] || word == "all") languages.push_back(i);
    if (languages.empty()) throw WrongWords();
    return languages;
}

/// What is played, and how.
struct Showing {
    std::string scene;
    const Page* page;
    std::vector<int> moments;  ///< in order
    std::vector<Stroke> strokes;
    bool hasOutlines;          ///< around all that can be touched
    std::vector<Vec2> places;  ///< where the view goes, in a scene that is larger than the screen; touches are at the first one
};

/// What a screen shows at each of the moments.
std::vector<Texture> playScene(const Showing& showing, Screen screen, int language) {
    UnseenScene scene(showing.scene, screen.width, screen.height, [&] {
        if (language != notChosen || showing.page) prepareDevice(std::max(language, 0));
    });
    if (showing.page) showing.page->open();
    if (showing.hasOutlines) TouchOutlines::toggle();
    std::vector<Texture> views;
    auto lookAt = [](Vec2 place) {
        mainCamera()->setPosition(place);
        game::step();
    };
    if (!showing.places.empty()) lookAt(showing.places[0]);
    for (int frame = 1; frame <= showing.moments.back(); frame++) {
        step(frame, showing.strokes);
        if (!std::ranges::binary_search(showing.moments, frame)) continue;
        // A finger on the screen would move along with the view, away from the place that it was sent to.
        if (showing.places.empty() || (showing.places.size() == 1 && isPointerDown())) {
            views.push_back(screenshot(screen.width, screen.height));
            continue;
        }
        for (Vec2 place : showing.places) {
            lookAt(place);
            views.push_back(screenshot(screen.width, screen.height));
        }
        if (showing.places.size() > 1) lookAt(showing.places[0]);
    }
    return views;
}

void render(const Words& words) {
    if (words.size() < 2) throw WrongWords();
    std::vector<Screen> screens = readScreens("1440x1080");
    std::vector<int> languages{notChosen};
    Showing showing{.scene = words[0], .page = findPage(words[0])};
    if (showing.page) showing.scene = showing.page->scene;
    Words options(words.begin() + 2, words.end());
    showing.hasOutlines = std::erase(options, "--outlines") > 0;
    for (size_t i = 0; i < options.size(); i += 2) {
        if (i + 1 == options.size()) throw WrongWords();
        auto& value = options[i + 1];
        if (options[i] == "--at") {
            for (auto& moment : split(value, ',')) showing.moments.push_back(toFrames(moment));
        } else if (options[i] == "--size")
            screens = readScreens(value);
        else if (options[i] == "--language")
            languages = readLanguages(value);
        else if (options[i] == "--view")
            std::ranges::copy(readPlaces(value), std::back_inserter(showing.places));
        else if (options[i] == "--touch")
            showing.strokes.push_back(readStroke(value));
        else
            throw WrongWords();
    }
    if (showing.moments.empty()) showing.moments = {60};
    std::ranges::sort(showing.moments);
    std::vector<Texture> views;
    for (int language : languages) {
        std::vector<std::vector<Texture>> played;
        for (Screen screen : screens) played.push_back(playScene(showing, screen, language));
        for (size_t view = 0; view < played[0].size(); view++)
            for (auto& screen : played) views.push_back(screen[view]);
    }
    if (!joined(views, screens.size() > 1 ? int(screens.size()) : 3).writePng(words[1]))
        throw std::runtime_error(words[1] + " could not be written");
}

const Command renderCommand(
    "render",
    "SCENE|PAGE OUT.png [--at SECONDS,...] [--size 1440x1080|2400x1080|both] [--language deutsch|...|all] "
    "[--view X,Y]... [--touch X,Y[,TO_X,TO_Y]@SECONDS]... [--outlines]",
    "draws a scene as a tablet or a phone shows it, at some moments, after taps and drags; or one of the "
    "panels and\n      menus that tools/workshop/pages/pages.txt lists; outlines show what can be touched",
    render);

}  // namespace
