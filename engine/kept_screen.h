#pragma once
// For the engine's own files: between the draw list and the graphics processor.
#include "engine/gpu.h"

/// Most of a frame shows what the one before it showed. What has long rested behind all that moves is kept as one picture;
/// over it only those parts of the screen are drawn again in which something changed. The pixels are the same.
class KeptScreen {
public:
    /// Draws a frame that was painted for this place. False if nothing has changed since the last one: nothing is drawn then.
    bool draw(const gpu::Frame& frame, uint32_t framebuffer, const gpu::Area& area);
    /// For when the place may have lost what was drawn there.
    void forget();
    /// Where the last frame has drawn.
    const std::vector<gpu::Area>& drawnParts() const { return drawn; }
    /// Only these parts are brought to the display, which keeps the rest: then the last frame needs no copy.
    bool showsParts = false;

private:
    /// Pixels, the last ones left out.
    struct Box {
        int left = 0, low = 0, right = 0, high = 0;
        Box() = default;
        Box(int left, int low, int right, int high) : left(left), low(low), right(right), high(high) {}
        Box(const gpu::Area& area) : Box(area.x, area.y, area.x + area.width, area.y + area.height) {}
        operator gpu::Area() const { return {left, low, std::max(right - left, 0), std::max(high - low, 0)}; }
        bool isEmpty() const { return left >= right || low >= high; }
        Box within(const Box& other) const;
        Box with(const Box& other) const;
        Box moved(int x, int y) const { return {left + x, low + y, right + x, high + y}; }
    };
    /// A quad, or a command without quads, as it comes to the screen.
    struct Step {
        uint64_t look;        ///< tells apart all that decides its pixels
        Box box;              ///< where these can be
        bool canEnd;          ///< the frame can be cut before it
        uint32_t rested = 0;  ///< for so many frames
    };

    void read();
    void compare();
    void findPainted();
    void change(const Box& box);
    std::vector<Box> changedParts() const;

    static size_t pixelsOf(const Box& box) { return box.isEmpty() ? 0 : size_t(box.right - box.left) * (box.high - box.low); }
    size_t pixelsOf(size_t from, size_t end) const;
    void makeReady(gpu::Surface& surface) const;
    void keepMore();
    void copy(uint32_t from, uint32_t to, const Box& part);
    void add(uint32_t to, const Box& part, size_t from, size_t end);

    const gpu::Frame* frame = nullptr;
    uint32_t screen = 0;
    gpu::Area area;
    bool hasMasks = false;
    size_t begin = 0;  ///< the first command for the screen; those before it draw into textures
    gpu::Frame made;   ///< what is left to draw

    std::vector<Step> steps, former;
    std::vector<Box> cells;  ///< of the screen; what changed in each
    int columns = 0, rows = 0, cellSide = 0;
    std::vector<gpu::Area> drawn;
    gpu::Surface whole, behind;  ///< the last frame, and what rests behind all that moves
    bool isWhole = false;        ///< the last frame is there, in `whole` or on the display
    size_t kept = 0;             ///< so many steps are in `behind`
    int calm = 0;                ///< so many frames changed little; below 0, much
};
