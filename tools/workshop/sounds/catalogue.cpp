/*
 * Gathers one SoundJob for each sound that the project's text files describe, without making any
 * of them yet. The constructor does all the work: it walks the folders in a fixed order and hands
 * each file to the reader for its form, and the readers append to the shared list `jobs`. Each job
 * carries a `make` function that holds its own copies of text and options, so it can run later,
 * when the Catalogue is gone. The check for double names has to come last, since it compares the
 * full list.
 */
#include "tools/workshop/sounds/catalogue.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <stdexcept>

#include "engine/lines.h"
#include "tools/workshop/project.h"
#include "tools/workshop/sounds/measure.h"
#include "tools/workshop/sounds/recipe.h"
#include "tools/workshop/sounds/score.h"
#include "tools/workshop/sounds/speech.h"
#include "tools/workshop/sounds/values.h"
#include "tools/workshop/sounds/word_lines.h"

namespace fs = std::filesystem;

namespace {

// Counts from 1, and only where there are several: the first of three is `pop-1`, a single one
// stays `pop`.
std::string numbered(const std::string& name, int i, int count) { return count > 1 ? name + "-" + std::to_string(i + 1) : name; }

class Catalogue {
public:
    // In this body `project` is the parameter, which has already been moved from. The readers are
    // methods and see the member instead, so the body passes them only paths relative to the
    // project.
    explicit Catalogue(fs::path project) : project(std::move(project)) {
        for (auto& file : filesIn("content/sound/effects")) addEffects(file);
        for (auto& file : filesIn("content/sound/music")) addMusic(file, file.stem().string());
        for (auto& file : filesIn("content/sound/jingles")) addJingles(file);
        for (auto& file : filesIn("content/sound/words")) addWords(file);
        // Both files of a voice folder belong together: `figures.txt` leads to the `moods.txt`
        // beside it, which is not looked for by itself.
        for (auto& file : filesIn("content/sound/voices"))
            if (file.filename() == "figures.txt") addVoices(file, file.parent_path() / "moods.txt");
        for (auto& file : filesIn("content/sound"))
            if (file.filename() == "notes.txt") addNotes(file);
        for (auto folder : sourceFolders)
            for (auto& file : filesIn(folder)) {
                // The name ends at the first dot: `tune.music.abc` becomes `music/tune`, where
                // stem() would leave `tune.music`.
                std::string name = file.filename().string();
                if (name.ends_with(".sound.txt")) addEffects(file);
                if (name.ends_with(".music.abc")) addMusic(file, name.substr(0, name.find('.')));
            }
        refuseDoubles();
    }

    std::vector<SoundJob> jobs;

private:
    /// In the order of their names, as seen from the project's folder.
    std::vector<fs::path> filesIn(const fs::path& folder) const {
        std::vector<fs::path> files;
        // A folder that is not there gives an empty list, so a project may do without any of them.
        if (fs::exists(project / folder))
            for (auto& entry : fs::recursive_directory_iterator(project / folder))
                if (entry.is_regular_file()) files.push_back(entry.path().lexically_relative(project));
        // Directories are walked in no promised order; sorting keeps the order of the jobs steady,
        // and with it which of two doubles is reported.
        std::ranges::sort(files);
        return files;
    }
    std::string textOf(const fs::path& file) const { return readText(project / file); }

    void addEffects(const fs::path& file) {
        for (auto& recipe : readRecipes(file.string(), textOf(file))) {
            // Checked while file and line are at hand: `faults` looks feels up with at(), which
            // would throw for an unknown one without telling where it stands.
            for (auto& feel : recipe.feels)
                if (!isFeel(feel)) throw ContentError(recipe.file, recipe.line, "there is no feel called " + feel);
            // All variants share one text, so their number is added to `needs` to tell them apart.
            // Three variants of `pop` are named `effects/pop-1` to `effects/pop-3`, while `needs`
            // and `render` count from 0 to 2.
            for (int i = 0; i < recipe.variants(); i++)
                jobs.push_back({.name = (recipe.isLoop() ? "loops/" : "effects/") + numbered(recipe.name, i, recipe.variants()),
                                .needs = recipe.text + std::to_string(i),
                                .make = [recipe, i] { return render(recipe, i); },
                                .level = recipe.option("level", 0),
                                .spread = recipe.option("spread", 0),
                                .feels = recipe.feels,
                                .file = recipe.file,
                                .line = recipe.line});
        }
    }

    // Makes every figure speak in every mood: 3 lines of figures and 4 moods give 12 jobs. Only
    // the mood's text, name and recipe are used; level, spread and feels of the jobs keep their
    // defaults.
    void addVoices(const fs::path& figures, const fs::path& moods) {
        auto recipes = readRecipes(moods.string(), textOf(moods));
        readWordLines(figures.string(), textOf(figures), [&](const WordLine& line) {
            if (line.words.size() != 5) throw std::invalid_argument("a voice is a name and four numbers");
            auto number = [&](size_t i) { return plainNumber(line.words[i]); };
            FigureVoice voice{number(1), number(2), number(3), number(4)};
            for (auto& recipe : recipes)
                jobs.push_back({.name = "voices/" + line.words[0] + "-" + recipe.name,
                                .needs = recipe.text + line.text,
                                .make = [recipe, voice] { return render(recipe, 0, voice); },
                                .file = figures.string(),
                                .line = line.number});
        });
    }

    void addNotes(const fs::path& file) {
        readWordLines(file.string(), textOf(file), [&](const WordLine& line) {
            // Five words mean at least two notes, on which `notes[1]` below relies.
            if (line.words.size() < 5) throw std::invalid_argument("notes need an instrument, its program, seconds and notes");
            const std::string& program = line.words[1];
            double seconds = plainNumber(line.words[2]);
            std::vector<int> notes;
            for (size_t i = 3; i < line.words.size(); i++) notes.push_back(static_cast<int>(plainNumber(line.words[i])));
            // Once the notes are known to be sorted, the first and the last are enough to check
            // the range of all.
            if (!std::ranges::is_sorted(notes) || notes.front() < 0 || notes.back() > 127)
                throw std::invalid_argument("notes go from 0 to 127, the lowest first");
            // Only a kit keeps its notes as they are listed. For other programs 60 and 64 stand
            // for 60, 61, 62, 63 and 64.
            if (program != "kit") {  // all from the lowest to the highest
                // Has to be read before the list is cut down to its lowest note.
                int highest = notes[1];
                notes.resize(1);
                while (notes.back() < highest) notes.push_back(notes.back() + 1);
            }
            for (int note : notes) {
                std::string score = noteScore(program, note, seconds);
                jobs.push_back({.name = "notes/" + line.words[0] + "-" + std::to_string(note),
                                .needs = score,
                                // It starts at half its strength, so that a key answers at once.
                                .make = [score, seconds] { return trimmed(play(score).sound, .5, seconds); },
                                .file = file.string(),
                                .line = line.number});
            }
        });
    }

    void addMusic(const fs::path& file, const std::string& name) {
        // The whole file is one score, and the job keeps its text, not its path: a later change of
        // the file does not reach a job already made.
        std::string score = textOf(file);
        jobs.push_back(
            {.name = "music/" + name, .needs = score, .make = [score] { return endless(play(score)); }, .file = file.string()});
    }

    /// Tunes are parted by an empty line.
    void addJingles(const fs::path& file) {
        std::string text = textOf(file);
        std::vector<std::string> tunes;
        // Each round takes the text up to the next empty line, or to the end if there is none,
        // then skips all line ends that follow. In "A\n\n\nB" the first tune ends at 1 and the
        // second begins at 4. The line end that the cut took away is put back.
        for (size_t at = 0; at < text.size();) {
            size_t end = std::min(text.find("\n\n", at), text.size());
            tunes.push_back(text.substr(at, end - at) + "\n");
            at = std::min(text.find_first_not_of('\n', end), text.size());
        }
        auto count = static_cast<int>(tunes.size());
        // A second tune in a file renames the first: `jingles/win` becomes `jingles/win-1`.
        for (int i = 0; i < count; i++)
            jobs.push_back({.name = "jingles/" + numbered(file.stem().string(), i, count),
                            .needs = tunes[static_cast<size_t>(i)],
                            .make = [tune = tunes[static_cast<size_t>(i)]] { return trimmed(play(tune).sound); },
                            .file = file.string()});
    }

    void addWords(const fs::path& file) {
        // These outlive the single line: a line that begins with `voice` sets them, and the lines
        // after it use them until the next such line.
        std::string voice, usualText;
        std::map<std::string, std::string> usual;
        readWordLines(file.string(), textOf(file), [&](const WordLine& line) {
            std::string text;
            // Starts from a copy, so that an option told in one line of words does not reach the
            // next.
            auto options = usual;
            for (size_t i = 1; i < line.words.size(); i++) {
                const std::string& word = line.words[i];
                // Only the first equals sign parts name and value. Words without one are joined by
                // single spaces into the text to be spoken.
                if (size_t equals = word.find('='); equals != word.npos)
                    options[word.substr(0, equals)] = word.substr(equals + 1);
                else
                    text += (text.empty() ? "" : " ") + word;
            }
            if (line.words[0] == "voice") {
                voice = text;
                usual = options;
                usualText = line.text;
                return;
            }
            // Also met after a `voice` line that holds nothing but options, as its text is then
            // empty.
            if (voice.empty()) throw std::invalid_argument("the voice has to be told first");
            if (voice == "slt") expectEnglish(text);
            // The voice's line is part of `needs`, so a change there counts for all words below
            // it.
            jobs.push_back({.name = "words/" + file.stem().string() + "/" + line.words[0],
                            .needs = usualText + line.text,
                            .make = [text, voice, options] { return trimmed(withoutHiss(speak(text, voice, options))); },
                            .file = file.string(),
                            .line = line.number});
        });
    }

    /// The app knows sounds by their names alone; words have their language before them.
    void refuseDoubles() const {
        // Points into `jobs`, which must not grow while this map is in use.
        std::map<std::string, const SoundJob*> known;
        auto take = [&](const std::string& name, const SoundJob& job) {
            auto [other, isNew] = known.try_emplace(name, &job);
            // The first job keeps the name; the error stands at the later one and tells where the
            // first is.
            if (!isNew)
                throw ContentError(job.file, job.line,
                                   "there is already a sound called " + name + " in " + other->second->file + ":" +
                                       std::to_string(other->second->line));
        };
        for (auto& job : jobs) {
            // Cuts off the kind, so `loops/rain` and `music/rain` clash, while `words/en/rain`
            // stays whole and clashes with neither.
            std::string name = job.kind() == "words" ? job.name : job.name.substr(job.name.find('/') + 1);
            take(name, job);
            // `effects/pop-1` takes both `pop-1` and `pop`, so a lone `pop` of another kind is
            // refused as well.
            if (name.ends_with("-1")) take(name.substr(0, name.size() - 2), job);  // by which the app calls all variants
        }
    }

    fs::path project;
};

}  // namespace

std::vector<SoundJob> allSounds(const fs::path& project) { return std::move(Catalogue(project).jobs); }
