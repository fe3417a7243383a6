#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "tools/workshop/sounds/signal.h"

/// One sound that the app can have, and all that is needed to make it.
struct SoundJob {
    std::string name;   ///< `effects/pop-1`, also the name of its file
    std::string needs;  ///< all text that decides how it sounds
    std::function<Signal()> make;
    double level = 0;   ///< dB above the usual loudness of its kind
    double spread = 0;  ///< percent by which the app may change its speed
    std::vector<std::string> feels;
    std::string file;  ///< where it is written down
    int line = 1;

    std::string kind() const { return name.substr(0, name.find('/')); }
    /// Only these are held to the rules of feels.
    bool isEffect() const { return kind() == "effects" || kind() == "loops"; }
    bool isLoop() const { return kind() == "loops" || kind() == "music"; }
};

/// All sounds of a project: those in `content/sound` and every `*.sound.txt` and `*.music.abc` beside a game.
/// Two of one name are a ContentError.
std::vector<SoundJob> allSounds(const std::filesystem::path& project);
