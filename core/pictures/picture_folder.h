#pragma once
#include <ctime>
#include <filesystem>
#include <string>
#include <vector>

#include "engine/sprite.h"

/// Where the pictures lie that the child saves, below the app's data: one PNG file each, and nothing else.
inline constexpr const char* galleryFolder = "/GlowGalleryImage";

/// Named by the local time. A folder never gets the same name twice, also when two pictures are saved within a second.
/// Most albums put the year first, that of the nail salon the day.
enum class PictureNames { yearFirst, dayFirst };
std::filesystem::path newPictureFile(const std::string& folder, const std::tm& time, PictureNames names = PictureNames::yearFirst,
                                     const std::string& suffix = "");
/// Packs a picture and writes it behind the frame's back. Its file, which is not there in the end where there is no room for it:
/// `fileExists` waits for it, and tells.
std::filesystem::path savePicture(const Texture& picture, const std::string& folder = galleryFolder,
                                  PictureNames names = PictureNames::yearFirst, const std::string& suffix = "");
/// At the end of a picture's name: it shines in the dark, and hangs in a black frame.
inline constexpr const char* glowSuffix = "_GLOW";
/// All files of a folder, the latest first. A missing folder is made.
std::vector<std::filesystem::path> savedPictures(const std::string& folder);

/// A texture as large as it can be in this room, with its middle at 0 0.
Picture fittedInto(Vec2 room, const Texture& texture);
/// How large that is.
Vec2 fittedInto(Vec2 room, Vec2 pixels);
/// Draws a frame out until it leaves this margin around a picture of any size.
void stretchAround(Sprite& frame, Vec2 picture, Vec2 margin);
inline constexpr Vec2 boardMargin{0.42f, 0.52f};  ///< in a `panel`, so that the same strip is seen on all sides
