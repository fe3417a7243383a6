#include "engine/canvas.h"

#include <utility>

#include "engine/picture_store.h"

// Colours are multiplied by their alpha, with red in the lowest byte and alpha in the highest.
// With a white tint, {1, 0.5, 0, 0.5} becomes 0x80004080.
uint32_t Canvas::packed(const Colour& colour) const {
    float a = std::clamp(colour.a * tint.a, 0.f, 1.f) * 255;
    auto channel = [&](float share) { return static_cast<uint32_t>(std::clamp(share, 0.f, 1.f) * a + 0.5f); };
    return channel(colour.r * tint.r) | channel(colour.g * tint.g) << 8 | channel(colour.b * tint.b) << 16 |
           static_cast<uint32_t>(a + 0.5f) << 24;
}

namespace {

// Goes round the box from its least corner; places and spots must both use this order, or the
// image would be twisted.
std::array<Vec2, 4> cornersOf(const Rect& box) { return {box.min, {box.max.x, box.min.y}, box.max, {box.min.x, box.max.y}}; }
std::array<Vec2, 4> cornersOf(const Rect& box, const Affine& place) {
    auto corners = cornersOf(box);
    for (Vec2& corner : corners) corner = place(corner);
    return corners;
}

// Compares only the box around the corners, so a turned quad just outside may pass, but one that
// is visible is never left out.
bool touches(const Rect& area, const std::array<Vec2, 4>& corners) {
    auto [a, b, c, d] = corners;
    return std::max({a.x, b.x, c.x, d.x}) >= area.min.x && std::min({a.x, b.x, c.x, d.x}) <= area.max.x &&
           std::max({a.y, b.y, c.y, d.y}) >= area.min.y && std::min({a.y, b.y, c.y, d.y}) <= area.max.y;
}

}  // namespace

bool Canvas::isSeen(const std::array<Vec2, 4>& corners) const { return touches(seen, corners); }

bool Canvas::isReady(PictureEntry& entry, const std::array<Vec2, 4>& corners, const Affine* place) {
    /// What is seen of it, and so much more of the view on each side.
    auto part = [&](float more) {
        // Only a large picture with a known place is loaded in parts; otherwise the whole of it is
        // asked for.
        if (!entry.isLarge || !place) return entry.box;
        Vec2 margin = seen.size() * more;
        Rect near = place->inverse().around({seen.min - margin, seen.max + margin});
        return Rect{entry.box.nearest(near.min), entry.box.nearest(near.max)};
    };
    // Nothing is drawn in this mode: the whole picture is requested, wherever it lies.
    if (onlyAsks) return pictures::prepare(entry, entry.box), false;
    if (!isSeen(corners)) {
        constexpr float margins = 0.18f;
        // What is just outside the view is made ready early, or marked as used in this scene if it
        // is there already.
        Vec2 margin = seen.size() * margins;
        if (touches({seen.min - margin, seen.max + margin}, corners))
            entry.image || entry.texture ? void(entry.usedIn = pictures::scene) : pictures::prepare(entry, part(margins));
        return false;
    }
    // Of the first look a little more is kept, so that small movements need no other one; who moves on is likely to go far.
    constexpr float first = 0.08f, soon = 0.04f, least = 0.01f, further = 0.3f;
    // With `waits` set, it goes on to `show` even when the part is not there yet.
    if (!waits && !pictures::isThere(entry, part(least))) {
        pictures::prepare(entry, part(entry.image ? further : first));
        isIncomplete = true;
        return false;
    }
    // The margins work in steps: with a view 10 wide, a first look asks for 0.8 more on each side,
    // a new part is requested once less than 0.4 is left, and drawing goes on while 0.1 is.
    pictures::show(entry, part(least));
    if (entry.isLarge && !pictures::isThere(entry, part(soon))) pictures::prepare(entry, part(further));
    return true;
}

void Canvas::add(const Quad& quad, uint32_t image) {
    // `first` and `count` are in quads, so 12 vertices already stored make `first` 3. This holds
    // only while every quad adds exactly four.
    auto kind = maskBit ? gpu::Command::mask : gpu::Command::quads;
    if (frame.commands.empty() || frame.commands.back().kind != kind || frame.commands.back().image != image ||
        frame.commands.back().clip != clip || frame.commands.back().bit != maskBit)
        frame.commands.push_back({.kind = kind,
                                  .clip = clip,
                                  .bit = maskBit,
                                  .image = image,
                                  .first = static_cast<uint32_t>(frame.vertices.size() / 4)});
    frame.commands.back().count++;
    for (int i = 0; i < 4; i++) frame.vertices.push_back({quad.corners[i], quad.spots[i], quad.colours[i]});
    // Masks leave no colour, so they do not enlarge the area that the layer has to bring back.
    if (maskBit || layers.empty()) return;
    for (Vec2 corner : quad.corners) touched = touched == Rect{} ? Rect{corner, corner} : touched.with({corner, corner});
}

void Canvas::picture(const Picture& picture, const Affine& place, const Colour& colour) {
    if (!picture) return;
    PictureEntry& entry = *picture.shared();
    // The corners below need the box, which is known only once the picture is measured.
    if (!entry.isMeasured) picture.box();
    Quad quad{cornersOf(entry.box, place)};
    if (!isReady(entry, quad.corners, &place)) return;
    // Read after `isReady`, which may change which part is held; corners and spots must both
    // describe that same part.
    if (entry.isLarge) quad.corners = cornersOf(entry.held, place);
    quad.spots = cornersOf({entry.low, entry.high});
    uint32_t tone = packed(colour);
    quad.colours = {tone, tone, tone, tone};
    isOnPage = entry.page >= 0;
    add(quad, entry.image);
}

void Canvas::part(const Picture& picture, const Rect& shares, const Rect& box, const Affine& place, const Colour& colour) {
    piece(picture, cornersOf(box, place), cornersOf(shares), colour);
}

void Canvas::piece(const Picture& picture, const std::array<Vec2, 4>& corners, const std::array<Vec2, 4>& spots,
                   const Colour& colour) {
    // No place is passed on, so even a large picture is asked for as a whole.
    if (!picture || !isReady(*picture.shared(), corners)) return;
    const PictureEntry& entry = *picture.shared();
    uint32_t tone = packed(colour);
    Quad quad{corners, {}, {tone, tone, tone, tone}};
    // Shares run from 0 to 1 across the picture, and are mapped to where it lies in its image.
    for (int i = 0; i < 4; i++) quad.spots[i] = entry.low + (entry.high - entry.low) * spots[i];
    isOnPage = entry.page >= 0;
    add(quad, entry.image);
}

void Canvas::area(const std::array<Vec2, 4>& corners, const std::array<Colour, 4>& colours) {
    if (!isSeen(corners)) return;
    // A plain area takes the white spot of the page used last, so it can join the command before
    // it instead of starting a new one.
    uint32_t image = isOnPage && !frame.commands.empty() ? frame.commands.back().image : 0;
    if (!image) image = pictures::anyPage();
    isOnPage = true;
    add({corners,
         {pictures::white, pictures::white, pictures::white, pictures::white},
         {packed(colours[0]), packed(colours[1]), packed(colours[2]), packed(colours[3])}},
        image);
}

void Canvas::cover(const gpu::Image& image, const Rect& spots, const Rect& box, const Affine& place, const Colour& colour) {
    Quad quad{cornersOf(box, place), cornersOf(spots)};
    if (!isSeen(quad.corners)) return;
    uint32_t tone = packed(colour);
    quad.colours = {tone, tone, tone, tone};
    // This image is no page and has no white spot to offer, so the next `area` must not borrow it.
    isOnPage = false;
    add(quad, image.id);
}

// ---- Layers

void Canvas::aimAt(const gpu::Aim& next) {
    // Commands name their aim by index, which lets `closeLayer` still change the aim after they
    // were recorded.
    aim = frame.aims.size();
    frame.aims.push_back(next);
    frame.commands.push_back({.kind = gpu::Command::aim, .first = static_cast<uint32_t>(aim)});
}

namespace {

/// Stands for the framebuffer of a layer that is still open: only then is it known how large its image has to be.
constexpr uint32_t openLayers = 1u << 31;

/// Larger than it was, if need be; what comes and goes at its edges does not change its size all the time.
void makeFit(gpu::Surface& surface, int width, int height, std::vector<gpu::Surface>& outgrown) {
    constexpr int step = 64;
    // Rounds up to steps of 64, and at least to one: 65 becomes 128, and 0 becomes 64.
    auto stepped = [](int size) { return std::max(1, (size + step - 1) / step) * step; };
    if (surface.framebuffer && surface.image.width >= width && surface.image.height >= height) return;
    gpu::Surface larger(std::max(surface.image.width, stepped(width)), std::max(surface.image.height, stepped(height)), false);
    // Earlier commands of the frame may still name the old surface, so it is kept rather than
    // destroyed here.
    if (surface.framebuffer) outgrown.push_back(std::move(surface));
    surface = std::move(larger);
}

}  // namespace

void Canvas::openLayer() {
    gpu::Aim next = frame.aims[aim];
    // The depth is added so that aims of nested open layers can be told apart.
    next.framebuffer = openLayers + static_cast<uint32_t>(layers.size());
    next.area.x = next.area.y = 0;
    next.clearsColour = true;
    next.clearsStencil = false;
    next.background = {0, 0, 0, 0};
    size_t outerAim = aim;
    aimAt(next);
    // The layer starts without clip or touched area; those of the outer one are kept to be put
    // back on closing.
    layers.push_back({aim, outerAim, std::exchange(clip, {}), std::exchange(touched, {})});
}

/// Brings what was drawn on the layer to where it belongs.
void Canvas::closeLayer(float alpha) {
    Layer layer = layers.back();
    layers.pop_back();
    // The outer area comes back before the final `add`, which then enlarges it by this layer's
    // quad if another layer is still open.
    Rect drawn = std::exchange(touched, layer.outerTouched);
    auto corners = cornersOf(drawn);

    // Its image holds only the part of the screen that was drawn on.
    const gpu::Aim whole = frame.aims[layer.aim];
    float width = static_cast<float>(whole.area.width), height = static_cast<float>(whole.area.height);
    // The view gives -1 to 1, so at a width of 800 the middle, 0, lands on pixel 400.
    auto toPixels = [&](Vec2 place) { return (whole.view(place) + Vec2{1, 1}) * Vec2{width / 2, height / 2}; };
    Rect box{toPixels(corners[0]), toPixels(corners[0])};
    for (Vec2 corner : corners) box = box.with({toPixels(corner), toPixels(corner)});
    // A margin takes in pixels that are only partly covered: from 10.4 to 20.6 it keeps 9 up to
    // 22, which is 13 wide.
    int left = static_cast<int>(std::clamp(box.min.x - 1, 0.f, width)),
        low = static_cast<int>(std::clamp(box.min.y - 1, 0.f, height));
    gpu::Area part{0, 0, static_cast<int>(std::clamp(box.max.x + 2, 0.f, width)) - left,
                   static_cast<int>(std::clamp(box.max.y + 2, 0.f, height)) - low};
    // One surface for each depth: layers that follow one another share it, as each is drawn back
    // before the next one opens.
    if (surfaces.size() <= layers.size()) surfaces.resize(layers.size() + 1);
    gpu::Surface& surface = surfaces[layers.size()];
    makeFit(surface, part.width, part.height, outgrown);
    for (size_t i = layer.aim; i < frame.aims.size(); i++) {
        gpu::Aim& own = frame.aims[i];
        if (own.framebuffer != whole.framebuffer) continue;
        own.framebuffer = surface.framebuffer;
        // Moves the drawn part to the corner of the smaller image without changing its scale.
        own.area.x = -left;
        own.area.y = -low;
        own.part = own.cleared = part;
        if (own.clearsStencil) surface.needStencil();
    }
    Quad quad{corners, {}, {}};
    for (int i = 0; i < 4; i++) {
        Vec2 pixel = toPixels(corners[i]) - Vec2{static_cast<float>(left), static_cast<float>(low)};
        // Divided by the size of the surface, not of the part, since the surface may be larger.
        quad.spots[i] = {pixel.x / static_cast<float>(surface.image.width), pixel.y / static_cast<float>(surface.image.height)};
    }

    gpu::Aim back = frame.aims[layer.outerAim];
    // The outer aim was cleared when it began; clearing again would wipe what it holds.
    back.clearsColour = back.clearsStencil = false;
    aimAt(back);
    clip = layer.outerClip;
    isOnPage = false;
    // Even an empty layer must get this far, so that its aims have a real framebuffer and drawing
    // goes back to the outer one.
    if (drawn == Rect{}) return;
    // The layer's colours already contain their alpha, so fading scales all four bytes alike: 0.5
    // gives 0x80808080.
    uint32_t tone = static_cast<uint32_t>(std::clamp(alpha, 0.f, 1.f) * 255 + 0.5f) * 0x01010101u;
    quad.colours = {tone, tone, tone, tone};
    add(quad, surface.image.id);
}
