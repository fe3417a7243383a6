/*
 * Names, writes and lists the files of saved pictures, and works out sizes for showing them.
 * `savePicture` returns the path while the writing may still go on, so `savedPictures` first waits
 * for it to finish. Names go by the local second.
 */
#include "core/pictures/picture_folder.h"

#include <algorithm>
#include <chrono>
#include <tuple>

#include "engine/files.h"

namespace fs = std::filesystem;

namespace {

// Joined as text, because `/` on paths would take "/Pictures" as absolute and drop the data
// folder.
fs::path inData(const std::string& folder) { return dataFolder().string() + folder; }

}  // namespace

fs::path newPictureFile(const std::string& folder, const std::tm& time, PictureNames names, const std::string& suffix) {
    char name[40];
    if (names == PictureNames::dayFirst) {
        std::strftime(name, sizeof name, "%d-%m-%y-%H-%M-%S", &time);
    } else {
        size_t length = std::strftime(name, sizeof name, "%Y-%d-", &time);
        std::snprintf(name + length, sizeof name - length, "%d-%02d-%02d-%02d", time.tm_mon + 1, time.tm_hour, time.tm_min,
                      time.tm_sec);
    }
    fs::path file = inData(folder) / (name + suffix + ".png");
    // Counting starts at 2, and the number stands before the suffix.
    for (int i = 2; fileExists(file); i++) file.replace_filename(std::string(name) + "-" + std::to_string(i) + suffix + ".png");
    return file;
}

fs::path savePicture(const Texture& picture, const std::string& folder, PictureNames names, const std::string& suffix) {
    std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    fs::path file = newPictureFile(folder, local, names, suffix);
    // The job gets its own copy of the pixels, so the caller may go on painting; packing them as
    // PNG is part of the job.
    writeFileSoon(file, [pixels = picture.copy()] { return pixels.png(); });
    return file;
}

std::vector<fs::path> savedPictures(const std::string& folder) {
    finishWriting();
    std::error_code error;
    fs::create_directories(inData(folder), error);
    // What is from the future was kept before somebody set the clock back, so it is older than all others.
    auto now = fs::file_time_type::clock::now() + std::chrono::seconds(2);  // some disks round up
    std::vector<std::tuple<bool, fs::file_time_type, fs::path>> found;
    // A folder that cannot be opened gives no entries, and so an empty list.
    for (auto& entry : fs::directory_iterator(inData(folder), error))
        if (entry.is_regular_file(error) && entry.path().extension() != ".new") {  // left by an app that was ended while it wrote
            auto time = entry.last_write_time(error);
            found.emplace_back(time <= now, time, entry.path());
        }
    // Descending: past before future, then the later time, then the greater path.
    std::ranges::sort(found, std::greater{});
    std::vector<fs::path> files;
    for (auto& [isPast, time, file] : found) files.push_back(std::move(file));
    return files;
}

// The smaller ratio lets both sides fit: 900 by 700 pixels in a room of 4.6 by 3.9 become about
// 4.6 by 3.58. Neither side may be zero.
Vec2 fittedInto(Vec2 room, Vec2 pixels) { return pixels * std::min(room.x / pixels.x, room.y / pixels.y); }

Picture fittedInto(Vec2 room, const Texture& texture) {
    if (!texture) return {};
    Vec2 pixels{static_cast<float>(texture.width()), static_cast<float>(texture.height())};
    return Picture::from(texture, Rect::around({}, fittedInto(room, pixels)));
}

void stretchAround(Sprite& frame, Vec2 picture, Vec2 margin) {
    const Vec2 unstretched{3, 3};
    // `stretch` is what is added to 3 by 3: a picture of 4 by 3 with margins of 0.2 needs (1.4,
    // 0.4).
    frame.stretch = picture + margin * 2 - unstretched;
}
