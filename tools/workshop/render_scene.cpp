#include <stdlib.h>

#include <algorithm>
#include <iostream>
#include <sstream>
#include <stdexcept>

#include "engine/camera.h"
#include "engine/files.h"
#include "engine/lines.h"
#include "engine/picture.h"
#include "engine/touch.h"
#include "engine/window.h"
#include "tools/workshop/command.h"
#include "tools/workshop/pictures/drawing.h"

namespace {

struct Tap {
    Vec2 place;
    int frame;
};

int toFrames(const std::string& seconds) { return static_cast<int>(std::stof(seconds) * 60 + 0.5f); }

/// `2,-1@1.5` is a tap at 2 -1 of the world after one and a half seconds.
Tap readTap(const std::string& word) {
    Tap tap{};
    char comma = 0, at = 0;
    std::string seconds;
    std::istringstream in(word);
    if (!(in >> tap.place.x >> comma >> tap.place.y >> at >> seconds) || comma != ',' || at != '@') throw WrongWords();
    tap.frame = toFrames(seconds);
    return tap;
}

void play(int frames, const std::vector<Tap>& taps) {
    constexpr int tapLength = 4;
    for (int frame = 1; frame <= frames; frame++) {
        for (auto& tap : taps) {
            if (frame == tap.frame) input::fingerDown(0, mainCamera() ? mainCamera()->toScreen(tap.place) : Vec2{});
            if (frame == tap.frame + tapLength) input::fingerUp(0);
        }
        game::step();
    }
}

/// A phone and a tablet side by side.
Texture besides(const Texture& left, const Texture& right) {
    constexpr int gap = 20;
    Texture both(left.width() + gap + right.width(), std::max(left.height(), right.height()));
    auto put = [&](const Texture& one, int x) {
        for (int y = 0; y < one.height(); y++)
            std::copy_n(one.pixels().begin() + long(y) * one.width(), one.width(), both.paint().begin() + long(y) * both.width() + x);
    };
    put(left, 0);
    put(right, left.width() + gap);
    return both;
}

const Command command(
    "render", "SCENE OUT.png [--at SECONDS] [--size 1440x1080|2400x1080|both] [--tap X,Y@SECONDS]...",
    "draws a scene as a tablet or a phone shows it, after some time and taps", [](const Words& words) {
        if (words.size() < 2) throw WrongWords();
        std::string size = "1440x1080";
        int frames = 60;
        std::vector<Tap> taps;
        for (size_t i = 2; i < words.size(); i += 2) {
            if (i + 1 == words.size()) throw WrongWords();
            if (words[i] == "--at")
                frames = toFrames(words[i + 1]);
            else if (words[i] == "--size")
                size = words[i + 1];
            else if (words[i] == "--tap")
                taps.push_back(readTap(words[i + 1]));
            else
                throw WrongWords();
        }
        // What the scene stores must not end up among a player's things.
        std::string folder = (std::filesystem::temp_directory_path() / "render-XXXXXX").string();
        if (!mkdtemp(folder.data())) throw std::runtime_error("no folder can be made for what the scene stores");
        setDataFolder(folder);
        seedRandom(1);
        onMissingPicture = [](const std::string& name) { return pictures::draw(name); };
        auto load = openScene(words[0]);
        if (load.hasFailed()) throw std::runtime_error("there is no scene called " + words[0]);
        while (!load.isDone()) game::step();
        play(frames, taps);
        Texture picture;
        if (size == "both")
            picture = besides(screenshot(2400, 1080), screenshot(1440, 1080));
        else if (auto sides = readSize(size))
            picture = screenshot(int(sides->first), int(sides->second));
        else
            throw WrongWords();
        finishWriting();
        std::filesystem::remove_all(folder);
        if (!picture.writePng(words[1])) throw std::runtime_error(words[1] + " could not be written");
    });

}  // namespace
