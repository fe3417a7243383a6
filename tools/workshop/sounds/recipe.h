#pragma once
#include <map>
#include <string>
#include <vector>

#include "tools/workshop/sounds/signal.h"

/// One thing that sounds in a recipe: `soft 220>660~10 0.12 at=0.1`.
struct SoundLayer {
    std::string thing;
    std::map<std::string, std::string> options;  ///< `pitch` and `seconds` among them
    int line = 0;
};

/// A sound made of layers. `content/sound/README.md` explains the format.
struct SoundRecipe {
    std::string name;
    std::vector<std::string> feels;
    std::map<std::string, double> options;
    std::vector<SoundLayer> layers;
    std::string file, text;
    int line = 0;

    double option(const std::string& key, double otherwise) const;
    int variants() const { return static_cast<int>(option("variants", 1)); }
    bool isLoop() const { return options.contains("loop"); }
};

/// Mistakes are thrown as ContentErrors with file and line.
std::vector<SoundRecipe> readRecipes(const std::string& file, const std::string& text);

/// Who speaks a recipe: pitch and speed as factors, the size of the mouth (small numbers are big mouths), and breath.
struct FigureVoice {
    double pitch = 1, speed = 1, mouth = 1, breath = 0;
};

Signal render(const SoundRecipe& recipe, int variant = 0, const FigureVoice& voice = {});
