#include "games/dressup/nail_salon/nail_tools.h"

#include <cmath>

#include "core/drag/drag.h"
#include "core/player/arrivals.h"
#include "core/player/bought_nails.h"
#include "core/player/constant.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/interface/scroll_view.h"
#include "engine/outline.h"
#include "engine/settings.h"
#include "games/dressup/nail_salon/free_design.h"

namespace nail_salon {

namespace {

constexpr int nailWidth = 218, nailHeight = 383;
constexpr float smallest = 0.5f, largest = 2.6f;  // things on a nail
constexpr int barWidth = 340;
constexpr Vec2 aboveView{0, 8};  // of a nail: stencils come from there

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

Ref<NailPalette> paletteOfSalon(Kind kind) {
    for (auto& one : objectTemplate("games/dressup/nail_salon/salon")->allBelow<NailPalette>(true))
        if (one->kind == kind) return one;
    return nullptr;
}

Kind kindOf(DecorationType type) { return kinds[static_cast<int>(type)]; }

/// From black through strong colours to pale ones, and back to dark.
Colour colourOfBar(int column) {
    if (column < 20) return {0.1f, 0.08f, 0.14f};
    if (column <= 130) return hue((column - 20) / 118.f, 0.08f) * Colour{0.9f, 0.86f, 0.94f};
    if (column < 320) return hue((column - 131) / 200.f, 0.55f);
    return {0.45f, 0.3f, 0.6f};
}

bool takesColour(DecorationType type, const Picture& picture) {
    return type == DecorationType::whiteSticker || (type == DecorationType::pattern && !picture.name().ends_with("bright"));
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
        buttons.push_back(one);
    }
    arrivals::onRecord.listen(this, &NailPalette::showPrices);
}

std::string NailPalette::key(int index) const {
    return bought_nails::name(kind == patterns        ? bought_nails::patterns
                              : kind == whiteStickers ? bought_nails::whiteStickers
                              : kind == stickers      ? bought_nails::stickers
                              : kind == papers        ? bought_nails::papers
                                                      : bought_nails::gems,
                              index);
}
bool NailPalette::isOwned(int index) const { return index < soldFrom || isNone(index) || settings.get(key(index), 0) == 1; }
void NailPalette::own(int index) {
    settings.set(key(index), 1);
    showPrices();
}
void NailPalette::showPrices() {
    for (int i = 0; i < static_cast<int>(buttons.size()); i++) buttons[i]->child("Price")->setShown(!isOwned(i));
}

void NailPalette::tintWith(const Colour& colour, bool isPale) {
    if (kind != patterns && kind != whiteStickers && kind != stencils) return;
    for (auto& one : buttons) {
        auto ground = one->child("View/Ground")->get<Sprite>();
        auto thing = one->child("View/Thing")->get<Sprite>();
        ground->object().show();
        if (kind == stencils) ground->object().setLocalScale({0.5f, 0.93f});  // seen through the holes alone
        ground->colour = kind == stencils ? colour : isPale ? colourOfBar(0) : Colour{};
        if (kind != stencils && !thing->picture.name().ends_with("bright")) thing->colour = colour;
    }
}

Ref<Object> NailPalette::firstInView() const {
    std::vector<Ref<Object>> free;
    for (int i = 0; i < static_cast<int>(buttons.size()); i++)
        if (isOwned(i) && !isNone(i)) free.push_back(buttons[i]);
    return HelpingHand::firstInView(free);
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
    playClick();
    tools.buyPop->ask(object().child("View"), palette->price, [palette, which = index] {
        palette->own(which);
        if (!FreeDesign::instance->isMatch) NailTools::instance->take(which);
    });
}

// ---- An open nail

void NailTools::created() {
    Texture bar(barWidth, 40);
    for (int x = 0; x < barWidth; x++)
        for (int y = 0; y < bar.height(); y++) bar.set(x, y, Pixel::of(colourOfBar(x)));
    colourBar->picture = Picture::from(bar);
    brushPlace = stencilBrush->position();
}

void NailTools::frame() { brushTip->setShown(draggedObject() == &brushSizeSlider->object()); }

void NailTools::open(const Ref<Nail>& which) {
    nail = which;
    nail->get<Collider>()->setOn(false);
    nail->surface->brushSound = brushSound;
    nail->surface->onStrokeEnd.forget(this);
    nail->surface->onStrokeEnd.listen(this, &NailTools::notePaint);
    nail->surface->onMove.forget(this);
    nail->surface->onMove.listen(this, &NailTools::followFinger);
    openPalette(0);
}

void NailTools::close() {
    liftCover();
    sheet->hide();
    setPainting(false);
    for (auto& one : nail->laid->allBelow<Collider>()) one->setOn(false);
    nail->get<Collider>()->setOn(true);
    chosen = nullptr;
    nail = nullptr;
}

void NailTools::setPainting(bool on) {
    nail->surface->setOn(on);
    nail->surface->get<Collider>()->setOn(on);
}

void NailTools::openPalette(int index) {
    playClick();
    tab = index;
    for (int i = 0; i < static_cast<int>(palettes.size()); i++) {
        palettes[i]->object().setShown(i == index);
        tabs[i]->setShown(i == index);
    }
    liftCover();
    sheet->hide();
    eraserMark->hide();
    setPainting(palette()->paints());
    chosen = nullptr;
    for (auto& one : nail->laid->allBelow<Decoration>()) {
        bool isMeant = !palette()->paints() && palette()->kind < Kind::papers && one->itemType == typeOf(palette()->kind);
        one->get<Collider>()->setOn(isMeant && one->itemType != DecorationType::pattern);
        if (isMeant) chosen = one;
    }
    showColour();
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
            playClick();
            return paintWith(index);
        case Kind::papers:
            return layPaper(index);
        case Kind::stencils:
            return layStencil(index);
        default:
            return lay(typeOf(palette()->kind), index);
    }
}

Ref<Object> NailTools::nextTouch() const {
    if (scissors->isActive()) return scissors;
    bool isBrushInHand = (palette()->paints() && paint >= 0) || stencil >= 0;  // and not the eraser
    if (isBrushInHand) return nail->surface;
    return palette()->firstInView();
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
        PaintSurface::takenColour = palette()->shades.at(index);
    else
        surface.pattern = palette()->tile(index);
    resizeBrush();
}

void NailTools::takeEraser() {
    if (!palette()->paints()) openPalette(0);
    playClick();
    palette()->mark(-1);
    eraserMark->show();
    paint = -1;
    nail->surface->brushKind = PaintSurface::BrushKind::eraser;
}

void NailTools::notePaint() {
    layBrushDown();
    if (!nail || !palette()->paints() || paint < 0) return;
    nail->colorType = palette()->kind == Kind::colours ? "color" : "gradent";
    nail->colorIndex = paint + (palette()->kind == Kind::glitters ? paletteOf(Kind::gradients)->count() : 0);
    if (randomInt(0, 4) == 0) Drag::onAccepted(nail);
}

void NailTools::followFinger(Vec2 place) {
    sprinkle(place);
    if (!stencilBrush->isShown()) return;
    motion::stopAll(stencilBrush);
    stencilBrush->setPosition(place);
}
void NailTools::layBrushDown() {
    if (stencilBrush->isShown()) move(stencilBrush, brushPlace, 0.3f);
}

void NailTools::sprinkle(Vec2 place) {
    auto type = nail->surface->brushKind;
    if (type == PaintSurface::BrushKind::eraser) return;
    sprinkles->tints = {type == PaintSurface::BrushKind::colourImage ? PaintSurface::takenColour : Colour{}};
    sprinkles->setPosition(place);
    sprinkles->show();
    sprinklesEnd.stop();
    sprinklesEnd = after(0.5f, [this] { sprinkles->hide(); });
}

void NailTools::resizeBrush() {
    constexpr float tipRadius = 54;  // in pixels of the nail
    nail->surface->eraserSize = static_cast<int>(mix(8.f, 48.f, brushSizeSlider->value));
    brushTip->setLocalScale(static_cast<float>(nail->surface->eraserSize) / tipRadius);
    brushSizeSlider->knob->setLocalScale(mix(0.75f, 1.25f, brushSizeSlider->value));
}

// ---- Things that lie on it

/// The nail has room for so many of a kind, and for one pattern: another one takes its size on.
void NailTools::lay(DecorationType type, int index) {
    auto there = nail->things(type);
    size_t most = type == DecorationType::diamond ? 10 : 20;
    if (there.size() >= most) return play(refusal);
    play(landing, {.overlaps = true});
    if (palette()->isNone(index)) {
        for (auto& one : there) one->object().destroy();
        return choose(nullptr);
    }
    auto made = put(*nail, type, index);
    if (type == DecorationType::pattern && !there.empty()) {
        made->object().setLocalScale(there[0]->object().localScale());
        there[0]->destroy();
    }
    tint(*made, patternColour);
    if (takesColour(*made)) made->column = patternColumn;
    if (type != DecorationType::pattern) {
        made->object().setLocalPosition({randomFloat(-0.5f, 0.5f), randomFloat(-1.1f, 1.1f)});
        layWherePulled(*made, onNail);
        punchScale(made, {0.4f, 0.4f}, 0.4f);
    }
    choose(made);
    Drag::onAccepted(made);
}

/// Each kind lies above the one before it, whatever came first: patterns, which end at the nail's edge, white stickers, coloured
/// ones, diamonds, gems.
Ref<Decoration> NailTools::put(const Nail& on, DecorationType type, int index) const {
    static constexpr int heights[] = {0, 4, 2, 1, 3};  // by type
    auto height = [](DecorationType of) { return heights[static_cast<int>(of)]; };
    auto there = on.laid->allBelow<Decoration>();
    auto below = std::ranges::count_if(there, [&](auto& one) { return height(one->itemType) <= height(type); });
    auto made = copy(thing, on.laid);
    made->itemType = type;
    made->index = index;
    made->object().setIndex(static_cast<int>(below));
    made->get<Sprite>()->picture = paletteOf(kindOf(type))->pictures.at(index);
    if (type == DecorationType::pattern) {
        made->get<Sprite>()->masked = Masked::inside;
        made->get<Collider>()->setOn(false);
    }
    if (type == DecorationType::gem) {  // each glitters in its own time
        made->get<Animator>()->speed = randomFloat(0.5f, 1);
        made->get<Animator>()->playFrom("pulse", randomFloat(0, 1));
    }
    return made;
}

void NailTools::tint(Decoration& one, const Colour& colour) const {
    if (takesColour(one)) one.get<Sprite>()->colour = colour;
}

int NailTools::barColumn() const { return static_cast<int>(colourSlider->value * (barWidth - 1)); }
float NailTools::knobForColumn(int column) { return static_cast<float>(column) / (barWidth - 1); }
float NailTools::knobForSize(float size) { return (size - smallest) / (largest - smallest); }

void NailTools::choose(const Ref<Decoration>& which) {
    chosen = which;
    showSliders();
}

void NailTools::throwAway(const Ref<Decoration>& which) {
    play(landing, {.overlaps = true});
    copyAt(objectTemplate("core/effects/pop"), which->position());
    auto type = which->itemType;
    which->destroy();
    auto left = nail->things(type);
    choose(left.empty() ? nullptr : left.back());
}

void NailTools::showSliders() {
    Changes can;
    if (chosen) can = changes ? changes() : Changes{true, chosen->itemType != DecorationType::pattern, takesColour(*chosen)};
    brushSizeSlider->object().setShown(palette()->paints() || stencil >= 0);
    sizeSlider->object().setShown(can.size);
    turnSlider->object().setShown(can.turn);
    colourSlider->object().setShown(stencil >= 0 || can.colour);
    if (!chosen) return;
    sizeSlider->value = knobForSize(chosen->object().localScale().x);
    turnSlider->value = 0.5f - std::remainder(chosen->object().localTurn(), 360.f) / 360;
}

void NailTools::resizeThing() {
    playApart("pixel", 0.3f);
    if (chosen) chosen->object().setLocalScale(mix(smallest, largest, sizeSlider->value));
    onSlide();
}
void NailTools::turnThing() {
    playApart("pixel", 0.3f);
    if (chosen) chosen->object().setLocalTurn((0.5f - turnSlider->value) * 360);
}
void NailTools::colourThing() {
    playApart("pixel", 0.3f);
    chooseColour(barColumn());
    if (stencil >= 0) PaintSurface::takenColour = patternColour;
    if (chosen) {
        tint(*chosen, patternColour);
        if (takesColour(*chosen)) chosen->column = patternColumn;
    }
    onSlide();
}

void NailTools::chooseColour(int column) {
    patternColumn = column;
    patternColour = colourOfBar(column);
    showColour();
}

void NailTools::showColour() {
    constexpr int firstPale = 131, lastPale = 319;
    palette()->tintWith(patternColour, patternColumn >= firstPale && patternColumn <= lastPale);
    stencilBrush->child("Tip")->get<Sprite>()->colour = patternColour;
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
    nailBelow->picture = nail->shape->picture;
    hole->object().hide();
    scissors->setLocalPosition({0, -2});
    scissors->show();
    motion::stopAll(scissors);
    motion::stopAll(sheet);
    sheet->setPosition(nail->position());
    sheet->show();
    play(landing);
}

/// The scissors go once around the nail, which has its piece by then.
void NailTools::cutPaper() {
    if (!scissors->isActive() || motion::isAnyRunning(scissors)) return;
    play(knifeSound);
    nail->surface->fill(paper);
    auto& shape = nail->shape->picture;
    Texture solid = shape.texture();
    Rect box = shape.box();
    Vec2 pixel = box.size() * Vec2{1 / static_cast<float>(solid.width()), 1 / static_cast<float>(solid.height())};
    auto edge = outlinesOf(solid).at(0);
    for (Vec2& place : edge) place = nail->shape->object().world()(box.min + place * pixel);
    edge.push_back(edge[0]);
    follow(scissors, edge, 0.9f, false).then([this] {
        if (sheet->isShown()) takePaperOff();
    });
}

/// The nail keeps its piece, and the rest flies off.
void NailTools::takePaperOff() {
    hole->picture = nail->shape->picture;
    hole->object().show();
    scissors->hide();
    moveBy(sheet, {0, 11}, 0.8f).ease(Ease::quadIn).then([this] { sheet->hide(); });
    copyAt(objectTemplate("core/effects/success"), nail->position());
    Drag::onAccepted(sheet);
}

/// One that lies there goes first.
void NailTools::layStencil(int index) {
    if (index == stencil) return;
    auto picture = palette()->pictures.at(index);
    auto lower = [this, picture] {
        motion::stopAll(cover);
        cover->picture = picture;
        cover->object().show();
        cover->object().setPosition(nail->position() + aboveView);
        move(cover, nail->position(), 0.4f);
        play(landing);
    };
    if (cover->object().isShown())
        raiseCover().then(lower);
    else
        lower();
    stencil = index;
    nail->surface->stencil = picture.texture().scaled(nailWidth, nailHeight);
    nail->surface->brushKind = PaintSurface::BrushKind::colourImage;
    PaintSurface::takenColour = patternColour;
    setPainting(true);
    stencilBrush->show();
    showSliders();
}

void NailTools::takeStencilOff() {
    if (!nail || stencil < 0) return;
    play(landing);
    liftCover();
    setPainting(false);
    palette()->mark(-1);
    showSliders();
}

void NailTools::liftCover() {
    if (stencil < 0) return;
    stencil = -1;
    nail->surface->stencil = {};
    stencilBrush->hide();
    raiseCover().then([this] { cover->object().hide(); });
}

Tween NailTools::raiseCover() {
    motion::stopAll(cover);
    return move(cover, nail->position() + aboveView, 0.4f).ease(Ease::quadIn);
}

}  // namespace nail_salon
