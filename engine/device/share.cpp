/*
 * Shares without a list of apps: a picture is copied into the user's folder for pictures under a
 * name that is free, otherwise text and link go to the clipboard. With a picture the words are not
 * used. `done` is called before `share` returns.
 */
#include "engine/device/share.h"

#include <SDL.h>

#include <cstdlib>

#include "engine/files.h"

namespace {

/// The user's folder for pictures, as the desktop's settings name it.
std::filesystem::path pictureFolder() {
    const char* home = std::getenv("HOME");
    if (!home) return {};
    const char* own = std::getenv("XDG_CONFIG_HOME");
    // A missing file reads as empty text, which leads to the default folder below.
    auto text =
        readFile((own ? std::filesystem::path(own) : std::filesystem::path(home) / ".config") / "user-dirs.dirs").value_or("");
    constexpr std::string_view key = "XDG_PICTURES_DIR=\"";
    size_t start = text.find(key);
    if (start == text.npos) return std::filesystem::path(home) / "Pictures";
    start += key.size();
    std::string folder = text.substr(start, text.find('"', start) - start);
    // Turns `$HOME/Bilder` into `Bilder` below the home folder. The slash must go as well, since
    // joining a path that starts with one would drop the home folder.
    return folder.starts_with("$HOME/") ? std::filesystem::path(home) / folder.substr(6) : std::filesystem::path(folder);
}

/// Never in the place of another picture.
std::filesystem::path freeName(const std::filesystem::path& folder, const std::filesystem::path& name) {
    auto free = folder / name;
    // If `star.png` is taken it tries `star-2.png`, then `star-3.png`.
    for (int i = 2; std::filesystem::exists(free); i++)
        free = folder / (name.stem().string() + "-" + std::to_string(i) + name.extension().string());
    return free;
}

Shared::Result savePicture(const std::filesystem::path& picture) {
    auto content = readFile(picture);
    auto folder = pictureFolder();
    bool isSaved = content && !folder.empty() && writeFile(freeName(folder, picture.filename()), *content);
    return isSaved ? Shared::pictureSaved : Shared::notAvailable;
}

}  // namespace

std::function<void(const Sharing&, std::function<void(const Shared&)>)> share = [](const Sharing& what,
                                                                                   std::function<void(const Shared&)> done) {
    if (!what.picture.empty()) return done({savePicture(what.picture), ""});
    bool isCopied = SDL_SetClipboardText((what.text + " " + what.link).c_str()) == 0;
    done({isCopied ? Shared::textCopied : Shared::notAvailable, ""});
};
