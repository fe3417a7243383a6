#include "engine/device/photos.h"

#include <fcntl.h>
#include <signal.h>
#include <stdio.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>

#include "engine/files.h"
#include "engine/game.h"

std::unique_ptr<PhotoCamera> photoCamera;

namespace {

/// The desktop's dialog is a program of its own, which says the file's name when it ends.
class FileDialog {
public:
    ~FileDialog() { close(); }

    bool open(std::function<void(Texture)> whenChosen) {
        close();  // it may lie behind the app, where nobody finds it
        if (std::system("command -v zenity >/dev/null 2>&1") != 0) return false;
        // It tells capitals from small letters, and many cameras write capitals.
        output =
            popen("echo $$; exec zenity --file-selection --file-filter='*.png *.jpg *.jpeg *.PNG *.JPG *.JPEG' 2>/dev/null", "r");
        if (!output) return false;
        if (fscanf(output, "%d", &process) != 1) process = 0;
        fcntl(fileno(output), F_SETFL, O_NONBLOCK);
        chosen = std::move(whenChosen);
        name.clear();
        return true;
    }

    void listen() {
        if (!output) return;
        char part[4096];
        ssize_t count = read(fileno(output), part, sizeof part);
        if (count > 0) name.append(part, static_cast<size_t>(count));
        if (count > 0 || (count < 0 && errno == EAGAIN)) return;
        pclose(std::exchange(output, nullptr));
        if (name.ends_with('\n')) name.pop_back();
        auto take = std::exchange(chosen, {});
        if (!name.empty()) take(Texture::read(name));
    }

private:
    void close() {
        if (!output) return;
        if (process > 0) kill(process, SIGTERM);
        pclose(std::exchange(output, nullptr));
    }

    FILE* output = nullptr;
    pid_t process = 0;
    std::string name;
    std::function<void(Texture)> chosen;
} dialog;

const bool isInFrame = (game::at(game::Phase::input, [] { dialog.listen(); }), true);

}  // namespace

std::function<bool(std::function<void(Texture)>)> choosePhoto = [](auto chosen) { return dialog.open(std::move(chosen)); };
