#include "games/colouring/glow_colouring/glow_colouring.h"

#include "core/drag/onlooker.h"
#include "core/paint/paint_box.h"
#include "core/player/constant.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"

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
        inWork.clear();
    });
}

void GlowPad::laid(const ColouringPage&) {
    colouringArea->partAt = nullptr;
    inWork.clear();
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
    for (auto& finger : fingers())
        if (Vec2 at = inPixels(finger.position()); finger.isNew)
            inWork.insert(panes.at(static_cast<int>(at.x), static_cast<int>(at.y)));
}

/// Between close lines it begins to shine by itself, and where most does, all of it.
void GlowPad::lightUp() {
    constexpr float enough = 0.62f;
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
        inWork.erase(pane);
        colouringArea->runOn(pane, panes[pane].area);
        Vec2 middle = colouringArea->object().world()(panes[pane].area.middle() / 100 - ColouringPage::size / 2);
        copyAt(objectTemplate("core/effects/success"), middle);
        play(AudioClip("star-chime"), {.overlaps = true});
        cheerAll();
        motion::punchScale(colouringArea->object().parent(), {0.03f, 0.03f}, 0.5f);
    }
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
