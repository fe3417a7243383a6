#include "tools/workshop/pictures/render.h"

#include <fontconfig/fontconfig.h>
#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <mutex>

#include "engine/fingerprint.h"
#include "engine/lines.h"
#include "tools/workshop/project.h"

namespace pictures {

namespace {

std::filesystem::path fontFile() {
    return projectFolder() / "node_modules/@expo-google-fonts/fredoka/600SemiBold/Fredoka_600SemiBold.ttf";
}

/// Texts know our font and no other, so that they look the same on every machine.
void useOurFont() {
    static std::once_flag isUsed;
    std::call_once(isUsed, [] {
        FcConfig* config = FcConfigCreate();
        if (!FcConfigAppFontAddFile(config, reinterpret_cast<const FcChar8*>(fontFile().c_str())) || !FcConfigSetCurrent(config))
            throw ContentError("the font of texts is missing");
    });
}

struct Free {
    void operator()(RsvgHandle* handle) const { g_object_unref(handle); }
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
    void operator()(cairo_t* cairo) const { cairo_destroy(cairo); }
};
using Handle = std::unique_ptr<RsvgHandle, Free>;
using Surface = std::unique_ptr<cairo_surface_t, Free>;

[[noreturn]] void fail(GError* error) {
    std::string why = error ? error->message : "unknown reason";
    g_clear_error(&error);
    throw ContentError("a drawing cannot be drawn: " + why);
}

Handle open(const std::string& text) {
    useOurFont();
    GError* error = nullptr;
    GInputStream* stream = g_memory_input_stream_new_from_data(text.data(), text.size(), nullptr);
    Handle handle(rsvg_handle_new_from_stream_sync(stream, nullptr, RSVG_HANDLE_FLAG_UNLIMITED, nullptr, &error));
    g_object_unref(stream);
    if (!handle) fail(error);
    return handle;
}

/// `place` is where the whole view of the drawing lies on the surface.
Surface paint(const Handle& handle, int width, int height, const RsvgRectangle& place) {
    Surface surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height));
    std::unique_ptr<cairo_t, Free> cairo(cairo_create(surface.get()));
    GError* error = nullptr;
    if (!rsvg_handle_render_document(handle.get(), cairo.get(), &place, &error)) fail(error);
    if (cairo_status(cairo.get()) != CAIRO_STATUS_SUCCESS)
        throw ContentError(std::string("a drawing cannot be drawn: ") + cairo_status_to_string(cairo_status(cairo.get())));
    cairo_surface_flush(surface.get());
    return surface;
}

struct Pixels {
    const uint8_t* data;
    int width, height, stride;

    explicit Pixels(const Surface& surface)
        : data(cairo_image_surface_get_data(surface.get())),
          width(cairo_image_surface_get_width(surface.get())),
          height(cairo_image_surface_get_height(surface.get())),
          stride(cairo_image_surface_get_stride(surface.get())) {}
    const uint32_t* row(int y) const { return reinterpret_cast<const uint32_t*>(data + ptrdiff_t(y) * stride); }
};

struct Box {
    int left, top, right, bottom;
};

Box visiblePart(const Pixels& pixels) {
    Box box{pixels.width, pixels.height, 0, 0};
    for (int y = 0; y < pixels.height; y++) {
        auto row = pixels.row(y);
        auto end = row + pixels.width, first = std::find_if(row, end, [](uint32_t pixel) { return pixel != 0; });
        if (first == end) continue;
        auto last = end;
        while (!last[-1]) last--;
        box = {std::min(box.left, int(first - row)), std::min(box.top, y), std::max(box.right, int(last - row)), y + 1};
    }
    return box;
}

Rect inkOf(const Handle& handle) {
    RsvgRectangle size{0, 0, everything.size().x, everything.size().y}, ink, logical;
    GError* error = nullptr;
    if (!rsvg_handle_get_geometry_for_layer(handle.get(), nullptr, &size, &ink, &logical, &error)) fail(error);
    Vec2 corner = everything.min + Vec2{float(ink.x), float(ink.y)};
    return {corner, corner + Vec2{float(ink.width), float(ink.height)}};
}

}  // namespace

Rect inkOf(const std::string& document) { return inkOf(open(document)); }

PictureData render(const std::string& document, float density, const Rect& view) {
    Handle handle = open(document);
    Rect ink = view == everything ? inkOf(handle) : view;

    // From here on in pixels to the right of and below 0 0.
    double unit = density / 100;
    int left = std::floor(ink.min.x * unit) - 1, right = std::ceil(ink.max.x * unit) + 1;
    int top = std::floor(ink.min.y * unit) - 1, bottom = std::ceil(ink.max.y * unit) + 1;
    Surface surface = paint(handle, right - left, bottom - top,
                            {view.min.x * unit - left, view.min.y * unit - top, view.size().x * unit, view.size().y * unit});
    Pixels pixels(surface);
    Box box = visiblePart(pixels);
    if (box.left >= box.right) throw ContentError("nothing of it can be seen");

    PictureData picture{.width = box.right - box.left + 2, .height = box.bottom - box.top + 2, .density = density};
    picture.origin = {float(1 - left - box.left), float(box.bottom + 1 + top)};
    picture.rgba.assign(size_t(4) * picture.width * picture.height, 0);
    for (int y = box.top; y < box.bottom; y++) {
        auto from = pixels.row(y) + box.left;
        auto to = picture.rgba.data() + 4 * ((y - box.top + 1) * size_t(picture.width) + 1);
        for (int x = box.left; x < box.right; x++, from++) {
            *to++ = *from >> 16;
            *to++ = *from >> 8;
            *to++ = *from;
            *to++ = *from >> 24;
        }
    }
    return picture;
}

void renderPng(const Svg& svg, const Rect& view, const std::filesystem::path& file) {
    int width = std::lround(view.size().x), height = std::lround(view.size().y);
    Surface surface = paint(open(svg.document(view)), width, height, {0, 0, double(width), double(height)});
    if (cairo_surface_write_to_png(surface.get(), file.c_str()) != CAIRO_STATUS_SUCCESS)
        throw ContentError(file.string() + " cannot be written");
}

uint64_t sourceOf(const std::string& document, float density) {
    static const uint64_t font = fingerprint(readText(fontFile()));
    return fingerprint(document, fingerprint(shortest(density), font));
}

}  // namespace pictures
