/*
 * Reads recipes, in which an unindented line names a sound and the indented lines below it are its
 * layers, and renders one variant of a recipe to samples. Reading sorts the words and checks the
 * option names; the values of layers stay texts until rendering, because they may hold a choice
 * for each variant and a list for the repeats. Rendering adds the layers to one signal in the
 * order written. They share one Chance, so the order of layers and of calls that draw from it is
 * part of the result.
 */
#include "tools/workshop/sounds/recipe.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <set>
#include <stdexcept>

#include "engine/lines.h"
#include "tools/workshop/sounds/timbre.h"
#include "tools/workshop/sounds/values.h"
#include "tools/workshop/sounds/word_lines.h"

namespace {

const std::set<std::string> soundOptions{"loop", "variants", "level", "spread"};
// `pitch` and `seconds` are missing here because they are given by their place in the line;
// written as pitch=220 they are refused.
const std::set<std::string> layerOptions{"at",     "db",  "in",     "out",   "bright", "wide",  "size",
                                         "breath", "say", "wobble", "shake", "x",      "every", "even"};
/// What holds for a layer that does not say it.
const std::map<std::string, std::string> usual{{"at", "0"},   {"db", "0"},   {"in", "0.004"},  {"bright", "5000"},
                                               {"wide", "1"}, {"size", "1"}, {"breath", "0.1"}};

/// What the layer says in one variant: `C5|E5` holds one value for each.
std::map<std::string, std::string> textsOf(const SoundLayer& layer, int variant) {
    auto texts = usual;
    for (auto& [key, text] : layer.options) {
        auto choices = split(text, '|');
        // Choices go round, each key by itself: with `C5|E5` variant 2 has C5 again, while a key
        // with three choices is at its third.
        texts[key] = choices[static_cast<size_t>(variant) % choices.size()];
    }
    return texts;
}

/// One layer of a recipe in one variant.
class Layer {
public:
    // Voice and chance are held as references, so a Layer must not outlive them; render uses it up
    // within one statement.
    Layer(const SoundLayer& layer, int variant, size_t loop, const FigureVoice& voice, Chance& chance)
        : thing(layer.thing), texts(textsOf(layer, variant)), loop(loop), voice(voice), chance(chance) {
        size_t commas = 0;
        // The longest list sets the number of repeats unless x= does: `C5,E5,G5` has two commas
        // and is played three times.
        for (auto& [key, text] : texts) commas = std::max<size_t>(commas, std::ranges::count(text, ','));
        repeats = texts.contains("x") ? static_cast<int>(plainNumber(texts["x"])) : static_cast<int>(commas) + 1;
    }

    void addTo(Signal& sound) {
        double start = 0;
        // The count is a member because pointsOf reads it to get the values of the current repeat.
        for (now = 0; now < repeats; now++) {
            Signal once = play();
            auto at = static_cast<size_t>((value("at") + start) * sampleRate / voice.speed);
            if (!loop) sound.resize(std::max(sound.size(), at + once.size()));
            // What runs past the end of a loop goes on at its start: in a loop of 1024 samples,
            // sample 1030 is added to sample 6. Otherwise the line before has made enough room.
            for (size_t i = 0; i < once.size(); i++) sound[loop ? (at + i) % loop : at + i] += once[i];
            start += texts.contains("every") ? value("every")
                     : loop                  ? static_cast<double>(loop) / repeats / sampleRate
                                             : static_cast<double>(once.size()) / sampleRate;
        }
    }

private:
    // A key that is neither given nor usual throws here, and render turns that into an error with
    // the layer's line.
    std::vector<double> pointsOf(const std::string& key) { return points(texts.at(key), now, repeats, chance); }
    double value(const std::string& key) { return pointsOf(key).at(0); }
    /// Without seconds it lasts as long as the loop.
    bool isEndless() const { return !texts.contains("seconds"); }

    /// In a loop only whole waves fit.
    Signal fitted(Signal speed) const {
        if (!isEndless()) return speed;
        double waves = 0;
        for (double one : speed) waves += one / sampleRate;
        // Scales the whole curve to the nearest whole number of waves, but at least one: 3.4 waves
        // become 3 when each speed is multiplied by 3 / 3.4. A broken wave would click where the
        // loop closes.
        for (double& one : speed) one *= std::max(1., std::round(waves)) / waves;
        return speed;
    }

    /// A slow wave and its depth, written as speed:depth.
    std::pair<Signal, Signal> swing(const std::string& key, size_t length) {
        auto parts = split(texts.at(key), ':');
        if (parts.size() != 2) throw std::invalid_argument(key + "= needs a speed and a depth, such as 8:50");
        Signal wave = fitted(curve(points(parts[0], now, repeats, chance), length));
        double phase = 0;
        // The curve of speeds is replaced by its sine in place. Adding up the phase keeps the wave
        // unbroken while its speed changes.
        for (double& one : wave) one = std::sin(phase += one * 2 * std::numbers::pi / sampleRate);
        return {wave, curve(points(parts[1], now, repeats, chance), length)};
    }

    // Makes one repeat. The pitch has to be complete before voiced uses it, and the changes of
    // loudness come after.
    Signal play() {
        size_t length = isEndless() ? loop : static_cast<size_t>(value("seconds") * sampleRate / voice.speed);
        // Also catches a layer without seconds in a recipe that is no loop, since its length is
        // then 0.
        if (length < 2) throw std::invalid_argument("it has no length");
        Signal pitch = curve(pointsOf("pitch"), length);
        if (texts.contains("wobble")) {
            auto [wave, cents] = swing("wobble", length);
            // 1200 cents are an octave: a depth of 50 raises the pitch by a factor of 2^(50/1200),
            // about 3%, at the top of the wave.
            for (size_t i = 0; i < length; i++) pitch[i] *= std::exp2(cents[i] / 1200 * wave[i]);
        }
        // Comes after the wobble, which changes how many waves there are in all.
        pitch = fitted(std::move(pitch));

        // A layer with seconds but without out= dies away by itself, as if struck.
        bool isStruck = !texts.contains("out") && !isEndless(), isBlown = thing == "air" || thing == "mouth";
        Signal sound = voiced(pitch, isStruck);
        if (texts.contains("even")) sound = steadied(sound, value("even"));
        // tone is told about the striking, but air and mouth are not, so they fade here: exp(-6.9)
        // leaves a thousandth at the end.
        if (isStruck && isBlown)
            for (size_t i = 0; i < length; i++) sound[i] *= std::exp(-6.9 * static_cast<double>(i) / static_cast<double>(length));
        // An endless layer gets no ramps, as they would be heard in each round.
        if (!isEndless()) shape(sound, value("in"), isStruck ? .01 : value("out"));
        if (texts.contains("shake")) {
            auto [wave, depth] = swing("shake", length);
            // Moves between 1 - depth and 1, so a depth of 0.4 swings from 0.6 to 1 and adds no
            // loudness.
            for (size_t i = 0; i < length; i++) sound[i] *= 1 - depth[i] / 2 + depth[i] / 2 * wave[i];
        }
        // Comes after steadied, which would otherwise level out the curve of loudness again.
        Signal loudness = curve(pointsOf("db"), length);
        for (size_t i = 0; i < length; i++) sound[i] *= fromDb(loudness[i]);
        return sound;
    }

    /// Equally loud from moment to moment: who sings an "i" pushes more than for an "a".
    static Signal steadied(const Signal& sound, double seconds) {
        auto reach = static_cast<size_t>(seconds * sampleRate / 2);
        std::vector<double> sums(sound.size() + 1);
        // sums[i] is the energy of the first i samples, so that of a window is one subtraction,
        // however long the window is.
        for (size_t i = 0; i < sound.size(); i++) sums[i + 1] = sums[i] + sound[i] * sound[i];
        Signal result(sound.size());
        for (size_t i = 0; i < sound.size(); i++) {
            // The indices are unsigned; min keeps the window from reaching below 0 near the start.
            size_t from = i - std::min(i, reach), to = std::min(sound.size(), i + reach);
            // Brings the root mean square around each sample to 0.5: where it is 0.1, the sample
            // grows fivefold. The tiny addend keeps silence from dividing by zero.
            result[i] = sound[i] * .5 / std::sqrt((sums[to] - sums[from]) / static_cast<double>(to - from) + 1e-9);
        }
        return result;
    }

    Signal voiced(Signal& pitch, bool isStruck) {
        if (thing == "air") return air(pitch, value("wide"), chance, isEndless());
        if (thing != "mouth") return tone(thing, pitch, isStruck, curve(pointsOf("bright"), pitch.size()));
        // The voice's pitch applies to spoken layers alone. It changes the caller's curve, which
        // play does not read again.
        for (double& one : pitch) one *= voice.pitch;
        return mouth(texts["say"], pitch, value("size") * voice.mouth, value("breath") + voice.breath, chance);
    }

    std::string thing;
    std::map<std::string, std::string> texts;
    size_t loop;
    const FigureVoice& voice;
    Chance& chance;
    int now = 0, repeats = 1;
};

}  // namespace

double SoundRecipe::option(const std::string& key, double otherwise) const {
    auto found = options.find(key);
    return found == options.end() ? otherwise : found->second;
}

std::vector<SoundRecipe> readRecipes(const std::string& file, const std::string& text) {
    std::vector<SoundRecipe> recipes;
    readWordLines(file, text, [&](const WordLine& line) {
        auto fail = [](const std::string& what) { throw std::invalid_argument(what); };
        bool isLayer = line.isIndented();
        if (isLayer && recipes.empty()) fail("a layer stands below the sound it belongs to");

        std::vector<std::string> plain;
        std::map<std::string, std::string> options;
        for (auto& word : line.words) {
            // The first = ends the key and later ones belong to the value. A key given twice keeps
            // its last value.
            size_t equals = word.find('=');
            if (equals == word.npos) {
                plain.push_back(word);
                continue;
            }
            std::string key = word.substr(0, equals);
            if (!(isLayer ? layerOptions : soundOptions).contains(key)) fail("there is no option " + key);
            options[key] = word.substr(equals + 1);
        }
        if (plain.empty()) fail("a name is missing");
        if (!isLayer) {
            recipes.push_back({.name = plain[0], .feels = {plain.begin() + 1, plain.end()}, .file = file, .line = line.number});
            for (auto& [key, value] : options) recipes.back().options[key] = plainNumber(value);
        } else {
            if (!isThing(plain[0]) && plain[0] != "air" && plain[0] != "mouth" && plain[0] != "room")
                fail("nothing sounds like " + plain[0]);
            if (plain.size() < 2 || plain.size() > 3) fail("a layer needs a pitch, and seconds if it is no loop");
            // `soft 220>660~10 0.12 at=0.1` becomes the thing soft with pitch `220>660~10`,
            // seconds `0.12` and at `0.1`.
            options["pitch"] = plain[1];
            if (plain.size() == 3) options["seconds"] = plain[2];
            recipes.back().layers.push_back({plain[0], std::move(options), line.number});
        }
        recipes.back().text += line.text + "\n";
    });
    return recipes;
}

Signal render(const SoundRecipe& recipe, int variant, const FigureVoice& voice) {
    // Seeded by name and variant, so a recipe sounds the same each time while its variants differ.
    Chance chance(recipe.name, variant);
    // Whole pieces of noise fit into a loop.
    auto loop = static_cast<size_t>(std::round(recipe.option("loop", 0) * sampleRate / 1024) * 1024);
    // At 44100 samples a second loop=1 gives 43 pieces, 44032 samples. Without loop= the signal
    // starts empty and grows with its layers.
    Signal sound(loop);
    for (auto& layer : recipe.layers) try {
            // A room works on what is mixed so far, so layers written below it stay outside. Its
            // second word is read under the key `pitch` like that of other layers.
            if (layer.thing == "room") {
                auto value = [&](const char* key) { return points(textsOf(layer, variant).at(key), 0, 1, chance).at(0); };
                sound = inRoom(sound, value("pitch"), value("db"), loop > 0, chance);
            } else
                Layer(layer, variant, loop, voice, chance).addTo(sound);
        } catch (const std::exception& error) {
            throw ContentError(recipe.file, layer.line, error.what());
        }
    return sound;
}
