#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/fields.h"
#include "engine/texture.h"

struct PictureData;
struct PictureEntry;

/// A picture by its name: `Picture("noto:cow 3")`, `Picture("tree leaf=sun")`. A handle as light as a pointer; the same
/// words in another order mean the same picture. It is read when it is first seen, or ahead when that is near.
class Picture {
public:
    Picture() = default;
    explicit Picture(std::string_view name);
    Picture(const Picture& other);
    Picture(Picture&& other) noexcept : entry(other.entry) { other.entry = nullptr; }
    Picture& operator=(Picture other) noexcept {
        std::swap(entry, other.entry);
        return *this;
    }
    ~Picture();
    /// Shows a texture, also what is painted into it later. Its middle lies at 0 0.
    static Picture from(const Texture& texture, float density = 100);
    /// The same where another picture lay: its `box`.
    static Picture from(const Texture& texture, const Rect& box);

    explicit operator bool() const { return entry != nullptr; }
    bool operator==(const Picture&) const = default;
    const std::string& name() const;
    Vec2 size() const;
    /// How it lies around its 0 0, in units.
    Rect box() const;
    /// A texture of its own with the picture's pixels.
    Texture texture() const;
    /// Whether it hides what lies behind it, at a share of its width and height.
    bool isPaintedAt(Vec2 share) const;

    PictureEntry* shared() const { return entry; }

private:
    explicit Picture(PictureEntry* entry);
    PictureEntry* entry = nullptr;
};

template <>
struct FieldType<Picture> {
    static void read(const FieldReader& from, Picture& to);
};

/// Draws a picture that the content lacks, where a tool can do that. It is called on other threads.
extern std::function<std::optional<PictureData>(const std::string& name)> onMissingPicture;

/// Is told of each picture that a scene or template names, and in which file.
extern std::function<void(const std::string& file, const std::string& name)> onPictureNamed;
/// All that scenes and code have named so far.
std::vector<std::string> namedPictures();
