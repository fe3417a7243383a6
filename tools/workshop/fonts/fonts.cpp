#include "tools/workshop/fonts/fonts.h"

#include "engine/lines.h"
#include "tools/workshop/command.h"
#include "tools/workshop/project.h"

namespace fs = std::filesystem;

namespace {

/// Copies what has changed. A copy that is cut off never gets the file's name.
void copyIfNewer(const fs::path& from, const fs::path& to) {
    if (fs::exists(to) && fs::last_write_time(to) >= fs::last_write_time(from) && fs::file_size(to) == fs::file_size(from))
        return;
    fs::path half = to.string() + ".new";
    fs::copy_file(from, half, fs::copy_options::overwrite_existing);
    fs::rename(half, to);
}

const Command fontsCommand("fonts", "FOLDER", "puts the app's fonts into a folder", [](const Words& words) {
    if (words.size() != 1) throw WrongWords();
    prepareFonts(words[0]);
});

}  // namespace

void prepareFonts(const fs::path& outFolder) {
    fs::path list = projectFolder() / "content/fonts/fonts.txt";
    fs::create_directories(outFolder);
    for (auto& line : readLines(readText(list)))
        for (const char* weight : {"regular", "bold"}) {
            fs::path font = projectFolder() / "node_modules" / line.get(weight);
            if (!line.has(weight) || !fs::is_regular_file(font))
                throw ContentError(list.string(), line.number,
                                   "there is no " + std::string(weight) + " font " + line.get(weight));
            copyIfNewer(font, outFolder / font.filename());
            fs::path package = font.parent_path().parent_path();
            copyIfNewer(package / "LICENSE_FONT", outFolder / (package.filename().string() + "-licence.txt"));
        }
    copyIfNewer(list, outFolder / list.filename());
}
