#pragma once
#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "engine/content.h"
#include "engine/fields.h"

struct SDL_RWops;

/// A part of the app that comes later, by its name on the server.
struct PackVersion {
    std::string name;
    uint32_t version = 0;
    RECORD(PackVersion, name, version)

    bool operator==(const PackVersion&) const = default;
};

/// One file with many in it, all of them data. They are read where they lie and known by their names only, which never
/// become paths. Throws if the file is not a pack.
///
/// The form: `PACK0001`, the contents one after the other, the index as JSON (name, version, and the length of each
/// content, sorted by name), the index's length in eight bytes, little end first, and the SHA-256 of all before it.
/// In a pack that comes with the app most have no length, but `null`: they lie in the content folder, not here once more.
class Pack : public ContentSource {
public:
    explicit Pack(const std::filesystem::path& file);

    const PackVersion& bundle() const { return own; }
    std::vector<std::string> names() const override;
    bool has(std::string_view name) const override { return places.contains(name); }
    /// Throws if there is none. May be called from any thread.
    std::string read(std::string_view name) const override;
    /// Reads all of it, and throws unless every byte is as it was written.
    void check() const;

private:
    struct Place {
        uint64_t start, length;
    };
    void readAt(uint64_t start, char* to, size_t length) const;

    std::unique_ptr<SDL_RWops, int (*)(SDL_RWops*)> file;
    mutable std::mutex reading;
    uint64_t length = 0;
    PackVersion own;
    std::map<std::string, Place, std::less<>> places;
};

/// Makes a pack of files, each under the name that the app will ask for. Without a path, only the name is noted. Throws if one
/// cannot be read or nothing written.
void writePack(const std::filesystem::path& file, const PackVersion& bundle,
               const std::map<std::string, std::filesystem::path>& contents);

/// A template that lies in the pack, by its own name, wherever it stands in there. Throws if there is none. The pack has to
/// be open.
Ref<Object> loadAsset(const Pack& pack, std::string_view name);
