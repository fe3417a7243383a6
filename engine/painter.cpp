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
              size(camera.size),
              background(camera.background),
              groups(&camera.groups) {}
    };

    void begin() { canvas.frame.clear(); }
    void paint(const View& view, uint32_t framebuffer, const gpu::Area& area);
    void finish() { gpu::draw(canvas.frame); }
    void forgetLayers() { layers.clear(); }

private:
    /// A group that is being drawn; the first one is the whole list.
    struct Level {
        const Group* group = nullptr;
        gpu::Clip clip;         ///< for all in it
        uint8_t usedBits = 0;   ///< of the stencil, by this level and those around
        uint8_t maskBit = 0;    ///< holds the masks that count for what was drawn last
        uint64_t maskSet = 0;
        bool isHidden = false;
        Colour tint;

        // Where it fades as one, it is drawn on a layer of its own.
        bool isLayer = false;
        size_t aim = 0, outerAim = 0;
        gpu::Clip outerClip;
        uint8_t outerDirtyBits = 0;
        Rect outerTouched;
    };

    bool isFor(const View& view, const Object& object) const;
    void enter(const Group* group);
    void open(const Group& group);
    void openLayer(Level& level);
    void close();
    std::optional<gpu::Clip> clipFor(const Visual& visual, const DrawPlace& place);
    uint8_t takeBit(Level& level);
    void forget(uint8_t bit);
    Affine toView() const;

    Canvas canvas;
    std::vector<Level> levels;
    std::vector<gpu::Surface> layers;
    std::vector<std::string> claimed;  ///< groups that only some cameras show
    uint8_t dirtyBits = 0;             ///< those of the present aim that were drawn on
    size_t aim = 0;
    size_t layerDepth = 0;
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

bool Painter::isFor(const View& view, const Object& object) const {
    auto names = [&](const std::vector<std::string>& groups) {
        return std::find(groups.begin(), groups.end(), object.wholeGroup()) != groups.end();
    };
    if (view.groups && !view.groups->empty()) return names(*view.groups);
    return claimed.empty() || !names(claimed);
}

void Painter::paint(const View& view, uint32_t framebuffer, const gpu::Area& area) {
    float aspect = static_cast<float>(area.width) / static_cast<float>(area.height);
    Affine toScreen = Affine{1 / (view.size * aspect), 0, 0, 1 / view.size} * Affine::of({}, -view.turn, {1, 1}) *
                      Affine{1, 0, 0, 1, -view.position.x, -view.position.y};
    canvas.seen = toScreen.inverse().around({{-1, -1}, {1, 1}});
    canvas.pixelSize = 2 * view.size / static_cast<float>(area.height);
    canvas.touched = {};
    canvas.tint = {};
    canvas.clip = {};
    canvas.isOnPage = canvas.isMeasuring = false;

    aim = canvas.frame.aims.size();
    canvas.frame.aims.push_back({framebuffer, area, toScreen, view.background.a > 0, true, view.background, area});
    canvas.frame.commands.push_back({.kind = gpu::Command::aim, .first = static_cast<uint32_t>(aim)});
    dirtyBits = 0;
    layerDepth = 0;
    claimed.clear();
    for (Camera* camera : allCameras())
        if (camera->isDrawing()) claimed.insert(claimed.end(), camera->groups.begin(), camera->groups.end());

    levels.assign(1, {});
    for (auto& [place, visual, panel] : DrawList::all().sorted()) {
        const Object& object = visual->object();
        if (visual->colour.a <= 0 || object.isLeaving() || object.scene().isAside || !isFor(view, object)) continue;
        if (place.group != levels.back().group) enter(place.group);
        if (levels.back().isHidden) continue;
        if (visual->masked == Masked::always)
            canvas.clip = levels.back().clip;
        else if (auto clip = clipFor(*visual, place))
            canvas.clip = *clip;
        else
            continue;
        guarded(visual, [&] { visual->draw(canvas); });
    }
    enter(nullptr);
}

// ---- Groups

void Painter::enter(const Group* group) {
    auto isOpen = [&](const Group* wanted) {
        return std::any_of(levels.begin(), levels.end(), [&](auto& level) { return level.group == wanted; });
    };
    const Group* common = group;
    while (!isOpen(common)) common = common->outer;
    while (levels.back().group != common) close();
    while (levels.back().group != group) {
        const Group* next = group;
        while (next->outer != levels.back().group) next = next->outer;
        open(*next);
    }
}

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
    if (!level.isHidden && group.colour.a < 1) openLayer(level);
    canvas.tint = level.tint;
    levels.push_back(level);
}

void Painter::openLayer(Level& level) {
    gpu::Aim next = canvas.frame.aims[aim];
    if (layers.size() <= layerDepth) layers.emplace_back();
    auto& surface = layers[layerDepth];
    if (surface.image.width < next.area.width || surface.image.height < next.area.height)
        surface = gpu::Surface(std::max(surface.image.width, next.area.width), std::max(surface.image.height, next.area.height));
    layerDepth++;
    next.framebuffer = surface.framebuffer;
    next.area.x = next.area.y = 0;
    next.clearsColour = next.clearsStencil = true;
    next.background = {0, 0, 0, 0};

    level.isLayer = true;
    level.outerAim = std::exchange(aim, canvas.frame.aims.size());
    level.aim = aim;
    level.outerClip = std::exchange(level.clip, {});
    level.outerDirtyBits = std::exchange(dirtyBits, 0);
    level.usedBits = 0;
    level.outerTouched = std::exchange(canvas.touched, {});
    canvas.isMeasuring = true;
    canvas.frame.aims.push_back(next);
    canvas.frame.commands.push_back({.kind = gpu::Command::aim, .first = static_cast<uint32_t>(aim)});
}

/// What was drawn on a layer comes to where it belongs.
void Painter::close() {
    Level level = levels.back();
    levels.pop_back();
    canvas.tint = levels.back().tint;
    if (!level.isLayer) return;
    auto& frame = canvas.frame;
    auto& image = layers[--layerDepth].image;
    canvas.isMeasuring = layerDepth > 0;
    Rect touched = std::exchange(canvas.touched, level.outerTouched);
    aim = level.outerAim;
    dirtyBits = level.outerDirtyBits;

    // Only the part that was touched had to be cleared.
    gpu::Aim& own = frame.aims[level.aim];
    std::array<Vec2, 4> corners{touched.min, Vec2{touched.max.x, touched.min.y}, touched.max, Vec2{touched.min.x, touched.max.y}};
    std::array<Vec2, 4> pixels;
    Rect box;
    for (int i = 0; i < 4; i++) {
        Vec2 at = own.view(corners[i]);
        pixels[i] = {(at.x + 1) / 2 * float(own.area.width), (at.y + 1) / 2 * float(own.area.height)};
        box = i ? box.with({pixels[i], pixels[i]}) : Rect{pixels[i], pixels[i]};
    }
    int left = std::clamp(int(box.min.x) - 1, 0, own.area.width), low = std::clamp(int(box.min.y) - 1, 0, own.area.height);
    own.cleared = {left, low, std::clamp(int(box.max.x) + 2, 0, own.area.width) - left,
                   std::clamp(int(box.max.y) + 2, 0, own.area.height) - low};

    gpu::Aim back = frame.aims[aim];
    back.clearsColour = back.clearsStencil = false;
    frame.commands.push_back({.kind = gpu::Command::aim, .first = static_cast<uint32_t>(frame.aims.size())});
    frame.aims.push_back(back);
    if (touched == Rect{}) return;
    canvas.clip = level.outerClip;
    canvas.isOnPage = false;
    canvas.tint = {};
    uint32_t tone = canvas.packed({1, 1, 1, level.group->colour.a});
    Canvas::Quad quad{corners, {}, {tone, tone, tone, tone}};
    for (int i = 0; i < 4; i++) quad.spots[i] = {pixels[i].x / float(image.width), pixels[i].y / float(image.height)};
    canvas.add(quad, image.id, false);
    canvas.tint = levels.back().tint;
}

// ---- Masks

uint8_t Painter::takeBit(Level& level) {
    for (int bit = 1; bit < 256; bit *= 2)
        if (!(level.usedBits & bit)) {
            level.usedBits |= bit;
            forget(static_cast<uint8_t>(bit));
            return static_cast<uint8_t>(bit);
        }
    return 0;
}

void Painter::forget(uint8_t bit) {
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
    for (size_t i = 0; i < masks.size() && i < 64; i++) {
        const Mask& mask = *masks[i];
        if (mask.from <= here && here <= mask.to && takesPart(mask.object()) &&
            DrawList::all().around(mask.object()).group == level.group)
            set |= uint64_t(1) << i;
    }
    bool isInside = visual.masked == Masked::inside;
    if (!set) return isInside ? std::nullopt : std::optional(level.clip);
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
    gpu::Clip clip = level.clip;
    clip.tested |= level.maskBit;
    if (isInside) clip.wanted |= level.maskBit;
    return clip;
}

// ---- All cameras

void drawScenes(uint32_t framebuffer, const gpu::Area& area) {
    gpu::need();
    pictures::takePrepared();
    Painter& painter = ::painter();
    painter.begin();
    for (Camera* camera : allCameras())
        if (camera->target && camera->isDrawing())
            painter.paint(Painter::View(*camera), camera->target.shared().target().framebuffer,
                          {0, 0, camera->target.width(), camera->target.height()});
    bool isFirst = true;
    for (Camera* camera : allCameras()) {
        if (camera->target || !camera->isDrawing()) continue;
        Painter::View view(*camera);
        if (isFirst) view.background.a = 1;
        isFirst = false;
        auto& part = camera->viewport;
        int left = int(part.x * float(area.width) + 0.5f), low = int(part.y * float(area.height) + 0.5f);
        painter.paint(view, framebuffer,
                      {area.x + left, area.y + low, int((part.x + part.width) * float(area.width) + 0.5f) - left,
                       int((part.y + part.height) * float(area.height) + 0.5f) - low});
    }
    if (isFirst) painter.paint({}, framebuffer, area);
    painter.finish();
    pictures::forgetUnused();
}

Texture photograph(const Camera& camera, int width, int height) {
    gpu::need();
    Texture picture(width, height);
    Painter& painter = ::painter();
    painter.begin();
    painter.paint(Painter::View(camera), picture.shared().target().framebuffer, {0, 0, width, height});
    painter.finish();
    return picture;
}
