#pragma once
// For the engine's own files: everything that is drawn goes through here to the graphics library.
#include <array>
#include <cstdint>
#include <unordered_map>
#include <vector>

#include "engine/geometry.h"

namespace gpu {

/// Called once there is a context. Tests and tools without a window call `need` instead.
void start();
bool isOpen();
/// There is no graphics processor: the processor draws, too.
bool isProcessor();
/// Draws without a screen if no window was opened.
void need();

struct Area {
    int x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Area&) const = default;
};

/// Pixels that the graphics processor holds: four bytes each, colours multiplied with alpha, or one byte that covers.
class Image {
public:
    Image() = default;
    Image(int width, int height, int bytesPerPixel = 4);
    Image(Image&& other) noexcept { *this = std::move(other); }
    Image& operator=(Image&& other) noexcept;
    ~Image();
    /// Rows of `rowLength` pixels follow each other in memory.
    void write(int x, int y, int width, int height, const uint8_t* pixels, int rowLength);
    /// Takes over a part of another image.
    void copy(const Image& from, const Area& part, int x, int y);
    /// `write` does so by itself, and so does each new image.
    void tellPainted(Vec2 from, Vec2 to) const;
    explicit operator bool() const { return id != 0; }

    uint32_t id = 0;
    int width = 0, height = 0, bytesPerPixel = 4;
};

/// Something to draw on: a window, or an image with a stencil of its own, which only masks need.
class Surface {
public:
    Surface() = default;
    Surface(int width, int height, bool hasStencil = true);
    /// Lies in memory as the window's picture does. Where the processor draws, a copy to the window takes half the time then.
    static Surface likeWindow(int width, int height);
    void needStencil();
    Surface(Surface&& other) noexcept { *this = std::move(other); }
    Surface& operator=(Surface&& other) noexcept;
    ~Surface();
    /// The lowest row first.
    std::vector<uint8_t> read(int x, int y, int width, int height) const;

    Image image;
    uint32_t framebuffer = 0, stencil = 0;

private:
    void drawInto(Image&& image);
};

struct Vertex {
    Vec2 place;       ///< in the world
    Vec2 spot;        ///< in the image, from 0 to 1
    uint32_t colour;  ///< red first, multiplied with alpha
};

/// Only pixels whose stencil has these bits are drawn.
struct Clip {
    uint8_t tested = 0, wanted = 0;
    bool operator==(const Clip&) const = default;
};

/// One step of a picture on its way to the screen.
struct Command {
    enum Kind : uint8_t { aim, forgetMask, quads, mask } kind = quads;
    Clip clip;
    uint8_t bit = 0;  ///< of the stencil, for masks
    uint32_t image = 0;
    uint32_t first = 0, count = 0;  ///< in quads; when aiming, which aim
};

/// Where the quads after it go.
struct Aim {
    uint32_t framebuffer = 0;
    Area area;    ///< in pixels, from the lower left
    Affine view;  ///< from the world to -1..1
    bool clearsColour = false, clearsStencil = false;
    Colour background;
    Area cleared;
    Area part;            ///< the rest of the area stays as it is
    uint32_t copied = 0;  ///< a framebuffer whose pixels the part takes over first
};

/// All that one picture of the app consists of. It keeps its memory from one to the next.
struct Frame {
    std::vector<Vertex> vertices;
    std::vector<Command> commands;
    std::vector<Aim> aims;
    void clear() {
        vertices.clear();
        commands.clear();
        aims.clear();
    }
};
void draw(const Frame& frame);
/// The pixels of images that were written since it was asked last, as shares of their sizes.
std::unordered_map<uint32_t, Rect> takePainted();
/// Before a frame that fills only a part of the window.
void clearWindow();

}  // namespace gpu
