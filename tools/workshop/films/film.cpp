#include "tools/workshop/films/film.h"

#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/log.h"
#include "engine/window.h"
#include "tools/workshop/unseen_scene.h"

namespace fs = std::filesystem;

namespace {

constexpr int framesEach = 2;  ///< of the game, for a picture of the film

/// Hears and reads along until it goes.
struct Record {
    std::vector<float> sound;
    std::string mistake;
    Record() {
        mixer.setRecorder([this](auto& heard) { sound.insert(sound.end(), heard.begin(), heard.end()); });
        setMistakeListener([this](auto line) {
            if (mistake.empty()) mistake = line;
        });
    }
    ~Record() {
        mixer.setRecorder({});
        setMistakeListener({});
    }
    Record(const Record&) = delete;
};

std::vector<std::string> ffmpeg(std::vector<std::string> words) {
    words.insert(words.begin(), {"ffmpeg", "-nostdin", "-loglevel", "error", "-y"});
    return words;
}

/// A key picture every two seconds lets the player jump, and a minute stays below 5 MB. Only a second pass knows which moments
/// need most of that.
void pack(const fs::path& folder) {
    for (std::string pass : {"1", "2"})
        runProgram(ffmpeg({"-i",
                           "pictures.mkv",
                           "-c:v",
                           "libvpx-vp9",
                           "-crf",
                           "34",
                           "-b:v",
                           "600k",
                           "-g",
                           "60",
                           "-row-mt",
                           "1",
                           "-tile-columns",
                           "2",
                           "-threads",
                           "8",
                           "-cpu-used",
                           "4",
                           "-pass",
                           pass,
                           "pictures.webm"}),
                   folder);
}

}  // namespace

float makeFilm(const std::string& scene, const fs::path& file, int height) {
    int width = height * 16 / 9;
    UnseenScene open(scene, width, height);
    auto story = findObject("Film") ? findObject("Film")->get<Animator>() : nullptr;
    if (!story) throw std::runtime_error(scene + " has no Film with an animator");
    WorkFolder folder;
    Record record;
    Program pictures(ffmpeg({"-f", "rawvideo", "-pixel_format", "rgba", "-video_size",
                             std::to_string(width) + "x" + std::to_string(height), "-framerate", "30", "-i", "pipe:0", "-vf",
                             "vflip",  // rows come from below
                             "-pix_fmt", "yuv420p", "-c:v", "ffv1", "pictures.mkv"}),
                     folder.path);
    for (int frame = 0; !story->hasEnded(); frame++) {
        game::step();
        if (frame % framesEach) continue;
        Texture seen = screenshot(width, height);
        pictures.write(std::as_bytes(seen.pixels()));
    }
    pictures.finish();
    if (!record.mistake.empty()) throw std::runtime_error(scene + ": " + record.mistake);
    if (!writeWav(folder / "sound.wav", record.sound)) throw std::runtime_error("the sound of " + scene + " cannot be written");
    pack(folder.path);
    runProgram(ffmpeg({"-i", "pictures.webm", "-i", "sound.wav", "-c:v", "copy", "-c:a", "libvorbis", "-q:a", "4", "film.webm"}),
               folder.path);
    fs::copy_file(folder / "film.webm", file, fs::copy_options::overwrite_existing);
    return static_cast<float>(record.sound.size()) / 44100;
}

void takeStill(const fs::path& film, float seconds, const fs::path& file) {
    WorkFolder folder;
    runProgram(ffmpeg({"-ss", std::to_string(seconds), "-i", fs::absolute(film), "-frames:v", "1", "-vf", "scale=640:360", "-q:v",
                       "3", "still.jpg"}),
               folder.path);
    fs::copy_file(folder / "still.jpg", file, fs::copy_options::overwrite_existing);
}
