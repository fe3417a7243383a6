#include "engine/picture.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

#include <atomic>
#include <cmath>
#include <unordered_map>
#include <unordered_set>

#include "engine/background.h"
#include "engine/content.h"
#include "engine/game.h"
#include "engine/log.h"
#include "engine/picture_name.h"
#include "engine/picture_pixels.h"
#include "engine/picture_store.h"
#include "engine/scene_reader.h"
#include "engine/shelves.h"
#include "engine/texture_data.h"
#include "engine/tree.h"
#include "engine/visual.h"
#include "engine/window.h"

std::function<std::optional<PictureData>(const std::string&)> onMissingPicture;
// Ready before the static values of other files, one of which fills it.
[[gnu::init_priority(101)]] std::function<void(const std::string&, const std::string&)> onPictureNamed;

namespace {

using pictures::pageSide;
constexpr int whiteSide = 4;

struct Page {
    gpu::Image image{pageSide, pageSide};
    Shelves shelves{pageSide};
    int pictures = 0;
};

struct Store {
    std::unordered_map<std::string, std::unique_ptr<PictureEntry>> all;
    std::unordered_map<std::string, PictureEntry*> words;  ///< as pictures were asked for
    std::vector<std::unique_ptr<Page>> pages;
    std::unordered_set<PictureEntry*> textures;  ///< those made from one
    std::vector<PictureEntry*> preparing;
    std::vector<PictureEntry*> wanted;   ///< large ones of which all that is seen is not known yet
    std::vector<PictureEntry*> queued;   ///< large ones that are to be read
    std::vector<PictureEntry*> reading;  ///< and those that are being read, or wait to be drawn
    std::vector<gpu::Image> outgrown;    ///< may still be used in the present frame
    int drawnIn = 0;                     ///< the last `scene` of which anything was drawn
    bool isUnusedDue = false;
    bool needsRoom = false;
};
Store& store() {
    static auto* one = new Store;  // outlives every static picture
    return *one;
}

/// Each has its edge repeated around it, so that neighbours do not shine through.
const std::vector<uint8_t>& withEdge(const PictureData& picture) {
    static std::vector<uint8_t> edged;  // fresh memory for each would cost more than the copy
    int width = picture.width, height = picture.height;
    edged.resize(std::max(edged.size(), size_t(4) * (width + 2) * (height + 2)));
    for (int y = -1; y <= height; y++) {
        const uint8_t* from = &picture.rgba[size_t(4) * width * std::clamp(y, 0, height - 1)];
        uint8_t* to = &edged[size_t(4) * (width + 2) * (y + 1)];
        std::copy_n(from, 4, to);
        std::copy_n(from, size_t(4) * width, to + 4);
        std::copy_n(from + size_t(4) * (width - 1), 4, to + size_t(4) * (width + 1));
    }
    return edged;
}

/// A soft spot, so that a child does not wonder.
PictureData missingPicture() {
    constexpr int side = 100;
    PictureData picture{.width = side, .height = side, .origin = {side / 2.f, side / 2.f}};
    for (int y = 0; y < side; y++)
        for (int x = 0; x < side; x++) {
            float away = std::hypot(x - side / 2 + 0.5f, y - side / 2 + 0.5f) / (side / 2);
            float alpha = std::clamp((1 - away) * 2, 0.f, 1.f) * 0.6f;
            for (int channel : {233, 230, 238, 255}) picture.rgba.push_back(static_cast<uint8_t>(channel * alpha));
        }
    return picture;
}

/// What `read` finds in the picture's file, if there is one.
template <class Read>
std::optional<PictureData> fromFile(const std::string& name, Read&& read) {
    auto file = openContent("pictures/" + pictureFile(name));
    auto picture = file ? read(std::move(*file)) : std::nullopt;
    return picture && picture->width > 0 && picture->height > 0 ? std::move(picture) : std::nullopt;
}

PictureData readOrDraw(const std::string& name) {
    if (auto picture = fromFile(name, [](auto&& file) { return readPicture(std::move(file)); })) return std::move(*picture);
    if (onMissingPicture) try {
            if (auto picture = onMissingPicture(name)) return std::move(*picture);
        } catch (const std::exception& failure) {
            logMistake(failure.what());
        }
    logMistake("there is no picture " + name);
    return missingPicture();
}

/// Larger ones would leave a page half empty and stand alone.
bool fitsOnPage(const PictureData& picture) {
    return std::max(picture.width, picture.height) + 2 + whiteSide <= pageSide &&
           picture.width * picture.height <= pageSide * pageSide / 4;
}

/// Of such a picture only the part that is seen takes memory.
bool isLarge(const PictureData& picture) {
    return std::max(picture.width, picture.height) > 1000 || picture.width * picture.height > 250'000;
}

/// Boxes of parts are rounded, so equal edges can differ by a trifle. Of what is only near the view a part can be without width.
bool holds(const Rect& whole, const Rect& part) {
    constexpr Vec2 rounding{0.001f, 0.001f};
    Rect rounded{whole.min - rounding, whole.max + rounding};
    return rounded.holds(part.min) && rounded.holds(part.max);
}

void measure(PictureEntry& entry, const PictureData& picture) {
    entry.isLarge = isLarge(picture);
    entry.box = picture.box();
    entry.isMeasured = true;
}

/// The part that is wanted of a large picture; without one, it is only measured.
PictureData readPart(const std::string& name, const Rect& part) {
    auto picture = fromFile(name, measurePicture);
    if (!picture || !isLarge(*picture)) return readOrDraw(name);
    if (part != Rect{}) picture = fromFile(name, [&](auto&& file) { return readPicture(std::move(file), part); });
    return picture ? std::move(*picture) : readOrDraw(name);
}

void want(PictureEntry& entry, const Rect& part) {
    Rect more = entry.image ? part.with(entry.held) : part;
    entry.wanted = entry.wanted == Rect{} ? more : entry.wanted.with(more);
}

std::atomic<int> beingRead = 0;

void startReading(PictureEntry& entry) {
    struct Done {
        ~Done() {
            beingRead--;
            beingRead.notify_all();
        }
    };
    beingRead++;
    entry.coming = inBackground([name = entry.name, part = entry.wanted] {
        Done whenRead;
        return readPart(name, part);
    });
}

/// A new place can show many large ones at once. What is read before it can be drawn takes memory of its own, so only some
/// are on their way at a time.
void readQueued() {
    constexpr float enough = 300;  // square units: 12 MB
    auto& queued = store().queued;
    auto& reading = store().reading;
    std::erase_if(reading, [](auto* entry) { return !entry->coming.valid(); });
    auto areaOf = [](const PictureEntry* entry) { return entry->wanted.size().x * entry->wanted.size().y; };
    float area = 0;
    for (auto* entry : reading) area += areaOf(entry);
    auto next = queued.begin();
    for (; next != queued.end() && area < enough; ++next) {
        if ((*next)->holders == 0) (*next)->wanted = {};  // its scene is gone
        if ((*next)->wanted == Rect{}) continue;          // or it was needed earlier
        startReading(**next);
        store().preparing.push_back(*next);
        reading.push_back(*next);
        area += areaOf(*next);
    }
    queued.erase(queued.begin(), next);
}

/// The pixels, from the thread that reads them.
PictureData take(PictureEntry& entry) {
    if (!entry.coming.valid()) startReading(entry);
    PictureData picture = entry.coming.get();
    if (entry.isLarge) readQueued();
    if (!entry.isMeasured) measure(entry, picture);
    return picture;
}

size_t newPage() {
    auto& pages = store().pages;
    auto gap = std::find(pages.begin(), pages.end(), nullptr);
    auto& page = gap == pages.end() ? pages.emplace_back() : *gap;
    page = std::make_unique<Page>();
    std::vector<uint8_t> white(4 * whiteSide * whiteSide, 255);
    page->shelves.take(whiteSide, whiteSide);
    page->image.write(0, 0, whiteSide, whiteSide, white.data(), whiteSide);
    return &page - pages.data();
}

/// Finds room for an entry and its edge on a page that is there, though not on the one that it leaves.
bool takeSpot(PictureEntry& entry, int width, int height) {
    auto& pages = store().pages;
    for (size_t i = 0; i < pages.size(); i++) {
        if (!pages[i] || static_cast<int>(i) == entry.page) continue;
        auto spot = pages[i]->shelves.take(width, height);
        if (!spot) continue;
        pages[i]->pictures++;
        entry.image = pages[i]->image.id;
        entry.page = static_cast<int>(i);
        entry.x = spot->x;
        entry.y = spot->y;
        // Pictures come top row first.
        entry.low = Vec2{float(spot->x + 1), float(spot->y + height - 1)} / pageSide;
        entry.high = Vec2{float(spot->x + width - 1), float(spot->y + 1)} / pageSide;
        return true;
    }
    return false;
}

void putOnPage(PictureEntry& entry, const PictureData& picture) {
    int width = picture.width + 2, height = picture.height + 2;
    if (!takeSpot(entry, width, height)) {
        newPage();
        takeSpot(entry, width, height);
    }
    store().pages[entry.page]->image.write(entry.x, entry.y, width, height, withEdge(picture).data(), width);
}

void leavePage(int number, int x, int y) {
    auto& page = store().pages[number];
    page->shelves.giveBack({x, y});
    if (--page->pictures == 0) page.reset();
}

/// Once much was forgotten, the rest moves to fewer pages.
void emptyPages() {
    struct Left {
        int page;
        size_t pixels = 0;
        std::vector<PictureEntry*> entries;
    };
    auto areaOf = [](const PictureEntry& entry) {
        Vec2 size = (entry.high - entry.low) * pageSide;
        return gpu::Area{entry.x, entry.y, static_cast<int>(std::lround(size.x)) + 2, static_cast<int>(std::lround(-size.y)) + 2};
    };
    std::vector<Left> all;
    for (size_t i = 0; i < store().pages.size(); i++) all.push_back({static_cast<int>(i)});
    size_t room = 0;
    for (auto& [name, entry] : store().all) {
        if (entry->page < 0) continue;
        auto area = areaOf(*entry);
        all[entry->page].pixels += size_t(area.width) * area.height;
        all[entry->page].entries.push_back(entry.get());
    }
    std::erase_if(all, [](auto& one) { return one.entries.empty(); });
    std::ranges::sort(all, {}, &Left::pixels);
    for (auto& one : all) room += size_t(pageSide) * pageSide - one.pixels;
    for (auto& one : all) {
        room -= size_t(pageSide) * pageSide - one.pixels;
        if (room < 2 * one.pixels) return;  // what is free lies in pieces
        room -= one.pixels;
        std::ranges::sort(one.entries, std::greater(), [&](auto* entry) { return areaOf(*entry).height; });
        for (auto* entry : one.entries) {
            auto area = areaOf(*entry);
            if (!takeSpot(*entry, area.width, area.height)) return;
            store().pages[entry->page]->image.copy(store().pages[one.page]->image, area, entry->x, entry->y);
            leavePage(one.page, area.x, area.y);
        }
    }
}

void send(PictureEntry& entry, const PictureData& picture) {
    if (!entry.isLarge && fitsOnPage(picture)) {
        putOnPage(entry, picture);
    } else {
        entry.held = picture.box();
        entry.wanted = {};
        if (entry.own) store().outgrown.push_back(std::move(entry.own));
        entry.own = gpu::Image(picture.width, picture.height);
        entry.own.write(0, 0, picture.width, picture.height, picture.rgba.data(), picture.width);
        entry.image = entry.own.id;
        entry.low = {0, 1};
        entry.high = {1, 0};
    }
    entry.usedIn = pictures::scene;
}

void forget(PictureEntry& entry) {
    if (entry.page >= 0) leavePage(std::exchange(entry.page, -1), entry.x, entry.y);
    entry.own = {};
    entry.held = entry.wanted = {};
    entry.image = 0;
}

/// Whether a scene is likely to begin with this component's pictures in view. What it hides, copies later, keeps far away or
/// names for code to choose from is read when it is needed: most children never come to see it all.
bool isSeenAtOnce(const Component& component) {
    if (!dynamic_cast<const Visual*>(&component)) return false;
    const Object& object = component.object();
    if (&object.scene() == &Tree::templates()) return false;
    for (const Object* one = &object; one; one = one->parent().get())
        if (!one->isShown()) return false;
    Vec2 place = object.position();
    return std::abs(place.x) < 16 && std::abs(place.y) < 10;
}

/// The objects of a scene are made for a moment, which tells the pictures that it begins with.
float preload(const std::string& scene) {
    static std::string reading;
    static size_t count = 0;
    if (!window::isOpen()) return 1;
    auto& preparing = store().preparing;
    if (reading != scene) {
        reading = scene;
        SceneMistakes untold([](auto&) {});  // until the scene opens
        checkScene(scene);
        count = preparing.size();
    }
    if (!preparing.empty())
        return 1 - static_cast<float>(preparing.size()) / static_cast<float>(std::max(count, preparing.size()) + 1);
    reading.clear();
    return 1;
}

/// What was read ahead for scenes that came and went without being drawn.
void forgetUnseen() {
    constexpr int patience = 3;
    if (pictures::scene - store().drawnIn < patience) return;
    for (auto* list : {&store().preparing, &store().wanted, &store().queued})
        for (auto* entry : std::exchange(*list, {})) {
            entry->coming = {};
            entry->wanted = {};
        }
    store().reading.clear();
}

const bool isCountingScenes = [] {
    game::preload = preload;
    game::at(game::Phase::closed, [] {
        pictures::scene++;
        store().isUnusedDue = true;
        forgetUnseen();
    });
    return true;
}();

}  // namespace

// ---- Handles

Picture::Picture(PictureEntry* entry) : entry(entry) { entry->holders++; }
Picture::Picture(const Picture& other) : entry(other.entry) {
    if (entry) entry->holders++;
}
Picture::~Picture() {
    if (!entry || --entry->holders > 0 || !entry->texture) return;
    store().textures.erase(entry);
    delete entry;  // one made from a texture has no name to be found by again
}

Picture::Picture(std::string_view name) {
    if (name.empty()) return;
    auto& known = store().words[std::string(name)];
    if (!known) {
        std::string canonical = canonicalName(name);
        auto& made = store().all[canonical];
        if (!made) {
            made = std::make_unique<PictureEntry>();
            made->name = canonical;
        }
        known = made.get();
    }
    entry = known;
    entry->holders++;
}

Picture Picture::from(const Texture& texture, float density) {
    return from(texture, Rect::around({0, 0}, Vec2{float(texture.width()), float(texture.height())} / density));
}

Picture Picture::from(const Texture& texture, const Rect& box) {
    if (!texture) return {};
    auto* made = new PictureEntry;
    made->name = "texture";
    made->texture = texture;
    made->box = box;
    made->isMeasured = true;
    made->high = {1, 1};
    store().textures.insert(made);
    return Picture(made);
}

const std::string& Picture::name() const {
    static const std::string none;
    return entry ? entry->name : none;
}

Rect Picture::box() const {
    if (!entry) return {};
    if (!entry->isMeasured && !entry->coming.valid())
        if (auto head = fromFile(entry->name, measurePicture)) measure(*entry, *head);
    if (!entry->isMeasured) {
        PictureData picture = take(*entry);
        if (picture.rgba.empty()) return entry->box;
        std::promise<PictureData> kept;  // for when it is drawn
        entry->coming = kept.get_future();
        kept.set_value(std::move(picture));
    }
    return entry->box;
}
Vec2 Picture::size() const { return box().size(); }

Texture Picture::texture() const {
    if (!entry) return {};
    return entry->texture ? entry->texture.copy() : pixelsOf(entry->name);
}

bool Picture::isPaintedAt(Vec2 share) const {
    if (!entry || !Rect{{0, 0}, {1, 1}}.holds(share)) return false;
    constexpr int solid = 128;
    auto pixel = [](float share, int count) { return std::min(count - 1, static_cast<int>(share * static_cast<float>(count))); };
    if (auto& texture = entry->texture)
        return texture.at(pixel(share.x, texture.width()), pixel(share.y, texture.height())).a >= solid;
    struct Shape {
        int width = 0, height = 0;
        std::vector<bool> isPainted;  ///< the top row first
    };
    static std::map<const PictureEntry*, Shape> known;
    Shape& shape = known[entry];
    if (shape.isPainted.empty()) {
        PictureData picture = readOrDraw(entry->name);
        shape = {picture.width, picture.height, std::vector<bool>(picture.rgba.size() / 4)};
        for (size_t i = 0; i < shape.isPainted.size(); i++) shape.isPainted[i] = picture.rgba[4 * i + 3] >= solid;
    }
    int row = pixel(1 - share.y, shape.height);
    return shape.isPainted[static_cast<size_t>(row) * shape.width + pixel(share.x, shape.width)];
}

Texture pixelsOf(const std::string& name) {
    PictureData picture = readOrDraw(name);
    Texture made(picture.width, picture.height);
    auto to = made.paint().begin();
    for (int y = picture.height - 1; y >= 0; y--) {
        const uint8_t* one = &picture.rgba[size_t(4) * picture.width * y];
        for (int x = 0; x < picture.width; x++, one += 4, ++to) {
            auto apart = [&](int channel) { return uint8_t(std::min(255, (channel * 255 + one[3] / 2) / one[3])); };
            if (one[3] == 255)
                *to = {one[0], one[1], one[2], 255};
            else if (one[3])
                *to = {apart(one[0]), apart(one[1]), apart(one[2]), one[3]};
        }
    }
    return made;
}

void FieldType<Picture>::read(const FieldReader& from, Picture& to) {
    to = from.text() == "none" ? Picture() : Picture(from.text());
    if (!to) return;
    if (isSeenAtOnce(from.holder())) pictures::prepare(*to.shared(), {});
    if (onPictureNamed) onPictureNamed(from.file(), to.name());
}

std::vector<std::string> namedPictures() {
    std::vector<std::string> names;
    for (auto& [name, entry] : store().all) names.push_back(name);
    std::sort(names.begin(), names.end());
    return names;
}

// ---- Pixels

bool pictures::isThere(const PictureEntry& entry, const Rect& part) {
    return entry.texture || (entry.image && (!entry.isLarge || holds(entry.held, part)));
}

void pictures::show(PictureEntry& entry, const Rect& part) {
    entry.usedIn = scene;
    if (entry.texture) {
        entry.image = entry.texture.shared().image().id;
    } else if (!isThere(entry, part)) {
        gpu::need();
        PictureData picture = take(entry);
        if (entry.isLarge && (picture.rgba.empty() || !holds(picture.box(), part))) {
            want(entry, part);
            startReading(entry);
            picture = take(entry);
        }
        send(entry, picture);
        if (entry.isLarge && !holds(entry.held, part))
            entry.held = entry.box;  // it is damaged, and a soft spot stands for all of it
    }
}

void pictures::prepare(PictureEntry& entry, const Rect& part) {
    if (!gpu::isOpen() || entry.texture || isThere(entry, part)) return;
    if (!entry.isLarge) {
        if (entry.coming.valid()) return;
        startReading(entry);
        store().preparing.push_back(&entry);
    } else if (part != Rect{} && !(entry.wanted != Rect{} && holds(entry.wanted, part))) {
        want(entry, part);
        // Two halves of an endless road show the same one.
        auto& wanted = store().wanted;
        if (std::ranges::find(wanted, &entry) == wanted.end()) wanted.push_back(&entry);
    }
}

void pictures::readWanted() {
    auto& queued = store().queued;
    for (auto entry : std::exchange(store().wanted, {})) queued.push_back(entry);
    readQueued();
}

void pictures::takePrepared() {
    store().drawnIn = scene;
    store().outgrown.clear();
    size_t pixels = 0;
    constexpr size_t atOnce = 500'000;
    auto all = std::exchange(store().preparing, {});  // taking one lets others begin, which come there, too
    std::erase_if(all, [&](PictureEntry* entry) {
        if (!entry->coming.valid()) return true;
        if (pixels >= atOnce || entry->coming.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
        PictureData picture = take(*entry);
        pixels += picture.rgba.size() / 4;
        if (!picture.rgba.empty() && (!entry->image || entry->isLarge)) send(*entry, picture);
        return true;
    });
    store().preparing.insert(store().preparing.begin(), all.begin(), all.end());
}

void pictures::finishReading() {
    while (int count = beingRead) beingRead.wait(count);
}

uint32_t pictures::anyPage() {
    for (auto& page : store().pages)
        if (page) return page->image.id;
    return store().pages[newPage()]->image.id;
}

/// How many pixels all images hold.
static size_t heldPixels() {
    size_t sum = 0;
    for (auto& page : store().pages) sum += page ? size_t(pageSide) * pageSide : 0;
    for (auto& [name, entry] : store().all) sum += size_t(entry->own.width) * entry->own.height;
    for (auto entry : store().textures)
        if (entry->texture.shared().surface.image) sum += size_t(entry->texture.width()) * entry->texture.height();
    return sum;
}

void pictures::makeRoom() {
    scene++;
    store().isUnusedDue = store().needsRoom = true;
}

/// Forgets what was last seen before a scene.
static void forgetBefore(int oldest) {
    for (auto entry : store().textures)
        if (entry->usedIn < oldest) entry->texture.shared().leaveScreen();
    for (auto& [name, entry] : store().all) {
        // Constants in code hold their pictures for good, though only one game shows them.
        bool isRead = entry->wanted != Rect{};  // another part of it
        if (entry->holders > 0 && (entry->usedIn >= oldest || isRead)) continue;
        if (entry->image) forget(*entry);
        if (entry->holders > 0) continue;
        entry->coming = {};
        entry->wanted = {};
    }
    emptyPages();
}

constexpr size_t enough = 3'500'000;

void pictures::forgetFormer() {
    if (store().isUnusedDue && heldPixels() > enough / 2) forgetBefore(scene);
}

void pictures::forgetUnused() {
    // A world of many screens keeps what was in view lately, for a shorter time the more it is. Not every frame is drawn.
    constexpr uint64_t often = 12;
    constexpr size_t much = 4'500'000;
    static uint64_t drawn = 0, sinceLook = 0, sinceForgot = 0;
    uint64_t now = frameCount(), passed = now > drawn ? now - drawn : 1;
    drawn = now;
    sinceLook += passed;
    sinceForgot += passed;
    if (sinceLook >= often) {
        sinceLook = 0;
        if (heldPixels() > (sinceForgot >= 8 * often ? enough : much)) {
            sinceForgot = 0;
            scene++;
            store().isUnusedDue = true;
        }
    }
    if (!store().isUnusedDue) return;
    store().isUnusedDue = false;
    bool needsRoom = std::exchange(store().needsRoom, false);
    forgetBefore(needsRoom ? scene : scene - 1);
#ifdef __GLIBC__
    if (needsRoom) malloc_trim(0);
#endif
}
