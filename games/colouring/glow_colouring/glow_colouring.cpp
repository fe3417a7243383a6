#include "games/colouring/glow_colouring/glow_colouring.h"

#include "core/drag/onlooker.h"
#include "core/paint/paint_box.h"
#include "core/player/constant.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/particles.h"

namespace glow_colouring {

using Type = PaintSurface::BrushKind;

/// One tool at a time: its mark, and the row that belongs to it.
void GlowPad::take(const Ref<Object>& tick, const Ref<Object>& row) {
    for (auto& one : {magicGlowTick, colourButtonTick, magicColourTick, stickerButtonTick, eraserTick})
        one->setShown(one == tick);
    for (auto& one : {neons, chalks, stickerTab}) one->setShown(one == row);
    isMagicBrush = false;
    tickColour(nullptr, 0);
    allowPainting(row != stickerTab);
    onClicked(row == stickerTab);
}

void GlowPad::tickColour(const std::vector<Ref<Object>>* buttons, int id) {
    for (auto row : {&colourButton, &glowColourButton})
        for (int i = 0; i < static_cast<int>(row->size()); i++) (*row)[i]->children().back()->setShown(row == buttons && i == id);
}

void GlowPad::paintWith(Type brush, const std::vector<Ref<Object>>& buttons, int id) {
    colouringArea->brushKind = brush;
    Constant::PENCOLOR = buttons.at(id)->get<Sprite>()->colour;
}

void GlowPad::setBgImage(const ColouringPage& page) {
    laterTools->putAway();
    PadController::setBgImage(page);
}

// ---- Neon

void GlowPad::selectPen() { selectGlowColour(selectedColourId); }

void GlowPad::selectGlowColour(int id) {
    take(colourButtonTick, neons);
    selectedColourId = id;
    paintWith(Type::GlowDraw, glowColourButton, id);
    tickColour(&glowColourButton, id);
}

void GlowPad::selectMagic() {
    take(magicGlowTick, neons);
    isMagicBrush = true;
    selectGlowColourForMagic(0);
}

void GlowPad::selectGlowColourForMagic(int id) { paintWith(Type::GlowDraw, glowColourButton, id); }

void GlowPad::frame() {
    PadController::frame();
    if (!colouringArea->partAt && panes.areKnown()) colouringArea->partAt = [this](int x, int y) { return panes.at(x, y); };
    if (isMagicBrush && isPointerPressed()) selectGlowColourForMagic(randomInt(0, static_cast<int>(colourButton.size()) - 2));
}

// ---- Between the lines

void GlowPad::created() {
    PadController::created();
    for (auto& row : {neons, chalks}) row->get<PaintRow>()->room.x = roomForPaints();
    colouringArea->onPress.listen(this, &GlowPad::meetFingers);
    colouringArea->onMove.listen(this, [this](Vec2) {
        constexpr int pause = 6;
        if (++moves % pause == 0) lightUp();
    });
    colouringArea->onStrokeEnd.listen(this, [this] {
        lightUp();
        endStroke();
        if (!std::ranges::all_of(playingFingers(), &Finger::isGone)) return;
        inWork.clear();
        justFilled.clear();
    });
}

void GlowPad::laid(const ColouringPage&) {
    colouringArea->partAt = nullptr;
    inWork.clear();
    glasses.clear();
    for (auto old : living->children()) old->destroy();
    panes.forget();
    auto& lines = colouringImage->picture;
    if (!lines) return;
    auto& paint = colouringArea->seenTexture;
    panes.find(lines.texture(),
               {inPixels(lines.box().min + colouringArea->position()), inPixels(lines.box().max + colouringArea->position())},
               paint.width(), paint.height());
}

Vec2 GlowPad::inPixels(Vec2 place) const {
    constexpr float density = 100;
    return (colouringArea->object().world().inverse()(place) + ColouringPage::size / 2) * density;
}

void GlowPad::meetFingers() {
    if (!colouringArea->partAt || !colouringArea->get<Collider>()->isWorking()) return;
    for (auto& finger : fingers()) {
        if (!finger.isNew) continue;
        Vec2 at = inPixels(finger.position());
        int pane = panes.at(static_cast<int>(at.x), static_cast<int>(at.y));
        inWork.insert(pane);
        putOut(pane);
    }
    if (colouringArea->brushKind == Type::Eraser)  // it goes everywhere
        while (!glasses.empty()) {
            inWork.insert(glasses.begin()->first);
            putOut(glasses.begin()->first);
        }
}

/// Between close lines it begins to shine by itself, and where most does, all of it.
void GlowPad::lightUp() {
    constexpr float enough = 0.35f;
    constexpr int close = 45;  // pixels
    if (colouringArea->brushKind == Type::Eraser) return;
    auto share = [this](int pane) {
        return panes.share(pane, [this](int x, int y) { return colouringArea->seenTexture.at(x, y).a > 0; });
    };
    for (int pane : std::vector<int>(inWork.begin(), inWork.end())) {
        if (panes[pane].isOutside) continue;
        bool wasFull = share(pane) == 1;
        colouringArea->closeGaps(pane, panes[pane].area, close);
        if (wasFull || share(pane) < enough) continue;
        justFilled.insert(pane);
        colouringArea->runOn(pane, panes[pane].area);
        Vec2 middle = colouringArea->object().world()(panes[pane].area.middle() / 100 - ColouringPage::size / 2);
        auto bang = copyAt(objectTemplate("games/colouring/glow_colouring/bang"), middle);
        bang->get<Particles>()->tints = {Constant::PENCOLOR, Colour()};
        play(AudioClip("star-chime"), {.overlaps = true});
        cheerAll();
        beat(pane);
    }
}

/// What a long stroke leaves is even, even if the pane is not full yet.
void GlowPad::endStroke() {
    constexpr int near = 20;
    for (int pane : inWork) {
        if (panes[pane].isOutside) continue;
        bool isFull = panes.share(pane, [this](int x, int y) { return colouringArea->seenTexture.at(x, y).a > 0; }) == 1;
        if (colouringArea->brushKind != Type::Eraser && (!isFull || justFilled.contains(pane)))
            colouringArea->runOn(pane, panes[pane].area, near);
        if (isFull) beat(pane);
    }
}

// ---- Full panes

/// Wings hang on the side that is nearest to the middle of the page and beat; what stands beside them opens as flowers do. They
/// always cover their own paint on the page. All of them light up the night.
void GlowPad::beat(int pane) {
    constexpr Vec2 open{1.26f, 1.08f}, blooming{1.24f, 1.24f}, breathing{1.1f, 1.06f};
    constexpr float time = 0.5f, beside = 4.5f, around = 0.34f;
    Rect area{panes[pane].area.min / 100 - ColouringPage::size / 2, panes[pane].area.max / 100 - ColouringPage::size / 2};
    bool isBeside = std::abs(area.middle().x) > beside, isWing = area.min.x > 0 || area.max.x < 0;
    Vec2 hinge = isBeside ? area.middle() : Vec2{std::clamp(0.f, area.min.x, area.max.x), area.middle().y};
    putOut(pane);
    auto lit = createObject("Glass", living);
    lit->setLocalPosition(hinge);
    auto light = createObject("Light", lit)->add<Sprite>();
    light->picture = Picture("glow");
    light->order = -1;
    light->colour = colourOf(pane);
    light->colour.a = 0.85f;
    light->object().setLocalPosition(area.middle() - hinge);
    light->object().setLocalScale(around * std::max(area.size().x, area.size().y));
    auto glass = createObject("Wing", lit);
    glass->add<Sprite>()->picture = glassOf(pane, hinge);
    glass->get<Sprite>()->order = 3;
    glasses[pane] = lit;
    const Vec2 widest = isBeside ? blooming : isWing ? open : breathing;
    motion::scaleTo(glass, widest, time).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
}

void GlowPad::putOut(int pane) {
    auto lit = glasses.find(pane);
    if (lit == glasses.end()) return;
    lit->second->destroy();
    glasses.erase(lit);
}

/// The strongest one: neon is white in its middle.
Colour GlowPad::colourOf(int pane) const {
    constexpr int apart = 12, faint = 60;
    auto& paint = colouringArea->seenTexture;
    Rect area = panes[pane].area;
    Pixel best{255, 255, 255, 255};
    int strongest = 0;
    for (int y = static_cast<int>(area.min.y); y < std::min(paint.height(), static_cast<int>(area.max.y)); y += apart)
        for (int x = static_cast<int>(area.min.x); x < std::min(paint.width(), static_cast<int>(area.max.x)); x += apart) {
            Pixel one = paint.at(x, y);
            int strength = one.a < faint ? 0 : std::max({one.r, one.g, one.b}) - std::min({one.r, one.g, one.b});
            if (panes.at(x, y) != pane || strength <= strongest) continue;
            strongest = strength;
            best = one;
        }
    return Colour::bytes(best.r, best.g, best.b);
}

/// With the lines around it. Those within turn dark: pale ones drown in bright paint, and with them a face.
Picture GlowPad::glassOf(int pane, Vec2 hinge) const {
    constexpr Pixel ink{44, 30, 66, 255};
    constexpr float rim = 9;
    constexpr int edge = 4;
    auto& paint = colouringArea->seenTexture;
    auto& outline = colouringImage->picture;
    Texture lines = outline.texture();
    Rect area = panes[pane].area.shrunk(-rim);
    int left = std::max(0, static_cast<int>(area.min.x)), low = std::max(0, static_cast<int>(area.min.y));
    int width = std::min(paint.width(), static_cast<int>(area.max.x)) - left;
    int height = std::min(paint.height(), static_cast<int>(area.max.y)) - low;
    auto onPage = [](int x, int y) { return Vec2{static_cast<float>(x), static_cast<float>(y)} / 100 - ColouringPage::size / 2; };
    Vec2 size{static_cast<float>(lines.width()), static_cast<float>(lines.height())};
    Texture made(width, height);
    auto pixels = made.paint();
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            if (panes.at(left + x, low + y) != pane) continue;
            bool isAtEdge = false;
            for (auto [right, up] : {std::pair{edge, 0}, {-edge, 0}, {0, edge}, {0, -edge}})
                isAtEdge |= panes.at(left + x + right, low + y + up) != pane;
            Pixel glass = isAtEdge ? Pixel{} : paint.at(left + x, low + y), line;
            Vec2 at = onPage(left + x, low + y);
            if (outline.box().holds(at)) {
                at = (at - outline.box().min) * size;
                line = lines.at(std::min(lines.width() - 1, static_cast<int>(at.x / outline.box().size().x)),
                                std::min(lines.height() - 1, static_cast<int>(at.y / outline.box().size().y)));
            }
            isAtEdge ? glass = {line.r, line.g, line.b, 0} : line = {ink.r, ink.g, ink.b, line.a};
            float share = static_cast<float>(line.a) / 255;
            auto channel = [&](uint8_t below, uint8_t above) { return static_cast<uint8_t>(mix(below, above, share)); };
            pixels[static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x)] = {
                channel(glass.r, line.r), channel(glass.g, line.g), channel(glass.b, line.b), std::max(glass.a, line.a)};
        }
    return Picture::from(made, {onPage(left, low) - hinge, onPage(left + width, low + height) - hinge});
}

// ---- The other tools

void GlowPad::selectChalk() { selectColourForMagic(0); }

void GlowPad::selectColourForMagic(int id) {
    take(magicColourTick, chalks);
    paintWith(Type::colourImage, colourButton, id);
    tickColour(&colourButton, id);
}

void GlowPad::selectEraser() {
    take(eraserTick, neons);
    colouringArea->brushKind = Type::Eraser;
}

void GlowPad::stickerSelection() { take(stickerButtonTick, stickerTab); }

void SlidesIn::started() {
    Vec2 place = object().localPosition();
    object().setLocalPosition(place + Vec2{0, 0.6f});
    moveLocal(this, place, 0.6f);
}

}  // namespace glow_colouring
