#pragma once
// For the engine's own files: where the pixels of pictures are.
#include <future>

#include "engine/gpu.h"
#include "engine/picture.h"
#include "engine/picture_data.h"

/// What is known of one picture. It stays for good, its pixels come and go.
struct PictureEntry {
    std::string name;
    int holders = 0;
    Rect box;
    bool isMeasured = false;  ///< `box` is known

    // On the screen
    uint32_t image = 0;    ///< 0 as long as the pixels are not there
    Vec2 low, high;        ///< its corners in the image
    gpu::Image own;        ///< what does not lie on a page
    bool isLarge = false;  ///< only the part that is seen takes memory
    Rect held;             ///< that part, in units
    Rect wanted;           ///< the part that is being read
    int page = -1, x = 0, y = 0;
    int usedIn = 0;  ///< the last `scene` in which it was in view or near it

    Texture texture;  ///< what it shows, if it was made from one
    std::future<PictureData> coming;
};

namespace pictures {
/// Whether a part of it can be drawn; `part` counts only for large ones.
bool isThere(const PictureEntry& entry, const Rect& part);
/// Makes sure that it can be drawn.
void show(PictureEntry& entry, const Rect& part);
/// Starts to read it on another thread, if anything is going to be drawn at all.
void prepare(PictureEntry& entry, const Rect& part);
/// Large ones begin here, once all parts were asked for.
void readWanted();
/// Sends a few of those that were read ahead to the screen.
void takePrepared();
/// Lets go of all pixels that the next drawing does not need: something large is about to come.
void makeRoom();
/// Between the two looks at a frame: what the scene before showed goes before the new one's pictures come, if it is much.
void forgetFormer();
/// Forgets the pixels that no open scene uses, and of a large scene those far from the view; to be called after each drawing.
void forgetUnused();
/// Counts the scenes that were opened, and in large ones goes on while the view moves about.
inline int scene = 0;
/// Small pictures share pages. All of a page takes memory, used or not.
inline constexpr int pageSide = 512;
/// A spot on every page that is white, for plain colours.
inline constexpr Vec2 white{2.f / pageSide, 2.f / pageSide};
/// An image with such a spot.
uint32_t anyPage();
/// Waits until no thread reads any, also none that nobody needs any more.
void finishReading();
}  // namespace pictures
