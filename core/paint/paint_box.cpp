#include "core/paint/paint_box.h"

#include <algorithm>

#include "core/scene_components/taps.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/interface/button.h"

namespace {

void showOnly(const std::vector<Ref<Object>>& things, int index) {
    for (int i = 0; i < static_cast<int>(things.size()); i++) things[i]->setShown(i == index);
}

/// A tile as it is seen through the hole of a pan.
Picture throughHole(const Picture& tile) {
    Texture round = tile.texture().copy();
    Vec2 middle{static_cast<float>(round.width() - 1) / 2, static_cast<float>(round.height() - 1) / 2};
    for (int y = 0; y < round.height(); y++)
        for (int x = 0; x < round.width(); x++)
            if (distance({static_cast<float>(x), static_cast<float>(y)}, middle) > middle.x) round.set(x, y, {});
    return Picture::from(round, tile.box());
}

}  // namespace

// ---- Paints in their places

/// With d the width of a pan, h the room's height and r how far every second one is raised, r + d = h, and neighbours touch where
/// d² = apart² + r².
void PaintRow::arrange(const std::vector<Object*>& things) {
    constexpr float rim = 0.15f;
    float width = room.x > 0 ? room.x : viewWidth() - 2 * rim, count = static_cast<float>(things.size());
    float apart = pan, size = pan, rise = 0;
    if (pan * count > width) {
        for (int closer = 0; closer < 8; closer++) {
            apart = (width - size) / (count - 1);
            rise = std::max(0.f, (room.y * room.y - apart * apart) / (2 * room.y));
            size = std::min(pan, room.y - rise);
        }
    }
    for (size_t i = 0; i < things.size(); i++) {
        things[i]->setLocalPosition({(static_cast<float>(i) - (count - 1) / 2) * apart, i % 2 ? rise / 2 : -rise / 2});
        things[i]->setLocalScale(size / pan);
    }
}

void PaintDip::dragged() {
    if (!isTaken && isPulledOut(object())) {
        isTaken = true;
        get<Button>()->onTap();
    }
}

void hopForPainter(Ref<Object> tool) {
    if (!isPointerPressed() || !pointer().isForNobody) return;
    if (touchableAt(tool->position()) != tool) return;  // it is out of view, or covered
    motion::finishAll(tool);
    motion::punchScale(tool, {0.3f, 0.3f}, 0.5f);
    play(AudioClip("boing-small"));
}

// ---- The box

void PaintBox::created() {
    for (auto& row : colourSections) {
        row->get<PaintRow>()->room = room;
        if (!hasWand) continue;
        auto wand = copy(objectTemplate("core/paint/wand"), row);
        wand->get<Button>()->onTap.add(this, [this] { selectMagic(); });
        magicTick.push_back(wand->children().back());
    }
    for (size_t i = 0; i < colours.size(); i++) {
        auto pan = addPan(colour);
        pan->get<Sprite>()->colour = colours[i];
        pan->add<PanColour>()->colour = colours[i];
        if (i >= symbols.size()) continue;
        auto symbol = createObject("Symbol", pan);
        symbol->add<Sprite>()->picture = symbols[i];
        symbol->setIndex(0);
    }
    for (auto& tile : glitters) addPan(glitter)->get<Sprite>()->picture = throughHole(tile);
    for (auto& tile : patterns) addPan(pattern)->get<Sprite>()->picture = throughHole(tile);
    if (drawer) closedAt = drawer->localPosition().x;
    serve(surfaces);
}

std::string PaintBox::mistakeInScene() const {
    return colourSections.size() == 3 ? "" : "a paint box has three rows: for colours, glitter and patterns";
}

std::vector<Ref<Object>>& PaintBox::pansOf(int section) {
    return section == colour ? colourButton : section == glitter ? glitterButton : patternButton;
}

Ref<Object> PaintBox::addPan(int section) {
    constexpr std::array names{"Colour", "Glitter", "Pattern"};
    auto& pans = pansOf(section);
    int id = static_cast<int>(pans.size());
    auto pan = copy(objectTemplate("core/paint/pan"), colourSections.at(section));
    pan->name = names.at(section) + std::to_string(id);
    pan->get<Button>()->onTap.add(this, [this, section, id] {
        section == colour && !words.empty() ? play(words.at(id), {.overlaps = true}) : playClick();
        pick(section, id);
    });
    pans.push_back(pan);
    return pan;
}

void PaintBox::serve(std::vector<Ref<PaintSurface>> on) {
    for (auto& old : surfaces) {
        if (!old) continue;
        old->onPress.forget(this);
        old->onMove.forget(this);
    }
    surfaces = std::move(on);
    for (auto& one : surfaces) {
        one->onPress.listen(this, &PaintBox::conjure);  // before its first dot
        if (drawer) one->onPress.listen(this, &PaintBox::disappearDrawer);
        if (colourParticle) one->onMove.listen(this, &PaintBox::sprinkle);
    }
    apply();
}

void PaintBox::apply() const {
    for (auto& one : surfaces) {
        if (!one) continue;  // its picture was put away
        one->brushKind = brush;
        one->pattern = tile;
        if (brushSize > 0) one->eraserSize = brushSize;
        if (auto& sound = openRow == colour ? colourSound : fillSound) one->brushSound = sound;
    }
}

void PaintBox::frame() {
    conjure();
    if (isAway) hopForPainter(tools.at(openRow)->parent());
}

/// The wand takes any paint of the row, wherever the finger comes down.
void PaintBox::conjure() {
    if (isMagic && isPointerPressed() && std::exchange(conjuredAt, frameCount()) != frameCount())
        take(openRow, randomInt(0, static_cast<int>(pansOf(openRow).size())));
}

void PaintBox::selectColourSection(int id) {
    appearDrawer();
    openRow = id;
    isMagic = false;
    onTool();
    bringBack();
    take(id, 0);
}

void PaintBox::bringBack() {
    isAway = false;
    showOnly(colourSections, openRow);
    bool isErasing = brush == PaintSurface::BrushKind::eraser;
    showOnly(tools, isErasing ? -1 : openRow);
    if (eraserTick) eraserTick->setShown(isErasing);
}

void PaintBox::putAway() {
    isAway = true;
    disappearDrawer();
    layWandDown();
    showOnly(colourSections, -1);
    showOnly(tools, -1);
    if (eraserTick) eraserTick->hide();
}

void PaintBox::pick(int section, int id) {
    isMagic = false;
    take(section, id);
    onPaint(id);
}

void PaintBox::take(int section, int id) {
    paintId = id;
    if (section == colour) {
        PaintSurface::takenColour = colourButton.at(id)->get<PanColour>()->colour;
        brush = pen;
    } else {
        Texture& made = tiles[{section, id}];
        if (!made) made = section == glitter ? tileOf(glitters.at(id), glitterTile) : tileOf(patterns.at(id), patternTile);
        tile = made;
        brush = PaintSurface::BrushKind::stickerImage;
    }
    if (eraserTick) eraserTick->hide();
    showOnly(tools, section);
    tick(section, isMagic ? -1 : id);
    apply();
}

/// The last thing on a pan is the mark of the chosen one.
void PaintBox::tick(int section, int id) {
    for (int row : {colour, glitter, pattern})
        for (int i = 0; auto& pan : pansOf(row)) pan->children().back()->setShown(row == section && i++ == id);
    for (auto& one : magicTick) one->setShown(isMagic);
}

void PaintBox::selectMagic() {
    isMagic = true;
    take(openRow, 0);
}

void PaintBox::layWandDown() {
    if (std::exchange(isMagic, false)) tick(openRow, paintId);
}

void PaintBox::selectEraser() {
    appearDrawer();
    isMagic = false;
    brush = PaintSurface::BrushKind::eraser;
    onTool();
    bringBack();
    tick(openRow, -1);
    apply();
}

// ---- Brushes

void PaintBox::changePaintBrushSize(int size) {
    disappearDrawer();
    brushSize = size;
    for (auto& one : brushes) one->children().back()->setShown(one->name == std::to_string(size));
    apply();
}

void PaintBox::slideDrawer(float x) {
    if (!drawer) return;
    for (auto& one : drawer->allBelow<Collider>()) one->setOn(x != closedAt);  // on its way back it breaks no line
    motion::stopAll(drawer);
    moveLocal(drawer, {x, drawer->localPosition().y}, 0.5f).ease(Ease::linear);
}

void PaintBox::sprinkle(Vec2 place) {
    if (brush == PaintSurface::BrushKind::eraser) return;
    colourParticle->tints = {brush == pen ? PaintSurface::takenColour : Colour{}};
    colourParticle->setPosition(place);
    colourParticle->show();
    particlesEnd.stop();
    particlesEnd = after(1, [this] { colourParticle->hide(); });
}
