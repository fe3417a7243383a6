/*
 * Turns the text of an SVG into pixels with librsvg and cairo. A Source parses the text once and
 * can then be opened with several views: first a small one to measure the ink, then one that just
 * holds it, from which `render` trims the clear rim and copies the rest. The font has to be set up
 * before librsvg lays out a text, so the constructor of Source sees to it.
 */
#include "tools/workshop/pictures/render.h"

#include <fontconfig/fontconfig.h>
#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <mutex>
#include <pugixml.hpp>
#include <sstream>

#include "engine/fingerprint.h"
#include "engine/lines.h"
#include "tools/workshop/pictures/drawings.h"
#include "tools/workshop/project.h"

namespace pictures {

namespace {

std::filesystem::path fontFile() {
    return projectFolder() / "node_modules/@expo-google-fonts/fredoka/600SemiBold/Fredoka_600SemiBold.ttf";
}

/// Texts know our font and no other, so that they look the same on every machine.
void useOurFont() {
    // If the setup throws, the flag stays unset and the next drawing tries again.
    static std::once_flag isUsed;
    std::call_once(isUsed, [] {
        // A new configuration starts without fonts; those of the system would come in only by
        // loading its settings.
        FcConfig* config = FcConfigCreate();
        if (!FcConfigAppFontAddFile(config, reinterpret_cast<const FcChar8*>(fontFile().c_str())) || !FcConfigSetCurrent(config))
            throw ContentError("the font of texts is missing");
    });
}

// One deleter for three C types: the type of the pointer picks the overload, so each is released
// by its own library.
struct Free {
    void operator()(RsvgHandle* handle) const { g_object_unref(handle); }
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
    void operator()(cairo_t* cairo) const { cairo_destroy(cairo); }
};
using Handle = std::unique_ptr<RsvgHandle, Free>;
using Surface = std::unique_ptr<cairo_surface_t, Free>;

// Takes over the error. Its message must be copied before `g_clear_error` frees it.
[[noreturn]] void fail(GError* error) {
    std::string why = error ? error->message : "unknown reason";
    g_clear_error(&error);
    throw ContentError("a drawing cannot be drawn: " + why);
}

// Follows which paints reach a shape. The start values are those of SVG, a fill and no stroke, and
// an element without the attribute inherits from its parent.
struct Paints {
    bool isFilled = true, isOutlined = false;

    Paints in(pugi::xml_node node) const {
        Paints own = *this;
        if (auto fill = node.attribute("fill")) own.isFilled = std::string_view(fill.value()) != "none";
        if (auto stroke = node.attribute("stroke")) own.isOutlined = std::string_view(stroke.value()) != "none";
        return own;
    }
};

/// What is half clear gets a layer of its own. A shape with a single paint looks the same when that paint is half clear.
void clearPaints(pugi::xml_node parent, const Paints& inherited) {
    for (auto node : parent.children()) {
        // An element with an id or a style is left alone together with all it contains, since the
        // walk does not go down into it.
        if (node.type() != pugi::node_element || node.attribute("id") || node.attribute("style")) continue;
        std::string_view name = node.name();
        if (name == "defs" || name == "filter") continue;
        Paints paints = inherited.in(node);
        auto opacity = node.attribute("opacity");
        bool isShape = name == "path" || name == "rect" || name == "circle" || name == "ellipse" || name == "line";
        // The comparison demands exactly one paint. With both, the inner half of the outline would
        // let the fill shine through once each were half clear by itself.
        if (isShape && opacity && paints.isFilled != paints.isOutlined && !node.attribute("filter") && !node.attribute("mask")) {
            const char* way = paints.isFilled ? "fill-opacity" : "stroke-opacity";
            auto own = node.attribute(way);
            // An opacity the paint already has is multiplied in: `opacity=".5"` with
            // `fill-opacity=".4"` gives 0.2.
            float solid = opacity.as_float() * own.as_float(1);
            (own ? own : node.append_attribute(way)).set_value(shortest(solid).c_str());
            // Left in place, it would count twice and still cost a layer.
            node.remove_attribute(opacity);
        }
        clearPaints(node, paints);
    }
}

/// A drawing that can be opened with any view. It should be a small one: layers, masks and filters are as large as the view,
/// however little is drawn in them.
class Source {
public:
    explicit Source(const std::string& text) {
        useOurFont();
        if (!document.load_buffer(text.data(), text.size())) throw ContentError("a drawing cannot be read");
        clearPaints(document, {});
    }

    Handle open(const Rect& view, Vec2 pixels) {
        // Only values of existing attributes are changed, so the root element needs width, height
        // and viewBox from the start, as `Svg::document` writes them. Each call overwrites the
        // view of the one before.
        auto svg = document.document_element();
        svg.attribute("width").set_value(shortest(pixels.x).c_str());
        svg.attribute("height").set_value(shortest(pixels.y).c_str());
        svg.attribute("viewBox").set_value(shortest({view.min.x, view.min.y, view.size().x, view.size().y}).c_str());
        std::ostringstream out;
        document.save(out, "", pugi::format_raw | pugi::format_no_declaration);
        std::string text = std::move(out).str();

        GError* error = nullptr;
        // The stream does not copy the text, which therefore has to live until the handle has been
        // read; the synchronous call is done with it when it returns.
        GInputStream* stream = g_memory_input_stream_new_from_data(text.data(), text.size(), nullptr);
        // The flag lifts the size limits of the XML parser, which large drawings could exceed.
        Handle handle(rsvg_handle_new_from_stream_sync(stream, nullptr, RSVG_HANDLE_FLAG_UNLIMITED, nullptr, &error));
        g_object_unref(stream);
        if (!handle) fail(error);
        return handle;
    }

    Surface paint(const Rect& view, int width, int height) {
        Handle handle = open(view, {float(width), float(height)});
        Surface surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height));
        std::unique_ptr<cairo_t, Free> cairo(cairo_create(surface.get()));
        RsvgRectangle all{0, 0, double(width), double(height)};
        GError* error = nullptr;
        if (!rsvg_handle_render_document(handle.get(), cairo.get(), &all, &error)) fail(error);
        // Cairo's drawing calls return no errors; the context remembers the first one, so it is
        // asked once at the end.
        if (cairo_status(cairo.get()) != CAIRO_STATUS_SUCCESS)
            throw ContentError(std::string("a drawing cannot be drawn: ") + cairo_status_to_string(cairo_status(cairo.get())));
        // Needed before the memory of the surface is read directly, as cairo may still hold back
        // drawing.
        cairo_surface_flush(surface.get());
        return surface;
    }

private:
    pugi::xml_document document;
};

// Looks into the memory of a surface without owning it, so the surface must outlive it. Rows are
// `stride` bytes apart, which need not be four times the width.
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

// Finds the smallest box around pixels that are not zero; right and bottom lie just behind the
// last one. Colours are premultiplied, so a fully clear pixel is 0 as a whole. If nothing is
// visible, left stays at the width and right at 0, which callers recognise by left >= right.
Box visiblePart(const Pixels& pixels) {
    Box box{pixels.width, pixels.height, 0, 0};
    for (int y = 0; y < pixels.height; y++) {
        auto row = pixels.row(y);
        auto end = row + pixels.width, first = std::find_if(row, end, [](uint32_t pixel) { return pixel != 0; });
        if (first == end) continue;
        // Needs no check for the start of the row, because `first` has already found a pixel that
        // stops it.
        auto last = end;
        while (!last[-1]) last--;
        box = {std::min(box.left, int(first - row)), std::min(box.top, y), std::max(box.right, int(last - row)), y + 1};
    }
    return box;
}

/// Where something is drawn, also what a view cuts off: a small one will do to measure it, and takes little memory.
Rect drawnPart(Source& source) {
    // The view has one pixel per unit, so the measured rectangle only has to be moved by its
    // corner: an x of 30 in it means -20 in the drawing.
    constexpr Rect middle{{-50, -50}, {50, 50}};
    RsvgRectangle view{0, 0, middle.size().x, middle.size().y}, ink, logical;
    Handle handle = source.open(middle, middle.size());
    GError* error = nullptr;
    if (!rsvg_handle_get_geometry_for_layer(handle.get(), nullptr, &view, &ink, &logical, &error)) fail(error);
    Vec2 corner = middle.min + Vec2{float(ink.x), float(ink.y)};
    return {corner, corner + Vec2{float(ink.width), float(ink.height)}};
}

/// Large scenery is cut to its view. A small picture tells what is left.
Rect inkOf(Source& source) {
    Rect ink = drawnPart(source);
    if (ink.size().x < widestThing) return ink;
    constexpr float cell = 10;
    // Each pixel stands for 10 by 10 units, with one more cell on every side: 3000 units across
    // take only 302 pixels.
    int width = std::ceil(ink.size().x / cell) + 2, height = std::ceil(ink.size().y / cell) + 2;
    Vec2 corner = ink.min - Vec2{cell, cell};
    Surface surface = source.paint({corner, corner + Vec2{float(width), float(height)} * cell}, width, height);
    Box seen = visiblePart(Pixels(surface));
    // Ink too faint for the small picture may leave nothing in it; then the uncut measure is used.
    if (seen.left >= seen.right) return ink;
    // Grows the result by a cell on every side, because a coarse pixel can miss a faint edge
    // beside it.
    return {corner + Vec2{float(seen.left - 1), float(seen.top - 1)} * cell,
            corner + Vec2{float(seen.right + 1), float(seen.bottom + 1)} * cell};
}

}  // namespace

Rect inkOf(const std::string& document) {
    Source source(document);
    return inkOf(source);
}

PictureData render(const std::string& document, float density, const Rect& view) {
    Source source(document);
    // `everything` is a signal to measure the ink first; painting that whole area would take far
    // more memory.
    Rect ink = view == everything ? inkOf(source) : view;

    // From here on in pixels to the right of and below 0 0.
    float unit = density / 100;
    // Rounded outwards to whole pixels, plus one in reserve. With 0.5 pixels per unit, ink from
    // -33 begins at -16.5, which makes -17 and then -18. As the borders are whole pixels, 0 0
    // falls on a line between pixels.
    int left = std::floor(ink.min.x * unit) - 1, right = std::ceil(ink.max.x * unit) + 1;
    int top = std::floor(ink.min.y * unit) - 1, bottom = std::ceil(ink.max.y * unit) + 1;
    Rect shown{Vec2{float(left), float(top)} / unit, Vec2{float(right), float(bottom)} / unit};
    Surface surface = source.paint(shown, right - left, bottom - top);
    Pixels pixels(surface);
    Box box = visiblePart(pixels);
    if (box.left >= box.right) throw ContentError("nothing of it can be seen");

    PictureData picture{.width = box.right - box.left + 2, .height = box.bottom - box.top + 2, .density = density};
    // Where 0 0 lies in the trimmed picture, x from its left and y from its bottom. With left =
    // -18 and two clear columns cut off, x is 1 + 18 - 2 = 17, the 1 being the clear rim.
    picture.origin = {float(1 - left - box.left), float(box.bottom + 1 + top)};
    picture.rgba.assign(size_t(4) * picture.width * picture.height, 0);
    for (int y = box.top; y < box.bottom; y++) {
        auto from = pixels.row(y) + box.left;
        // Starts one row down and one pixel in, which leaves the zeroed rim untouched. The loop
        // below reorders cairo's ARGB words into bytes R, G, B, A; the colours stay premultiplied.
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
    // One unit of the view becomes one pixel, and unlike in `render` nothing is trimmed.
    int width = std::lround(view.size().x), height = std::lround(view.size().y);
    Surface surface = Source(svg.document(view)).paint(view, width, height);
    if (cairo_surface_write_to_png(surface.get(), file.c_str()) != CAIRO_STATUS_SUCCESS)
        throw ContentError(file.string() + " cannot be written");
}

uint64_t sourceOf(const std::string& document, float density) {
    // The font file is read once per run; a font exchanged meanwhile is not noticed.
    static const uint64_t font = fingerprint(readText(fontFile()));
    return fingerprint(document, fingerprint(shortest(density), font));
}

}  // namespace pictures
