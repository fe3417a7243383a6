/*
 * Turns the name of a sound into a shared record and finds its recordings only when they are
 * needed. Clips of equal names get one Sound from the table in named(). When the content or the
 * language changes, soundEdition goes up; variants() compares it with the edition it last read and
 * looks its files up again if they differ. So handles that are already held follow the change by
 * themselves. Clips made from files, samples or films carry their recordings with them and skip
 * the lookup.
 */
#include "engine/audio_clip.h"

#include <algorithm>
#include <map>
#include <unordered_map>

#include "engine/content.h"
#include "engine/log.h"

namespace fs = std::filesystem;

namespace {

constexpr const char* english = "english";
std::string language = english;
/// Grows when names may stand for other files than before.
uint32_t soundEdition = 1;

struct SoundFile {
    std::string path;
    SoundGroup group;
};

/// All sounds of the content by their names: the file's own, or `words/deutsch/red`.
const std::map<std::string, SoundFile>& soundFiles() {
    static std::map<std::string, SoundFile> files;
    static uint32_t listed = 0;
    if (listed == contentEdition()) return files;
    listed = contentEdition();
    files.clear();
    // Makes each Sound look its files up again at its next variants().
    soundEdition++;
    for (auto& path : contentBelow("sounds")) {
        fs::path relative = fs::path(path).lexically_relative("sounds");
        if (relative.extension() != ".ogg") continue;
        relative.replace_extension();
        // `sounds/words/deutsch/red.ogg` is kept as `words/deutsch/red`, but
        // `sounds/music/menu.ogg` as plain `menu`. Outside `words` a later file of the same name
        // takes the place of an earlier one.
        std::string folder = relative.begin()->string(), name = relative.filename().string();
        if (folder == "words")
            files[relative.generic_string()] = {path, SoundGroup::speech};
        else
            files[name] = {path, folder == "music" ? SoundGroup::music : SoundGroup::effects};
    }
    return files;
}

/// The sound's file, or those of its variants `pop-1`, `pop-2` and so on.
std::vector<SoundFile> filesOf(const std::string& name) {
    auto& all = soundFiles();
    if (auto found = all.find(name); found != all.end()) return {found->second};
    std::vector<SoundFile> variants;
    // Counts from 1 up to the first gap: with `pop-1` and `pop-3` only `pop-1` is found.
    while (true) {
        auto found = all.find(name + "-" + std::to_string(variants.size() + 1));
        if (found == all.end()) return variants;
        variants.push_back(found->second);
    }
}

std::vector<SoundFile> spokenFilesOf(const std::string& name) {
    constexpr std::string_view words = "words/";
    if (!name.starts_with(words)) return filesOf(name);
    std::string word = name.substr(words.size());
    for (auto& spoken : {language, std::string(english)})
        if (auto files = filesOf("words/" + spoken + "/" + word); !files.empty()) return files;
    // Lets a word be asked for with its language, as in `words/deutsch/red`.
    return filesOf(name);
}

/// All that somebody has asked for by name.
std::unordered_map<std::string, std::shared_ptr<AudioClip::Sound>>& named() {
    // Built at the first call, so that clips made before main() find it ready.
    static std::unordered_map<std::string, std::shared_ptr<AudioClip::Sound>> all;
    return all;
}

}  // namespace

const std::vector<std::shared_ptr<Recording>>& AudioClip::Sound::variants() {
    if (!isFromContent) return recordings;
    // Called for its effect: it may raise soundEdition, so it has to come before the comparison.
    soundFiles();
    if (known == soundEdition) return recordings;
    // Set before the search, so that a missing name is logged once in each edition and not at
    // every call.
    known = soundEdition;
    recordings.clear();
    auto files = spokenFilesOf(name);
    for (auto& file : files)
        if (auto recording = Recording::fromContent(file.path)) recordings.push_back(recording);
    if (files.empty()) logMistake("there is no sound called " + name);
    if (!files.empty()) group = files[0].group;
    return recordings;
}

AudioClip::AudioClip(std::string_view name) {
    if (name.empty()) return;
    auto& known = named()[std::string(name)];
    if (!known) known = std::make_shared<Sound>(Sound{.name = std::string(name), .isFromContent = true});
    sound = known;
}

AudioClip clipOf(std::shared_ptr<Recording> recording) {
    constexpr const char* name = "made while it plays";  // which it has only until it is handed out
    // The table is the way to a clip's private Sound: the constructor finds this entry and shares
    // it. Once the entry is erased, only the clip holds the Sound, and the recording can go when
    // the clip does.
    named()[name] = std::make_shared<AudioClip::Sound>(AudioClip::Sound{.name = name, .recordings = {std::move(recording)}});
    AudioClip clip(name);
    named().erase(name);
    return clip;
}

AudioClip AudioClip::fromFile(const std::string& file, SoundGroup group) {
    AudioClip clip;
    if (auto recording = Recording::open(file))
        clip.sound =
            std::make_shared<Sound>(Sound{.name = fs::path(file).filename().string(), .recordings = {recording}, .group = group});
    return clip;
}

AudioClip AudioClip::fromSamples(const std::vector<float>& samples, int rate) {
    AudioClip clip;
    if (!samples.empty()) clip.sound = std::make_shared<Sound>(Sound{.recordings = {Recording::of(samples, rate)}});
    return clip;
}

const std::string& AudioClip::name() const {
    static const std::string none;
    return sound ? sound->name : none;
}

float AudioClip::length() const {
    if (!sound || sound->variants().empty()) return 0;
    return sound->variants()[0]->length();
}

// Asks only the list of files and opens none, so a damaged file counts as existing.
bool AudioClip::exists() const { return sound && (!sound->isFromContent || !spokenFilesOf(sound->name).empty()); }

void FieldType<AudioClip>::read(const FieldReader& from, AudioClip& to) {
    to = from.text() == "none" ? AudioClip() : AudioClip(from.text());
    if (to && !to.exists()) from.complain("there is no sound called " + from.text());
    mixer.preload(to);
}

void setSpokenLanguage(const std::string& to) {
    if (language == to) return;
    language = to;
    soundEdition++;
}
