#include "engine/kept_screen.h"

#include <algorithm>
#include <cstring>
#include <unordered_map>
#include <utility>

namespace {

/// A step that has rested for so many frames is likely to go on.
constexpr uint32_t longRest = 20;
/// After so many restless frames the kept pictures give back their memory.
constexpr int longUnrest = 300;
/// So many steps can come or go at once, and those after them are still known again.
constexpr size_t farthest = 64;

/// `data` are whole words of 8 bytes.
uint64_t mixed(uint64_t sum, const void* data, size_t size) {
    for (size_t i = 0; i < size; i += 8) {
        uint64_t word;
        std::memcpy(&word, static_cast<const char*>(data) + i, 8);
        sum = (sum ^ word) * 0x9e3779b97f4a7c15;
        sum ^= sum >> 32;
    }
    return sum;
}

/// Where four corners come to lie in the aim's area, with one more pixel on each side, whichever way they are rounded.
gpu::Area areaOf(const gpu::Vertex* corners, const gpu::Aim& aim) {
    Vec2 first = aim.view(corners[0].place);
    Rect box{first, first};
    for (int i = 1; i < 4; i++) {
        Vec2 place = aim.view(corners[i].place);
        box = box.with({place, place});
    }
    auto pixel = [](float share, int size) {
        return static_cast<int>(std::clamp((share + 1) / 2, -1.f, 2.f) * static_cast<float>(size));
    };
    int left = pixel(box.min.x, aim.area.width) - 1, low = pixel(box.min.y, aim.area.height) - 1;
    return {left, low, pixel(box.max.x, aim.area.width) + 2 - left, pixel(box.max.y, aim.area.height) + 2 - low};
}

}  // namespace

KeptScreen::Box KeptScreen::Box::within(const Box& other) const {
    return {std::max(left, other.left), std::max(low, other.low), std::min(right, other.right), std::min(high, other.high)};
}

KeptScreen::Box KeptScreen::Box::with(const Box& other) const {
    if (isEmpty()) return other;
    return {std::min(left, other.left), std::min(low, other.low), std::max(right, other.right), std::max(high, other.high)};
}

void KeptScreen::forget() {
    former.clear();
    isWhole = false;
    kept = 0;
}

bool KeptScreen::draw(const gpu::Frame& next, uint32_t framebuffer, const gpu::Area& place) {
    frame = &next;
    screen = framebuffer;
    if (place != area) {
        forget();
        area = place;
        cellSide = std::max(32, area.height / 8 / 32 * 32);  // smaller ones are more work than the pixels they save
        columns = (area.x + area.width + cellSide - 1) / cellSide;
        rows = (area.y + area.height + cellSide - 1) / cellSide;
        whole = {};
        behind = {};
    }
    read();
    compare();

    made.clear();
    made.vertices = frame->vertices;
    made.aims = frame->aims;
    made.commands.assign(frame->commands.data(), frame->commands.data() + begin);
    auto parts = changedParts();
    size_t all = pixelsOf(area), changed = 0;
    for (auto& part : parts) changed += pixelsOf(part);
    // The last frame has to be copied, which costs as much as a picture of the screen's size. Where something is kept behind,
    // that would be copied otherwise; now only its changed parts are.
    double share = static_cast<double>(changed) / static_cast<double>(all);
    double spared = static_cast<double>(pixelsOf(kept, steps.size())) * (1 - share);
    double copied = showsParts ? 0 : static_cast<double>(kept ? changed : all);
    bool isLittle = share < 0.6 && spared > copied;
    if (changed) calm = isLittle ? std::max(calm, 0) + 1 : std::min(calm, 0) - 1;
    // Not at once: to make them again costs a long frame.
    if (calm < -longUnrest) whole = {};
    if (calm < -longUnrest && !kept) behind = {};
    if (changed) {
        keepMore();
        // Where nearly everything moves, as on a journey, another copy would only cost.
        bool usesWhole = !showsParts && isLittle && (isWhole || calm > 2);
        if (usesWhole) makeReady(whole);
        uint32_t to = usesWhole ? whole.framebuffer : screen;
        if (!isWhole || !isLittle) parts = {area};
        if (kept)
            for (auto& part : parts) copy(behind.framebuffer, to, part);
        for (auto& part : parts) add(to, part, kept, steps.size());
        if (usesWhole) copy(to, screen, area);
        isWhole = usesWhole || showsParts;
        usesWhole ? drawn.assign(1, area) : drawn.assign(parts.begin(), parts.end());
    }
    gpu::draw(made);
    std::swap(steps, former);
    return changed;
}

// ---- What has changed

void KeptScreen::read() {
    steps.clear();
    begin = frame->commands.size();
    hasMasks = false;
    const gpu::Aim* aim = nullptr;
    int x = 0, y = 0;  // from the framebuffer to the screen
    bool isLayer = false, isLayerOpen = false;
    uint64_t aimLook = 0;
    for (size_t i = 0; i < frame->commands.size(); i++) {
        const gpu::Command& command = frame->commands[i];
        if (command.kind == gpu::Command::aim) {
            aim = &frame->aims[command.first];
            isLayer = aim->framebuffer != screen;
            if (!isLayer) begin = std::min(begin, i);
            if (i < begin) continue;
            if (!isLayer) {
                x = aim->area.x;
                y = aim->area.y;
            }
            int32_t place[]{
                x, y, aim->area.width, aim->area.height, isLayer, static_cast<int32_t>(isLayer ? aim->framebuffer : 0)};
            aimLook = mixed(mixed(1, &aim->view, sizeof aim->view), place, sizeof place);
            if (!isLayer && aim->clearsColour)
                steps.push_back({mixed(aimLook, &aim->background, sizeof aim->background), aim->area, !isLayerOpen});
            else
                steps.push_back({aimLook, {}, !isLayerOpen});
            if (isLayer) isLayerOpen = true;
            continue;
        }
        if (i < begin) continue;
        hasMasks = hasMasks || command.clip.tested || command.kind == gpu::Command::mask;
        uint32_t state[]{command.kind, command.clip.tested, command.clip.wanted, command.bit, command.image, 0};
        uint64_t look = mixed(aimLook, state, sizeof state);
        if (command.kind == gpu::Command::forgetMask)
            steps.push_back({look, Box(x, y, x + aim->area.width, y + aim->area.height), !isLayerOpen});
        for (uint32_t quad = command.first; quad < command.first + command.count; quad++) {
            const gpu::Vertex* corners = &frame->vertices[size_t(quad) * 4];
            Box box = Box(areaOf(corners, *aim)).within({0, 0, aim->area.width, aim->area.height});
            steps.push_back({mixed(look, corners, 4 * sizeof *corners), box.moved(x, y), !isLayerOpen});
            if (!isLayer) isLayerOpen = false;  // this was the layer
        }
    }
}

/// Steps that come again in their old order look as before, except where others came, went or changed.
void KeptScreen::compare() {
    cells.assign(size_t(columns) * rows, {});
    if (former.empty()) change(area);
    size_t now = 0, then = 0, firstChange = SIZE_MAX;
    auto come = [&](size_t count) {
        while (count--) change(steps[now++].box);
    };
    auto go = [&](size_t count) {
        while (count--) change(former[then++].box);
    };
    auto isKnown = [&](size_t now, size_t then) {
        return now < steps.size() && then < former.size() && steps[now].look == former[then].look;
    };
    while (now < steps.size() || then < former.size()) {
        if (isKnown(now, then)) {
            steps[now++].rested = former[then++].rested + 1;
            continue;
        }
        firstChange = std::min(firstChange, now);
        size_t away = 1;
        while (away < farthest && !isKnown(now + away, then) && !isKnown(now, then + away)) away++;
        if (isKnown(now + away, then))
            come(away);
        else if (isKnown(now, then + away))
            go(away);
        else {
            come(now < steps.size());
            go(then < former.size());
        }
    }
    if (firstChange < kept) kept = 0;
    findPainted();
}

/// What was painted into pictures in place changes nothing that `compare` sees.
void KeptScreen::findPainted() {
    auto painted = gpu::takePainted();
    if (painted.empty()) return;
    size_t step = 0;
    for (size_t i = begin; i < frame->commands.size(); i++) {
        const gpu::Command& command = frame->commands[i];
        auto found = painted.find(command.image);
        if (found == painted.end() || !command.count) {
            step += std::max(command.count, 1u);
            continue;
        }
        for (uint32_t quad = command.first; quad < command.first + command.count; quad++, step++) {
            const gpu::Vertex* corners = &frame->vertices[size_t(quad) * 4];
            Rect spots{corners[0].spot, corners[0].spot};
            for (int corner = 1; corner < 4; corner++) spots = spots.with({corners[corner].spot, corners[corner].spot});
            if (!spots.meets(found->second)) continue;
            change(steps[step].box);
            steps[step].rested = 0;
            if (step < kept) kept = 0;
        }
    }
}

void KeptScreen::change(const Box& box) {
    if (box.isEmpty()) return;
    for (int y = box.low / cellSide; y <= (box.high - 1) / cellSide; y++)
        for (int x = box.left / cellSide; x <= (box.right - 1) / cellSide; x++) {
            Box& cell = cells[size_t(y) * columns + x];
            cell = cell.with(box.within({x * cellSide, y * cellSide, (x + 1) * cellSide, (y + 1) * cellSide}));
        }
}

/// Cells side by side are one part, and so are those right above them if they change as far to both sides.
std::vector<KeptScreen::Box> KeptScreen::changedParts() const {
    struct Part {
        int from, to, row;
        Box changed;
    };
    std::vector<Part> parts;
    for (int y = 0; y < rows; y++)
        for (int x = 0; x < columns; x++) {
            Part part{x, x, y, {}};
            for (; x < columns && !cells[size_t(y) * columns + x].isEmpty(); x++)
                part.changed = part.changed.with(cells[size_t(y) * columns + x]);
            if (x == part.from) continue;
            part.to = x;
            auto below = std::ranges::find_if(
                parts, [&](Part& one) { return one.row == y - 1 && one.from == part.from && one.to == part.to; });
            if (below == parts.end()) {
                parts.push_back(part);
                continue;
            }
            below->changed = below->changed.with(part.changed);
            below->row = y;
        }
    std::vector<Box> boxes;
    for (auto& part : parts) boxes.push_back(part.changed);
    return boxes;
}

// ---- Drawing

void KeptScreen::makeReady(gpu::Surface& surface) const {
    int width = area.x + area.width, height = area.y + area.height;
    // Without a stencil the software renderer is faster, but does not cut pictures at the edge, which can change a colour by one.
    // Nobody sees that in a window; an image is to have the same bytes as if all of it was drawn.
    if (!surface.framebuffer) surface = screen ? gpu::Surface(width, height) : gpu::Surface::likeWindow(width, height);
    if (hasMasks) surface.needStencil();
}

size_t KeptScreen::pixelsOf(size_t from, size_t end) const {
    size_t sum = 0;
    for (size_t i = from; i < end; i++) sum += pixelsOf(steps[i].box);
    return sum;
}

/// Puts what has long rested, up to the first step that has not, into one picture. It pays as soon as that is a little more than
/// one screen: so much is copied instead of it.
void KeptScreen::keepMore() {
    size_t end = 0;
    for (size_t i = 0; i < steps.size() && steps[i].rested >= longRest; i++)
        if (steps[i].canEnd) end = i;
    if (end <= kept || (!kept && pixelsOf(0, end) <= pixelsOf(area) * 12 / 10)) return;
    makeReady(behind);
    add(behind.framebuffer, area, kept, end);
    kept = end;
}

void KeptScreen::copy(uint32_t from, uint32_t to, const Box& part) {
    made.commands.push_back({.kind = gpu::Command::aim, .first = static_cast<uint32_t>(made.aims.size())});
    made.aims.push_back({.framebuffer = to, .area = area, .part = part, .copied = from});
}

namespace {

/// Masks wait until something looks through them: in most parts of a frame nothing does, and each that is drawn or forgotten
/// costs the renderer as much as a picture.
class WaitingMasks {
public:
    void aimAt(const gpu::Aim& aim) {
        framebuffer = aim.framebuffer;
        if (!aim.clearsStencil) return;
        drop(255);
        used[framebuffer] = 0;
    }
    void forget(const gpu::Command& command) {
        drop(command.bit);
        if (used[framebuffer] & command.bit) add(command);
    }
    void add(const gpu::Command& command) { waiting.push_back({framebuffer, command}); }
    void addQuad() { waiting.back().command.count++; }
    /// Gives those of some bits to the frame.
    void bring(uint8_t bits, std::vector<gpu::Command>& to) {
        for (auto& [target, command] : waiting) {
            if (!isMeant(target, command, bits)) continue;
            to.push_back(command);
            if (command.kind == gpu::Command::mask) used[target] |= command.bit;
        }
        drop(bits);
    }
    bool has(uint8_t bits) const {
        return std::ranges::any_of(waiting, [&](auto& one) { return isMeant(one.framebuffer, one.command, bits); });
    }

private:
    struct Waiting {
        uint32_t framebuffer;
        gpu::Command command;
    };
    bool isMeant(uint32_t target, const gpu::Command& command, uint8_t bits) const {
        return target == framebuffer && command.bit & bits;
    }
    void drop(uint8_t bits) {
        std::erase_if(waiting, [&](auto& one) { return isMeant(one.framebuffer, one.command, bits); });
    }
    std::vector<Waiting> waiting;
    std::unordered_map<uint32_t, uint8_t> used;  ///< bits that hold a mask, by framebuffer
    uint32_t framebuffer = 0;
};

}  // namespace

/// Draws some of the steps within a part of the screen. Masks count from the beginning of the frame.
void KeptScreen::add(uint32_t to, const Box& part, size_t from, size_t end) {
    gpu::Aim aim;
    bool isLayer = false, isTaken = false;
    int x = 0, y = 0;  // from the framebuffer to the screen
    Box seen;          // the part of the screen that the present aim can change
    auto take = [&] {
        if (std::exchange(isTaken, true)) return;
        made.commands.push_back({.kind = gpu::Command::aim, .first = static_cast<uint32_t>(made.aims.size())});
        made.aims.push_back(aim);
    };
    WaitingMasks masks;
    size_t step = 0;
    for (size_t i = begin; i < frame->commands.size() && step < end; i++) {
        const gpu::Command& command = frame->commands[i];
        bool isIn = step >= from;
        if (command.kind == gpu::Command::aim) {
            aim = frame->aims[command.first];
            isTaken = false;
            isLayer = aim.framebuffer != screen;
            if (isLayer) {
                // What lies beside a pixel of a layer may be mixed into it.
                Box wider{part.left - 2, part.low - 2, part.right + 2, part.high + 2};
                int right = aim.area.x - x, up = aim.area.y - y;  // from the screen to the layer, which holds a part of it
                aim.part = wider.moved(right, up).within(aim.part);
                seen = Box(aim.part).moved(-right, -up);
            } else {
                x = aim.area.x;
                y = aim.area.y;
                seen = part.within(aim.area);
                aim.part = seen;
                aim.framebuffer = to;
                aim.clearsColour = aim.clearsColour && isIn;
            }
            Box cleared = Box(aim.cleared).within(aim.part);
            aim.cleared = cleared;
            if ((aim.clearsColour || aim.clearsStencil) && !cleared.isEmpty() && (isIn || !isLayer)) take();
            masks.aimAt(aim);
            step++;
        } else if (command.kind == gpu::Command::forgetMask) {
            if (!seen.isEmpty() && (isIn || !isLayer)) masks.forget(command);
            step++;
        } else {
            bool isMask = command.kind == gpu::Command::mask && !isLayer;
            gpu::Command some = command;
            some.count = 0;
            for (uint32_t quad = command.first; quad < command.first + command.count && step < end; quad++, step++) {
                if ((step < from && !isMask) || steps[step].box.within(seen).isEmpty()) continue;
                if (some.count && some.first + some.count == quad) {
                    some.count++;
                    command.kind == gpu::Command::mask ? masks.addQuad() : void(made.commands.back().count++);
                    continue;
                }
                some.first = quad;
                some.count = 1;
                if (command.kind == gpu::Command::mask) {
                    masks.add(some);
                    continue;
                }
                take();
                if (masks.has(some.clip.tested)) masks.bring(some.clip.tested, made.commands);
                made.commands.push_back(some);
            }
        }
    }
}
