#include "games/dressup/nail_salon/nail_tools.h"

#include <cmath>

#include "core/drag/drag.h"
#include "core/game_manager/game_manager.h"
#include "core/player/constant.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/interface/scroll_view.h"
#include "engine/settings.h"
#include "games/dressup/nail_salon/free_design.h"

namespace nail_salon {

namespace {

constexpr int nailWidth = 218, nailHeight = 383;
constexpr float sizes[] = {0.7f, 1, 1.5f, 2.2f};  // things on a nail
constexpr int brushes[] = {20, 36, 56};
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
    return gradient(index, nailWidth, nailHeight);
}

Texture NailPalette::gradient(int index, int width, int height) const {
    Texture made(width, height);
    auto pixels = made.paint();
    for (int y = 0; y < height; y++) {
        Pixel row =
            Pixel::of(mix(shades.at(index * 2 + 1), shades.at(index * 2), static_cast<float>(y) / static_cast<float>(height)));
        std::fill_n(pixels.begin() + y * width, width, row);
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
            thing->picture = Picture::from(gradient(i, 4, 96), Rect::around({}, Vec2{nailWidth, nailHeight} / 100));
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

/// The first tap shows what it costs, and the second one pays.
bool NailPalette::buy(int index) {
    auto& smileys = GameManager::instance->gameData.TotalSmiley;
    auto cost = buttons.at(index)->child("Price");
    if (smileys < price) {
        ::play(NailTools::instance->refusal);
        shakeTurn(cost, 20, 0.5f);
        return false;
    }
    if (offered != index) {
        constexpr float close = 2.2f;
        if (offered >= 0) scaleTo(buttons.at(offered)->child("Price"), 1, 0.2f);
        offered = index;
        SoundManager::instance->playButtonSound(0);
        scaleTo(cost, close, 0.3f).ease(Ease::backOut);
        return false;
    }
    offered = -1;
    smileys -= price;
    settings.set(key(index), 1);
    GameManager::instance->saveGameData();
    SoundManager::instance->playButtonSound(1);
    copyAt(objectTemplate("core/effects/success"), cost->position());
    cost->hide();
    return true;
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

void NailPalette::showBrush(int index, float share) {
    for (int i = 0; i < static_cast<int>(buttons.size()); i++)
        buttons[i]->child("View")->setLocalScale(i == index ? mix(0.4f, 1.f, share) : 1);
}

void NailPalette::reveal(int index) {
    constexpr float first = 0.915f, row = 1.83f;
    int last = std::max(0, (count() + 1) / 2 - 2);  // of the rows that can be the upper one
    get<ScrollView>()->setPlace(first + row * static_cast<float>(std::min(index / 2, last)));
}

void NailChoice::take() {
    auto palette = object().getAbove<NailPalette>();
    if (palette->isOwned(index) || palette->buy(index)) NailTools::instance->take(index);
}

// ---- An open nail

namespace {
constexpr int atOnce = 3;
/// Each finger comes with other tools than the one before. Colours are open anyway.
int firstFor(int finger) { return 1 + finger * atOnce; }
}  // namespace

void NailTools::open(const Ref<Nail>& which) {
    nail = which;
    nail->get<Collider>()->setOn(false);
    nail->surface->brushSound = brushSound;
    nail->surface->onStrokeEnd.forget(this);
    nail->surface->onStrokeEnd.listen(this, &NailTools::notePaint);
    nail->surface->onMove.forget(this);
    nail->surface->onMove.listen(this, &NailTools::sprinkle);
    int number = FreeDesign::instance->numberOf(nail);
    paintTool->takeUp(nail, number);
    activateSpecificItem(0);
    if (toolRow->isShown()) serveTools(firstFor(number));
}

void NailTools::close() {
    presenting.stop();
    paintTool->putDown();
    liftCover();
    sheet->hide();
    setPainting(false);
    for (auto& one : nail->gemsAndStickerParent->allBelow<Collider>()) one->setOn(false);
    nail->get<Collider>()->setOn(true);
    changeableObject = nullptr;
    nail = nullptr;
}

// ---- Three tools at a time

void NailTools::layOutTools(const std::vector<Vec2>& places, float size) {
    toolPlaces = places;
    for (auto& one : menuItem) one->parent()->setLocalScale(size);
}

void NailTools::bringTools() {
    if (!nail || toolRow->isShown()) return;
    toolRow->show();
    serveTools(firstFor(FreeDesign::instance->numberOf(nail)));
}

void NailTools::serveTools(int first) {
    for (auto& one : menuItem) one->parent()->hide();
    atHand.clear();
    nextTool = first;
    for (int i = 0; i < atOnce; i++) {
        atHand.push_back(-1);
        bringTool(i);
    }
    presenting.stop();
    presenting = run(presentTools());
}

/// The next one of all that there are.
void NailTools::bringTool(int place) {
    if (atHand[place] >= 0) menuItem[atHand[place]]->parent()->hide();
    atHand[place] = nextTool++ % static_cast<int>(menuItem.size());
    auto tool = menuItem[atHand[place]]->parent();
    motion::finishAll(tool);
    tool->setLocalPosition(toolPlaces.at(place));
    tool->show();
    punchScale(tool, {0.25f, 0.3f}, 0.5f);
}

/// What the child has worked with makes room for another tool as soon as it takes up the next.
void NailTools::replaceUsedTool() {
    auto place = std::ranges::find(atHand, tab);
    if (wasUsed && place != atHand.end()) bringTool(static_cast<int>(place - atHand.begin()));
    wasUsed = false;
}

/// They hop one after another, and now and then one of them again.
Routine NailTools::presentTools() {
    constexpr float apart = 0.35f, rest = 3.5f;
    for (int turn = 0;; turn++) {
        punchScale(menuItem[atHand[turn % atOnce]]->parent(), {0.16f, 0.22f}, 0.5f);
        co_await seconds(turn + 1 < atOnce ? apart : rest);
    }
}

// ---- Work on the nail

void NailTools::setPainting(bool on) {
    nail->surface->setOn(on);
    nail->surface->get<Collider>()->setOn(on);
}

void NailTools::activateSpecificItem(int index) {
    SoundManager::instance->playButtonSound(0);
    if (tab != index) replaceUsedTool();
    tab = index;
    onTab(index);
    for (int i = 0; i < static_cast<int>(allItemHolder.size()); i++) {
        allItemHolder[i]->object().setShown(i == index);
        menuItem[i]->setShown(i == index);
    }
    liftCover();
    sheet->hide();
    eraserMark->hide();
    setPainting(palette()->paints());
    changeableObject = nullptr;
    for (auto& one : nail->gemsAndStickerParent->allBelow<Decoration>()) {
        bool isMeant = !palette()->paints() && palette()->kind < Kind::papers && one->itemType == typeOf(palette()->kind);
        one->get<Collider>()->setOn(isMeant && one->itemType != DecorationType::PATTERN);
        if (isMeant) changeableObject = one;
    }
    palette()->tintWith(colourOfBar(patternColumn));
    palette()->mark(-1);
    if (palette()->paints()) paintWith(0);
    showButtons();
}

void NailTools::take(int index) {
    palette()->mark(index);
    if (onTake && onTake(index)) return;
    switch (palette()->kind) {
        case Kind::colours:
        case Kind::gradients:
        case Kind::glitters:
            SoundManager::instance->playButtonSound(0);
            if (index == paint) brush = (brush + 1) % static_cast<int>(std::size(brushes));  // taken again: another brush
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
    useBrush();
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
    if (nail) {
        nail->face->play("idle");
        showButtons();
    }
    wasUsed = true;
    if (!nail || !palette()->paints() || paint < 0) return;
    nail->colorType = palette()->kind == Kind::colours ? "color" : "gradent";
    nail->colorIndex = paint + (palette()->kind == Kind::glitters ? paletteOf(Kind::gradients)->count() : 0);
    if (randomInt(0, 4) == 0) Drag::onAccepted(nail);
}

void NailTools::sprinkle(Vec2 place) {
    nail->laugh();  // it tickles
    auto type = nail->surface->brushKind;
    if (type == PaintSurface::BrushKind::Eraser) return;
    sprinkles->tints = {type == PaintSurface::BrushKind::colourImage ? Constant::PENCOLOR : Colour{}};
    sprinkles->setPosition(place);
    sprinkles->show();
    sprinklesEnd.stop();
    sprinklesEnd = after(0.5f, [this] { sprinkles->hide(); });
}

void NailTools::useBrush() {
    nail->surface->eraserSize = brushes[brush];
    palette()->showBrush(paint, nail->surface->hasTool ? 1 : static_cast<float>(brushes[brush]) / brushes[2]);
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
    tint(*made, colourOfBar(patternColumn));
    if (takesColour(*made)) made->colourCode = patternColumn;
    if (type != DecorationType::PATTERN) {
        made->object().setLocalScale(sizes[2]);
        made->object().setLocalPosition({randomFloat(-0.5f, 0.5f), randomFloat(-1.1f, 1.1f)});
        punchScale(made, {0.4f, 0.4f}, 0.4f);
    }
    selectObjectByTapping(made);
    wasUsed = true;
    nail->face->play("happy");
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

void NailTools::selectObjectByTapping(const Ref<Decoration>& which) {
    changeableObject = which;
    showButtons();
}

void NailTools::throwAway(const Ref<Decoration>& which) {
    copyAt(objectTemplate("core/effects/pop"), which->position());
    play(landing, {.overlaps = true});
    which->destroy();
    changeableObject = nullptr;
    showButtons();
}

void NailTools::showButtons() {
    bool hasThing = hasSizes && changeableObject;
    bool isPainting = palette()->paints() && nail->surface->hasPainted;  // before that there is nothing to correct
    eraserMark->parent()->setShown(isPainting);
    growButton->setShown(hasThing && changeableObject->itemType == DecorationType::PATTERN);
    colourButton->setShown(nail->surface->stencil || (hasThing && takesColour(*changeableObject)));
    colourButton->child("Drop")->get<Sprite>()->colour = colourOfBar(patternColumn);
}

void NailTools::grow() {
    SoundManager::instance->playButtonSound(0);
    if (!changeableObject) return;
    auto next = std::ranges::upper_bound(sizes, changeableObject->object().localScale().x + 0.01f);
    scaleTo(changeableObject, next == std::end(sizes) ? sizes[0] : *next, 0.2f);
}

void NailTools::growAndTurn() {
    constexpr float turn = 30;
    if (!hasSizes) return;
    grow();
    if (changeableObject) turnBy(changeableObject, -turn, 0.2f);
}

void NailTools::nextColour() {
    constexpr int step = 25;
    SoundManager::instance->playButtonSound(0);
    patternColumn = (patternColumn + step) % barWidth;
    Colour colour = colourOfBar(patternColumn);
    palette()->tintWith(colour);
    if (nail->surface->stencil) Constant::PENCOLOR = colour;
    if (changeableObject) {
        tint(*changeableObject, colour);
        if (takesColour(*changeableObject)) changeableObject->colourCode = patternColumn;
    }
    showButtons();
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
    wasUsed = true;
    moveBy(sheet, {0, 11}, 0.8f).after(0.3f).ease(Ease::quadIn).then([this] { sheet->hide(); });
    copyAt(objectTemplate("core/effects/success"), nail->position());
    nail->face->play("happy");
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
    Constant::PENCOLOR = colourOfBar(patternColumn);
    setPainting(true);
    showButtons();
}

void NailTools::liftCover() {
    if (!nail->surface->stencil) return;
    nail->surface->stencil = {};
    moveBy(cover, {0, 8}, 0.4f).ease(Ease::quadIn).then([this] { cover->object().hide(); });
}

}  // namespace nail_salon
