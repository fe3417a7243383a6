#pragma once
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/keeping.h"

/// Where the app keeps what a family makes and chooses. It outlives updates.
const std::filesystem::path& dataFolder();
void setDataFolder(std::filesystem::path folder);

/// The whole file; none if it is missing or cannot be read.
std::optional<std::string> readFile(const std::filesystem::path& file);

/// Whatever happens to the device meanwhile, the file holds what it held or all of the new content. A failure (a full
/// disk, no right to write) is logged and leaves the old file as it is; what is `byChild` waits for room then, and is read
/// meanwhile as if it were written. Missing folders are made.
bool writeFile(const std::filesystem::path& file, std::string_view content, Keeping keeping = {});

/// The same behind the frame's back, since flushing takes long on a slow tablet. Files are written in the order of the
/// calls, and `readFile` and `fileExists` wait for the one they ask for; whoever looks at the folder itself calls
/// `finishWriting` first. All that has begun in this way is on the disk before the app sleeps or ends.
void writeFileSoon(const std::filesystem::path& file, std::string content, Keeping keeping = {});
/// For what takes longer than a frame to pack, such as a picture: `make` does so on the writing thread. It must not touch
/// objects or scenes.
void writeFileSoon(const std::filesystem::path& file, std::function<std::string()> make, Keeping keeping = {});
bool fileExists(const std::filesystem::path& file);
/// Removes it, with what of it still waited for room. False, and told in the log, if it stays.
bool removeFile(const std::filesystem::path& file);
/// Waits until all is on the disk.
void finishWriting();
/// Whether something `byChild` could not be written since this was last asked.
bool hasLostWork();

/// Gives the content to `read`, which throws if it is damaged. A damaged file is put aside and the last good copy takes
/// its turn. False if nothing could be read, so that the caller starts anew.
bool loadFile(const std::filesystem::path& file, const std::function<void(const std::string& content)>& read);
/// Renames a damaged file, so that it blocks nothing and can still be looked at.
void putFileAside(const std::filesystem::path& file);

/// A file that comes piece by piece and takes its place only when it is finished; else nothing of it stays.
class NewFile {
public:
    explicit NewFile(std::filesystem::path file, Keeping keeping = {});
    ~NewFile();
    NewFile(const NewFile&) = delete;
    bool write(std::string_view piece);
    /// Where the pieces are until then.
    const std::filesystem::path& side() const { return besides; }
    bool finish();

private:
    bool fail(const char* what);

    std::filesystem::path file, besides;
    Keeping keeping;
    int handle = -1;
};

/// For names that come from outside: one file's name, which leads nowhere else.
bool isPlainFileName(std::string_view name);
/// For paths that come from outside: the path below the folder, or none if it would leave it.
std::optional<std::filesystem::path> pathInside(const std::filesystem::path& folder, std::string_view relative);
