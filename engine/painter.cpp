/*
 * Turns the sorted draw list into one gpu::Frame for all cameras painted in it. complete runs the
 * paint callback once or twice on a shared Canvas; paint sets that canvas up for a view and walks
 * the list with a stack of levels that follows the nesting of groups. Windows and masks are drawn
 * into bits of the stencil: usedBits says which are taken, dirtyBits which must be wiped before
 * they serve again. There is one Painter, so a frame must be drawn before the next is begun.
 */
#include <algorithm>
#include <climits>
#include <optional>

#include "engine/draw_list.h"
#include "engine/log.h"
#include "engine/picture_store.h"
#include "engine/texture_data.h"
#include "engine/tree.h"

/// Goes through the draw list for one camera after the other and puts everything on the canvas.
class Painter {
public:
    struct View {
        Vec2 position;
        float turn = 0, size = 5;
        Colour background{0.65f, 0.87f, 0.98f};
        const std::vector<std::string>* groups = nullptr;

        View() = default;
        explicit View(const Camera& camera)
            : position(camera.position()),
              turn(camera.object().turn()),
              size(camera.reach()),
              background(camera.background),
              groups(&camera.groups) {}
    };

    /// Pictures that are not there yet are asked for in a first pass, so that they are read side by side, and waited for in
    /// a second one.
    template <class Paint>
    const gpu::Frame& complete(Paint&& paintAll) {
        for (bool waits : {false, true}) {
            canvas.frame.clear();
            canvas.outgrown.clear();
            canvas.waits = waits;
            canvas.isIncomplete = false;
            paintAll();
            pictures::readWanted();
            if (!canvas.isIncomplete) break;
            // The frame so far is thrown away and painted anew, so no command in it needs the
            // pictures that go here.
            if (!waits) pictures::forgetFormer();
        }
        forgetUnusedLayer();
        return canvas.frame;
    }
    void paint(const View& view, uint32_t framebuffer, const gpu::Area& area);
    void readAhead(const Object& object);
    void forgetLayers() { canvas.surfaces.clear(); }

private:
    /// A group that is being drawn; the first one is the whole list.
    struct Level {
        const Group* group = nullptr;
        gpu::Clip clip;        ///< for all in it
        uint8_t usedBits = 0;  ///< of the stencil, by this level and those around
        uint8_t maskBit = 0;   ///< holds the masks that count for what was drawn last
        // Bit i stands for mask i of the draw list; it means nothing while maskBit is 0.
        uint64_t maskSet = 0;
        bool isHidden = false;
        Colour tint;

        bool isLayer = false;  ///< fades as one
        uint8_t outerDirtyBits = 0;
    };

    bool isFor(const View& view, const Object& object) const;
    void forgetUnusedLayer();
    void enter(const Group* group);
    void open(const Group& group);
    void close();
    std::optional<gpu::Clip> clipFor(const Visual& visual, const DrawPlace& place);
    uint8_t takeBit(Level& level);
    void forget(uint8_t bit);

    Canvas canvas;
    std::vector<Level> levels;
    std::vector<std::string> claimed;  ///< groups that only some cameras show
    uint8_t dirtyBits = 0;             ///< those of the present aim that were drawn on
    int unusedFor = 0;                 ///< frames that did without the innermost layer
};

namespace {

Painter& painter() {
    static auto* one = new Painter;  // may hold images when the program ends
    return *one;
}

const bool isWatchingScenes = [] {
    game::at(game::Phase::closed, [] { painter().forgetLayers(); });
    return true;
}();

}  // namespace

/// Each can take as much memory as the screen, and most scenes fade only now and then.
void Painter::forgetUnusedLayer() {
    constexpr int soon = 30;
    if (canvas.surfaces.empty()) return;
    // Looks at the last surface alone. Of two idle layers the second goes after 30 frames and the
    // first after 30 more, as the count starts again.
    uint32_t layer = canvas.surfaces.back().framebuffer;
    bool isUsed = std::ranges::any_of(canvas.frame.aims, [&](auto& aim) { return aim.framebuffer == layer; });
    unusedFor = isUsed ? 0 : unusedFor + 1;
    if (unusedFor < soon) return;
    canvas.surfaces.pop_back();
    unusedFor = 0;
}

// A camera that names groups shows just those. Any other view shows what no drawing camera has
// claimed.
bool Painter::isFor(const View& view, const Object& object) const {
    auto names = [&](const std::vector<std::string>& groups) {
        return std::find(groups.begin(), groups.end(), object.wholeGroup()) != groups.end();
    };
    if (view.groups && !view.groups->empty()) return names(*view.groups);
    return claimed.empty() || !names(claimed);
}

void Painter::paint(const View& view, uint32_t framebuffer, const gpu::Area& area) {
    float aspect = static_cast<float>(area.width) / static_cast<float>(area.height);
    // Puts the camera at 0, turns the world back and scales the view to -1 to 1 both ways. Size 5
    // on 1600 by 800 pixels has aspect 2: x spans -10 to 10, y spans -5 to 5, and pixelSize is
    // 0.0125.
    Affine toScreen = Affine{1 / (view.size * aspect), 0, 0, 1 / view.size} * Affine::of({}, -view.turn, {1, 1}) *
                      Affine{1, 0, 0, 1, -view.position.x, -view.position.y};
    canvas.seen = toScreen.inverse().around({{-1, -1}, {1, 1}});
    canvas.pixelSize = 2 * view.size / static_cast<float>(area.height);
    canvas.touched = {};
    canvas.tint = {};
    canvas.clip = {};
    canvas.isOnPage = false;

    canvas.aimAt({framebuffer, area, toScreen, view.background.a > 0, false, view.background, area, area});
    dirtyBits = 0;
    claimed.clear();
    for (Camera* camera : allCameras())
        if (camera->isDrawing()) claimed.insert(claimed.end(), camera->groups.begin(), camera->groups.end());

    levels.assign(1, {});
    for (auto& [place, visual, panel] : DrawList::all().sorted()) {
        const Object& object = visual->object();
        if (visual->colour.a <= 0 || object.isLeaving() || object.scene().isAside || !isFor(view, object)) continue;
        if (place.group != levels.back().group) enter(place.group);
        // A hidden group is opened all the same, so that its visuals find their level and are
        // passed over here.
        if (levels.back().isHidden) continue;
        if (visual->masked == Masked::always)
            canvas.clip = levels.back().clip;
        else if (auto clip = clipFor(*visual, place))
            canvas.clip = *clip;
        else
            continue;
        guarded(visual, [&] { visual->draw(canvas); });
    }
    // Without this a layer still open at the end of the list would never be laid down.
    enter(nullptr);
}

void Painter::readAhead(const Object& object) {
    canvas.onlyAsks = true;
    for (auto& visual : object.allBelow<Visual>()) guarded(visual.get(), [&] { visual->draw(canvas); });
    canvas.onlyAsks = false;
    pictures::readWanted();
}

// ---- Groups

void Painter::enter(const Group* group) {
    auto isOpen = [&](const Group* wanted) {
        return std::any_of(levels.begin(), levels.end(), [&](auto& level) { return level.group == wanted; });
    };
    // The innermost open group around the new one. From a > b > c to a > d it is a: c and b close,
    // then d opens. The search ends at null at the latest, the group of the first level.
    const Group* common = group;
    while (!isOpen(common)) common = common->outer;
    while (levels.back().group != common) close();
    while (levels.back().group != group) {
        const Group* next = group;
        while (next->outer != levels.back().group) next = next->outer;
        open(*next);
    }
}

// The level starts as a copy of the outer one and so inherits clip, tint and isHidden. Until the
// push at the end levels.back() is the outer level, so clipFor holds the group against the masks
// out there.
void Painter::open(const Group& group) {
    Level level = levels.back();
    level.group = &group;
    level.maskBit = 0;
    level.isLayer = false;
    if (group.colour.a <= 0) level.isHidden = true;
    if (!level.isHidden) {
        if (auto clip = clipFor(group, group.listed))
            level.clip = *clip;
        else
            level.isHidden = true;
        level.usedBits = levels.back().usedBits;  // it may have got one for its masks
    }
    if (!level.isHidden && group.window != Vec2{})
        if (uint8_t bit = takeBit(level)) {
            const Affine& world = group.object().world();
            Vec2 half = group.window / 2;
            canvas.maskBit = bit;
            canvas.area({world(-half), world({half.x, -half.y}), world(half), world({-half.x, half.y})}, Colour{0, 0, 0, 0});
            canvas.maskBit = 0;
            level.clip.tested |= bit;
            level.clip.wanted |= bit;
        }
    level.tint = level.tint * group.colour.faded(1);
    // Overlapping parts would show through each other if each faded alone, so they share a layer
    // that close lays down with the group's alpha. The layer is an aim of its own, so its bits and
    // clip begin afresh; the outer clip goes to the canvas before openLayer, as it is for the
    // layer as a whole.
    if (!level.isHidden && group.colour.a < 1) {
        level.isLayer = true;
        level.outerDirtyBits = std::exchange(dirtyBits, 0);
        level.usedBits = 0;
        canvas.clip = std::exchange(level.clip, {});
        canvas.openLayer();
    }
    canvas.tint = level.tint;
    levels.push_back(level);
}

// The pop frees the level's bits, since the outer usedBits never had them. Without a layer they
// stay in dirtyBits, so that the next taker wipes them.
void Painter::close() {
    Level level = levels.back();
    levels.pop_back();
    canvas.tint = levels.back().tint;
    if (!level.isLayer) return;
    canvas.closeLayer(level.group->colour.a);
    dirtyBits = level.outerDirtyBits;
}

// ---- Masks

uint8_t Painter::takeBit(Level& level) {
    // Takes the lowest free bit: with usedBits 5 that is 2. The result is 0 when all eight are
    // taken.
    for (int bit = 1; bit < 256; bit *= 2)
        if (!(level.usedBits & bit)) {
            level.usedBits |= bit;
            forget(static_cast<uint8_t>(bit));
            return static_cast<uint8_t>(bit);
        }
    return 0;
}

// Empties a bit at this point of the order. The first one in an aim only flags the aim to begin
// with a clear stencil, which does for all bits not drawn on yet. If two windows side by side both
// take bit 1, the second needs the command.
void Painter::forget(uint8_t bit) {
    if (!dirtyBits) canvas.frame.aims[canvas.aim].clearsStencil = true;
    if (dirtyBits & bit) canvas.frame.commands.push_back({.kind = gpu::Command::forgetMask, .bit = bit});
    dirtyBits |= bit;
}

/// None where nothing of the visual is left.
std::optional<gpu::Clip> Painter::clipFor(const Visual& visual, const DrawPlace& place) {
    Level& level = levels.back();
    if (visual.masked == Masked::always) return level.clip;
    auto& masks = DrawList::all().allMasks();
    ListPlace here;
    here.layer.index = place.layer;
    here.order = place.order;
    uint64_t set = 0;
    // A mask counts if the place lies in its range, both ends included, and it belongs to the
    // level's own group.
    for (size_t i = 0; i < masks.size() && i < 64; i++) {
        const Mask& mask = *masks[i];
        if (mask.from <= here && here <= mask.to && takesPart(mask.object()) &&
            DrawList::all().around(mask.object()).group == level.group)
            set |= uint64_t(1) << i;
    }
    bool isInside = visual.masked == Masked::inside;
    if (!set) return isInside ? std::nullopt : std::optional(level.clip);
    // While the set stays the same the bit still holds the right shapes. Another set wipes the bit
    // and draws its masks into it, all into one, so that they count as a single shape.
    if (!level.maskBit || level.maskSet != set) {
        if (level.maskBit)
            forget(level.maskBit);
        else
            level.maskBit = takeBit(level);
        level.maskSet = set;
        canvas.maskBit = level.maskBit;
        canvas.tint = {};
        for (size_t i = 0; i < masks.size() && i < 64; i++)
            if (set >> i & 1) guarded(masks[i], [&] { masks[i]->draw(canvas); });
        canvas.maskBit = 0;
        canvas.tint = level.tint;
    }
    // With a window on bit 1 and masks on bit 2, inside gives tested 3 and wanted 3. Outside gives
    // tested 3 and wanted 1, so it shows where the mask bit is clear.
    gpu::Clip clip = level.clip;
    clip.tested |= level.maskBit;
    if (isInside) clip.wanted |= level.maskBit;
    return clip;
}

// ---- All cameras

namespace {

void paintCameras(Painter& painter, uint32_t framebuffer, const gpu::Area& area) {
    // Targets come first, so that their textures are painted before a camera on the screen shows
    // them.
    for (Camera* camera : allCameras())
        if (camera->target && camera->isDrawing())
            painter.paint(Painter::View(*camera), camera->target.shared().target().framebuffer,
                          {0, 0, camera->target.width(), camera->target.height()});
    bool isFirst = true;
    for (Camera* camera : allCameras()) {
        if (camera->target || !camera->isDrawing()) continue;
        Painter::View view(*camera);
        // The first background is opaque, so nothing older shines through; later cameras keep
        // their own and can lie over it.
        if (isFirst) view.background.a = 1;
        isFirst = false;
        auto& part = camera->viewport;
        // Edges are rounded, not widths, so neighbours meet without a gap: two halves of 101
        // pixels become 51 and 50.
        int left = int(part.x * float(area.width) + 0.5f), low = int(part.y * float(area.height) + 0.5f);
        painter.paint(view, framebuffer,
                      {area.x + left, area.y + low, int((part.x + part.width) * float(area.width) + 0.5f) - left,
                       int((part.y + part.height) * float(area.height) + 0.5f) - low});
    }
    if (isFirst) painter.paint({}, framebuffer, area);
}

}  // namespace

const gpu::Frame& paintScenes(uint32_t framebuffer, const gpu::Area& area) {
    gpu::need();
    pictures::takePrepared();
    Painter& painter = ::painter();
    return painter.complete([&] { paintCameras(painter, framebuffer, area); });
}

void drawScenes(uint32_t framebuffer, const gpu::Area& area) {
    gpu::draw(paintScenes(framebuffer, area));
    // Has to follow the drawing, as the frame names images that may be freed here.
    pictures::forgetUnused();
}

bool drawScenes(uint32_t framebuffer, const gpu::Area& area, KeptScreen& kept) {
    bool isNew = kept.draw(paintScenes(framebuffer, area), framebuffer, area);
    pictures::forgetUnused();
    return isNew;
}

void readAhead(Ref<Object> object) {
    if (gpu::isOpen()) painter().readAhead(*object);
}

// Paints this one camera, without asking whether it is drawing. The shared frame is drawn before
// the return, so the picture is already filled.
Texture photograph(const Camera& camera, int width, int height) {
    gpu::need();
    Texture picture(width, height);
    Painter& painter = ::painter();
    auto paint = [&] { painter.paint(Painter::View(camera), picture.shared().target().framebuffer, {0, 0, width, height}); };
    gpu::draw(painter.complete(paint));
    return picture;
}
