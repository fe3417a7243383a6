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
#include "tools/workshop/sounds/run.h"

namespace fs = std::filesystem;

namespace {

constexpr const char* season = "season1";
constexpr float longest = 60;             ///< seconds
constexpr uintmax_t largest = 5'000'000;  ///< bytes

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
    uint64_t key = fingerprint(text);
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

void put(const fs::path& file, const fs::path& to) {
    if (!writeFile(to, readText(file))) throw std::runtime_error(to.string() + " cannot be written");
}

/// Makes what has changed; the list grows with each film that is there.
void makeSeason(const fs::path& server) {
    fs::path videos = server / "wp-content/uploads/NibbletonGames/VideoFolder";
    nlohmann::ordered_json items = nlohmann::ordered_json::array();
    for (auto& film : readLines(readText(projectFolder() / "games/music/tales/films" / (std::string(season) + ".txt")))) {
        std::string name = lowerCase(film.name);
        fs::path picture = videos / (std::string("thumbnail") + season) / (name + ".jpg"),
                 video = videos / (std::string("video") + season) / (name + ".webm"), keyFile = server / "made" / name;
        std::string key = keyOf(film.name) + " " + film.numbers.at(0);
        if (!fs::exists(video) || !fs::exists(picture) || readFile(keyFile) != key) {
            WorkFolder folder;
            float seconds = makeFilm(film.name, folder / "film.webm");
            if (seconds > longest || fs::file_size(folder / "film.webm") > largest)
                throw std::runtime_error(film.name + " is longer than a minute or larger than 5 MB");
            takeStill(folder / "film.webm", film.numberAt(0, 0), folder / "still.jpg");
            put(folder / "still.jpg", picture);
            put(folder / "film.webm", video);
            writeFile(keyFile, key);
            std::cout << film.name << ": " << seconds << " s, " << fs::file_size(video) / 1000 << " kB" << std::endl;
        }
        items.push_back({{"videoName", film.name}, {"thumbnail_Link", name + ".jpg"}, {"video_Link", name + ".webm"}});
        writeFile(videos / (std::string("videojsondata") + season + ".txt"), nlohmann::ordered_json{{"items", items}}.dump(2));
    }
}

const Command one("film", "SCENE OUT.webm [HEIGHT]", "makes one film, to look at and to listen to; a small one is quick",
                  [](const Words& words) {
                      if (words.size() < 2 || words.size() > 3) throw WrongWords();
                      makeFilm(words[0], words[1], words.size() == 3 ? std::stoi(words[2]) : 720);
                  });

const Command all("films", "FOLDER",
                  "plays the scenes of all films, as far as they have changed, and lays the season out as on the content server",
                  [](const Words& words) {
                      if (words.size() != 1) throw WrongWords();
                      makeSeason(words[0]);
                  });

}  // namespace
