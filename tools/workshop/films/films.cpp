#include <iostream>
#include <nlohmann/json.hpp>
#include <regex>

#include "engine/content.h"
#include "engine/files.h"
#include "engine/fingerprint.h"
#include "engine/game.h"
#include "engine/lines.h"
#include "engine/picture_data.h"
#include "engine/picture_name.h"
#include "engine/puppet.h"
#include "tools/workshop/command.h"
#include "tools/workshop/films/film.h"
#include "tools/workshop/pictures/named.h"
#include "tools/workshop/project.h"
#include "tools/workshop/run.h"

namespace fs = std::filesystem;
using namespace std::string_literals;

namespace {

constexpr const char* season = "season1";
constexpr float longest = 60;                     ///< seconds
constexpr uintmax_t largest = 5'000'000;          ///< bytes
constexpr const char* packing = "in two passes";  ///< other words make all films anew

std::string lowerCase(std::string text) {
    for (char& c : text) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    return text;
}

/// Tells whether anything has changed that a film is made of: its texts, and the pictures, figures and sounds they name.
std::string keyOf(const std::string& scene) {
    checkScene(scene);
    fs::path file = sceneFile(scene);
    std::string text;
    for (auto& one : contentBelow(file.parent_path().string()))
        if (fs::path(one).stem() == scene || one.ends_with(".template.xml") || one.ends_with("/" + scene + ".movements.txt") ||
            one.ends_with("/acting.movements.txt"))
            text += readContent(one).value();
    uint64_t key = fingerprint(text + packing);
    for (auto& name : picturesNamed()[file.lexically_relative("scenes").string()])
        key = fingerprint(std::to_string(pictureSource(contentFolder() / "pictures" / pictureFile(name)).value_or(0)), key);
    static const std::regex figure("figure=\"([^\"]*)\"");
    for (std::sregex_iterator one(text.begin(), text.end(), figure), end; one != end; ++one) {
        std::string name = (*one)[1];
        key = fingerprint(readContent(puppetFile(name)).value_or(""), key);
        key = fingerprint(readContent("cast/" + name.substr(0, name.find(' ')) + ".movements.txt").value_or(""), key);
    }
    for (auto& line : split(readContent("sounds/made.txt").value_or(""), '\n')) {
        std::string sound = fs::path(line.substr(0, line.find(' '))).filename();
        if (text.find(sound) != text.npos || text.find(sound.substr(0, sound.rfind('-'))) != text.npos)
            key = fingerprint(line, key);
    }
    return inHex(key);
}

void put(const std::string& content, const fs::path& to) {
    if (!writeFile(to, content)) throw std::runtime_error(to.string() + " cannot be written");
}

/// A film of the season, and where its files lie on the server.
struct Film {
    std::string scene;
    float still;  ///< the second of its thumbnail
    fs::path thumbnail, video, made;

    Film(const Line& line, const fs::path& videos, const fs::path& server) : scene(line.name), still(line.numberAt(0, 0)) {
        std::string name = lowerCase(scene);
        thumbnail = videos / ("thumbnail"s + season) / (name + ".jpg");
        video = videos / ("video"s + season) / (name + ".webm");
        made = server / "made" / name;
    }
    bool isThere() const { return fs::exists(thumbnail) && fs::exists(video); }

    /// Only what has changed.
    void make() const {
        std::string key = keyOf(scene), stillKey = key + " " + std::to_string(still), before = readFile(made).value_or("");
        if (isThere() && before == stillKey) return;
        WorkFolder folder;
        if (!fs::exists(video) || !before.starts_with(key)) {
            float seconds = makeFilm(scene, folder / "film.webm");
            auto size = fs::file_size(folder / "film.webm");
            if (seconds > longest || size > largest)
                throw std::runtime_error(scene + " is longer than a minute or larger than 5 MB");
            put(readText(folder / "film.webm"), video);
            std::cout << scene << ": " << seconds << " s, " << size / 1000 << " kB" << std::endl;
        }
        takeStill(video, still, folder / "still.jpg");
        put(readText(folder / "still.jpg"), thumbnail);
        writeFile(made, stillKey);
    }
};

/// Each film joins the list as soon as it is there. One that cannot be made keeps no other from the shelf.
void makeSeason(const fs::path& server) {
    fs::path videos = server / "wp-content/uploads/NibbletonGames/VideoFolder";
    std::vector<Film> films;
    for (auto& line : readLines(readText(projectFolder() / "games/music/tales/films" / (season + ".txt"s))))
        films.emplace_back(line, videos, server);
    int failures = 0;
    for (auto& film : films) {
        try {
            film.make();
        } catch (const std::exception& failure) {
            std::cerr << failure.what() << std::endl;
            failures++;
        }
        auto items = nlohmann::ordered_json::array();
        for (auto& one : films)
            if (one.isThere())
                items.push_back({{"videoName", one.scene},
                                 {"thumbnail_Link", one.thumbnail.filename().string()},
                                 {"video_Link", one.video.filename().string()}});
        put(nlohmann::ordered_json{{"items", items}}.dump(2), videos / ("videojsondata"s + season + ".txt"));
    }
    if (failures) throw std::runtime_error(std::to_string(failures) + " of the films could not be made");
}

const Command one("film", "SCENE OUT.webm [HEIGHT]", "makes one film, to look at and to listen to; a small one is quick",
                  [](const Words& words) {
                      if (words.size() < 2 || words.size() > 3) throw WrongWords();
                      int height = words.size() == 3 ? int(toNumber(words[2])) : 720;
                      if (height < 1) throw WrongWords();
                      makeFilm(words[0], words[1], height);
                  });

const Command all("films", "FOLDER",
                  "plays the scenes of all films, as far as they have changed, and lays the season out as on the content server",
                  [](const Words& words) {
                      if (words.size() != 1) throw WrongWords();
                      makeSeason(words[0]);
                  });

}  // namespace
