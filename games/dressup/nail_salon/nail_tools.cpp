#include "games/dressup/nail_salon/nail_tools.h"

#include <cmath>

#include "core/drag/drag.h"
#include "core/player/constant.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/collider.h"
#include "engine/interface/scroll_view.h"
#include "engine/settings.h"

namespace nail_salon {

namespace {

constexpr int nailWidth = 218, nailHeight = 383;
constexpr float smallest = 0.5f, largest = 2.2f;  // things on a nail
constexpr int barWidth = 340;

using Kind = NailPalette::Kind;

/// By the types of what lies there.
constexpr Kind kinds[] = {Kind::patterns, Kind::gems, Kind::stickers, Kind::whiteStickers, Kind::diamonds};
DecorationType typeOf(Kind kind) { return static_cast<DecorationType>(std::ranges::find(kinds, kind) - std::begin(kinds)); }

bool takesColour(const Decoration& thing) { return nail_salon::takesColour(thing.itemType, thing.get<Sprite>()->picture); }

/// A colour wheel's hue, with so much white in it.
Colour hue(float turn, float white) {
    auto channel = [&](float offset) {
        float at = std::abs(std::fmod(turn + offset, 1.f) * 6 - 3) - 1;
        return mix(std::clamp(at, 0.f, 1.f), 1.f, white);
    };
    return {channel(0), channel(2 / 3.f), channel(1 / 3.f)};
}

}  // namespace

Kind kindOf(DecorationType type) { return kinds[static_cast<int>(type)]; }

/// From black through strong colours to pale ones, and back to dark.
Colour colourOfBar(int column) {
    if (column < 20) return {0.1f, 0.08f, 0.14f};
    if (column <= 130) return hue((column - 20) / 118.f, 0.08f) * Colour{0.9f, 0.86f, 0.94f};
    if (column < 320) return hue((column - 131) / 200.f, 0.55f);
    return {0.45f, 0.3f, 0.6f};
}

bool takesColour(DecorationType type, const Picture& picture) {
    return type == DecorationType::WHITESTICKER || (type == DecorationType::PATTERN && !picture.name().ends_with("bright"));
}

// ---- Palettes

int NailPalette::count() const {
    return kind == colours     ? static_cast<int>(shades.size())
           : kind == gradients ? static_cast<int>(shades.size()) / 2
                               : static_cast<int>(pictures.size());
}

Texture NailPalette::tile(int index) const {
    if (kind == colours) return Texture(1, 1, Pixel::of(shades.at(index)));
    if (kind == glitters || kind == papers) return tileOf(pictures.at(index), kind == papers ? 150 : 100);
    Texture made(nailWidth, nailHeight);
    auto pixels = made.paint();
    for (int y = 0; y < nailHeight; y++) {
        Pixel row = Pixel::of(mix(shades.at(index * 2 + 1), shades.at(index * 2), static_cast<float>(y) / nailHeight));
        std::fill_n(pixels.begin() + y * nailWidth, nailWidth, row);
    }
    return made;
}

void NailPalette::created() {
    for (int i = 0; i < count(); i++) {
        auto one = copy(button, content);
        one->get<NailChoice>()->index = i;
        auto thing = one->child("View/Thing")->get<Sprite>();
        if (kind == colours)
            thing->colour = shades[i];
        else if (kind == gradients)
            thing->picture = Picture::from(tile(i));
        else
            thing->picture = pictures[i];
        thing->object().setLocalScale(size);
        one->child("Price")->setShown(!isOwned(i));
        buttons.push_back(one);
    }
}

/// As it has always been called among the settings: "Pattern3".
std::string NailPalette::key(int index) const {
    const char* name = kind == patterns        ? "Pattern"
                       : kind == whiteStickers ? "WhiteSticker"
                       : kind == stickers      ? "ColorSticker"
                       : kind == papers        ? "Nailpaper"
                                               : "Gems";
    return name + std::to_string(index);
}
bool NailPalette::isOwned(int index) const { return index < soldFrom || settings.get(key(index), 0) == 1; }
void NailPalette::own(int index) {
    settings.set(key(index), 1);
    buttons.at(index)->child("Price")->hide();
}

void NailPalette::tintWith(const Colour& colour) {
    if (kind == patterns || kind == whiteStickers)
        for (auto& one : buttons)
            if (auto thing = one->child("View/Thing")->get<Sprite>(); !thing->picture.name().ends_with("bright"))
                thing->colour = colour;
}

void NailPalette::mark(int index) {
    for (int i = 0; i < static_cast<int>(buttons.size()); i++) buttons[i]->child("Chosen")->setShown(i == index);
}

void NailPalette::reveal(int index) {
    constexpr float first = 1.7f, row = 1.94f;
    get<ScrollView>()->setPlace(std::max(first, row * static_cast<float>(index / 2)));
}

void NailChoice::take() {
    auto& tools = *NailTools::instance;
    auto palette = object().getAbove<NailPalette>();
    if (palette->isOwned(index)) return tools.take(index);
    SoundManager::instance->playButtonSound(0);
    tools.buyPop->ask(object().child("View"), palette->price, [palette, which = index] {
        palette->own(which);
        NailTools::instance->take(which);
    });
}

// ---- An open nail

void NailTools::created() {
    Texture bar(barWidth, 40);
    for (int x = 0; x < barWidth; x++)
        for (int y = 0; y < bar.height(); y++) bar.set(x, y, Pixel::of(colourOfBar(x)));
    colourBar->picture = Picture::from(bar);
}

void NailTools::open(const Ref<Nail>& which) {
    nail = which;
    nail->get<Collider>()->setOn(false);
    nail->surface->brushSound = brushSound;
    nail->surface->onStrokeEnd.forget(this);
    nail->surface->onStrokeEnd.listen(this, &NailTools::notePaint);
    nail->surface->onMove.forget(this);
    nail->surface->onMove.listen(this, &NailTools::sprinkle);
    activateSpecificItem(0);
}

void NailTools::close() {
    liftCover();
    sheet->hide();
    setPainting(false);
    for (auto& one : nail->gemsAndStickerParent->allBelow<Collider>()) one->setOn(false);
    nail->get<Collider>()->setOn(true);
    chosen = nullptr;
    nail = nullptr;
}

void NailTools::setPainting(bool on) {
    nail->surface->setOn(on);
    nail->surface->get<Collider>()->setOn(on);
}

void NailTools::activateSpecificItem(int index) {
    SoundManager::instance->playButtonSound(0);
    tab = index;
    for (int i = 0; i < static_cast<int>(itemHolders.size()); i++) {
        itemHolders[i]->object().setShown(i == index);
        menuItem[i]->setShown(i == index);
    }
    liftCover();
    sheet->hide();
    eraserMark->hide();
    setPainting(palette()->paints());
    chosen = nullptr;
    for (auto& one : nail->gemsAndStickerParent->allBelow<Decoration>()) {
        bool isMeant = !palette()->paints() && palette()->kind < Kind::papers && one->itemType == typeOf(palette()->kind);
        one->get<Collider>()->setOn(isMeant && one->itemType != DecorationType::PATTERN);
        if (isMeant) chosen = one;
    }
    palette()->tintWith(patternColour);
    palette()->mark(-1);
    if (palette()->paints()) paintWith(0);
    showSliders();
}

void NailTools::take(int index) {
    palette()->mark(index);
    if (onTake && onTake(index)) return;
    switch (palette()->kind) {
        case Kind::colours:
        case Kind::gradients:
        case Kind::glitters:
            SoundManager::instance->playButtonSound(0);
            return paintWith(index);
        case Kind::papers:
            return layPaper(index);
        case Kind::stencils:
            return layStencil(index);
        default:
            return lay(typeOf(palette()->kind), index);
    }
}

// ---- Paint

void NailTools::paintWith(int index) {
    auto& surface = *nail->surface;
    eraserMark->hide();
    palette()->mark(index);
    paint = index;
    bool isPlain = palette()->kind == Kind::colours;
    surface.brushKind = isPlain ? PaintSurface::BrushKind::colourImage : PaintSurface::BrushKind::stickerImage;
    if (isPlain)
        Constant::PENCOLOR = palette()->shades.at(index);
    else
        surface.pattern = palette()->tile(index);
    paintBrushSize();
}

void NailTools::eraserSelected() {
    if (!palette()->paints()) activateSpecificItem(0);
    SoundManager::instance->playButtonSound(0);
    palette()->mark(-1);
    eraserMark->show();
    paint = -1;
    nail->surface->brushKind = PaintSurface::BrushKind::Eraser;
}

void NailTools::notePaint() {
    if (!nail || !palette()->paints() || paint < 0) return;
    nail->colorType = palette()->kind == Kind::colours ? "color" : "gradent";
    nail->colorIndex = paint + (palette()->kind == Kind::glitters ? paletteOf(Kind::gradients)->count() : 0);
    if (randomInt(0, 4) == 0) Drag::onAccepted(nail);
}

void NailTools::sprinkle(Vec2 place) {
    auto type = nail->surface->brushKind;
    if (type == PaintSurface::BrushKind::Eraser) return;
    sprinkles->tints = {type == PaintSurface::BrushKind::colourImage ? Constant::PENCOLOR : Colour{}};
    sprinkles->setPosition(place);
    sprinkles->show();
    sprinklesEnd.stop();
    sprinklesEnd = after(0.5f, [this] { sprinkles->hide(); });
}

void NailTools::paintBrushSize() {
    nail->surface->eraserSize = static_cast<int>(mix(8.f, 48.f, brushSizeSlider->value));
    brushSizeSlider->knob->setLocalScale(mix(0.75f, 1.25f, brushSizeSlider->value));
}

// ---- Things that lie on it

/// The nail has room for so many of a kind, and for one pattern: taken again, that comes off.
void NailTools::lay(DecorationType type, int index) {
    auto there = nail->things(type);
    size_t most = type == DecorationType::DIMONDS ? 10 : 20;
    if (there.size() >= most) return play(refusal);
    play(landing, {.overlaps = true});
    if (type == DecorationType::PATTERN && !there.empty()) {
        there[0]->destroy();
        if (there[0]->indexNumber == index) {
            palette()->mark(-1);
            return selectObjectByTapping(nullptr);
        }
    }
    auto made = put(*nail, type, index);
    tint(*made, patternColour);
    if (takesColour(*made)) made->colourCode = patternColumn;
    if (type != DecorationType::PATTERN) {
        made->object().setLocalPosition({randomFloat(-0.5f, 0.5f), randomFloat(-1.1f, 1.1f)});
        punchScale(made, {0.4f, 0.4f}, 0.4f);
    }
    selectObjectByTapping(made);
    Drag::onAccepted(made);
}

/// A pattern lies below all else and ends at the nail's edge.
Ref<Decoration> NailTools::put(const Nail& on, DecorationType type, int index) const {
    auto made = copy(thing, on.gemsAndStickerParent);
    made->itemType = type;
    made->indexNumber = index;
    made->get<Sprite>()->picture = paletteOf(kindOf(type))->pictures.at(index);
    if (type == DecorationType::PATTERN) {
        made->object().setIndex(0);
        made->get<Sprite>()->masked = Masked::inside;
        made->get<Collider>()->setOn(false);
    }
    return made;
}

void NailTools::tint(Decoration& one, const Colour& colour) const {
    if (takesColour(one)) one.get<Sprite>()->colour = colour;
}

int NailTools::barColumn() const { return static_cast<int>(colourSlider->value * (barWidth - 1)); }

void NailTools::selectObjectByTapping(const Ref<Decoration>& which) {
    chosen = which;
    showSliders();
}

void NailTools::throwAway(const Ref<Decoration>& which) {
    copyAt(objectTemplate("core/effects/pop"), which->position());
    which->destroy();
    chosen = nullptr;
    showSliders();
}

void NailTools::showSliders() {
    bool hasThing = hasSizes && chosen;
    brushSizeSlider->object().setShown(palette()->paints() || nail->surface->stencil);
    scaleSlider->object().setShown(hasThing);
    rotationSlider->object().setShown(hasThing && chosen->itemType != DecorationType::PATTERN);
    colourSlider->object().setShown(nail->surface->stencil || (hasThing && takesColour(*chosen)));
    if (!hasThing) return;
    scaleSlider->value = (chosen->object().localScale().x - smallest) / (largest - smallest);
    rotationSlider->value = 0.5f - std::remainder(chosen->object().localTurn(), 360.f) / 360;
}

void NailTools::scaleChange() {
    playApart("pixel", 0.3f);
    if (chosen) chosen->object().setLocalScale(mix(smallest, largest, scaleSlider->value));
}
void NailTools::rotationChange() {
    playApart("pixel", 0.3f);
    if (chosen) chosen->object().setLocalTurn((0.5f - rotationSlider->value) * 360);
}
void NailTools::colourChange() {
    playApart("pixel", 0.3f);
    patternColumn = barColumn();
    patternColour = colourOfBar(patternColumn);
    palette()->tintWith(patternColour);
    if (nail->surface->stencil) Constant::PENCOLOR = patternColour;
    if (chosen) {
        tint(*chosen, patternColour);
        if (takesColour(*chosen)) chosen->colourCode = patternColumn;
    }
}

// ---- Papers and stencils

void NailTools::layPaper(int index) {
    constexpr int aside = 33, below = 24;  // how far it reaches beyond the nail, in pixels of that
    paper = palette()->tile(index);
    Texture whole(nailWidth + 2 * aside, nailHeight + 2 * below);
    auto pixels = whole.paint();
    for (int y = 0; y < whole.height(); y++)
        for (int x = 0; x < whole.width(); x++)
            pixels[size_t(y) * whole.width() + x] = paper.at((x + paper.width() - aside % paper.width()) % paper.width(),
                                                             (y + paper.height() - below % paper.height()) % paper.height());
    sheetPaper->picture = Picture::from(whole);
    hole->object().hide();
    scissors->show();
    motion::stopAll(sheet);
    sheet->setPosition(nail->position());
    sheet->show();
    play(landing);
}

/// The nail keeps its piece, and the rest flies off.
void NailTools::cutPaper() {
    if (!scissors->isActive()) return;
    play(knifeSound);
    nail->surface->fill(paper);
    hole->picture = nail->shape->picture;
    hole->object().show();
    scissors->hide();
    moveBy(sheet, {0, 11}, 0.8f).after(0.3f).ease(Ease::quadIn).then([this] { sheet->hide(); });
    copyAt(objectTemplate("core/effects/success"), nail->position());
    Drag::onAccepted(sheet);
}

void NailTools::layStencil(int index) {
    auto picture = palette()->pictures.at(index);
    cover->picture = picture;
    cover->object().show();
    motion::stopAll(cover);
    cover->object().setPosition(nail->position() + Vec2{0, 8});
    move(cover, nail->position(), 0.4f);
    play(landing);
    nail->surface->stencil = picture.texture().scaled(nailWidth, nailHeight);
    nail->surface->brushKind = PaintSurface::BrushKind::colourImage;
    Constant::PENCOLOR = patternColour;
    setPainting(true);
    showSliders();
}

void NailTools::liftCover() {
    if (!nail->surface->stencil) return;
    nail->surface->stencil = {};
    moveBy(cover, {0, 8}, 0.4f).ease(Ease::quadIn).then([this] { cover->object().hide(); });
}

}  // namespace nail_salon
