#include "colouring_studio/drawing_scene/draw_manager.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/interface/button.h"
#include "engine/palette.h"

namespace colouring_studio {

namespace {

/// In the order of the box, where brown, black and white come after them.
constexpr std::array rainbowColours{"poppy", "apricot", "sun", "leaf", "sea", "plum", "berry"};

/// Round through its colours, from 0 to 1.
Pixel rainbowAt(float share) {
    static const std::vector<Colour> colours = [] {
        std::vector<Colour> all;
        for (auto name : rainbowColours) all.push_back(colour(name));
        return all;
    }();
    float at = (share - std::floor(share)) * float(colours.size());
    auto index = std::min(size_t(at), colours.size() - 1);
    return Pixel::of(mix(colours[index], colours[(index + 1) % colours.size()], at - float(index)));
}

/// The same at a place each time, from 0 to 1: the paper's grain.
float grain(int x, int y) {
    uint32_t hash = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u;
    hash = (hash ^ (hash >> 13)) * 1274126177u;
    return float((hash ^ (hash >> 16)) & 1023) / 1023;
}

Pixel mixed(Pixel there, Pixel paint, float share) {
    auto channel = [&](uint8_t from, uint8_t to) { return uint8_t(mix(float(from), float(to), share) + 0.5f); };
    return {channel(there.r, paint.r), channel(there.g, paint.g), channel(there.b, paint.b), there.a};
}

constexpr int radiusOf(BrushType brush) {
    switch (brush) {
        case BrushType::pencil:
            return 13;
        case BrushType::eraser:
        case BrushType::waterColour:
            return 38;
        default:
            return 30;
    }
}

}  // namespace

// ---- The paper

void Paper::created() {
    keepsShape = ignoresTaps = true;
    PaintSurface::created();
    onMove.listen(this, &Paper::followRainbow);
}

void Paper::beginRainbow(float hue) {
    firstHue = hue;
    for (auto& [finger, one] : rainbows) one.hue = hue;
}

bool Paper::paints(const Finger& finger) {
    rainbow = &rainbows.try_emplace(finger.id, Rainbow{.hue = firstHue}).first->second;
    if (finger.isNew) *rainbow = {.hue = rainbow->hue};
    return true;
}

bool Paper::isPaper(int x, int y) const { return isInside(x, y) && seenTexture.at(x, y).a > 100; }

bool Paper::isOnPaper(Vec2 place) const {
    Vec2 at = inPixels(place);
    return isPaper(int(at.x), int(at.y));
}

/// Also right beside it, since small fingers miss thin arms and tails, and in a hole: who begins at the driver, or between the
/// spokes of a wheel, means the paper around it.
bool Paper::canBegin(Vec2 place) const {
    constexpr int ways = 12;
    float fingertip = tapReach() * 2 * mainCamera()->size / screenHeight;
    for (int i = 0; i < ways; i++)
        if (isOnPaper(place + turned({fingertip, 0}, 360.f / ways * static_cast<float>(i)))) return true;
    Vec2 at = inPixels(place);
    auto isPaperTowards = [&](int right, int up) {
        int x = int(at.x), y = int(at.y);
        while (isInside(x, y) && !isPaper(x, y)) {
            x += right;
            y += up;
        }
        return isInside(x, y);
    };
    return isPaperTowards(1, 0) && isPaperTowards(-1, 0) && isPaperTowards(0, 1) && isPaperTowards(0, -1);
}

/// One after another along the line, without steps: what lies ahead of the finger's last place has a later colour.
void Paper::followRainbow(Vec2 to) {
    Vec2 at = inPixels(to);
    auto& [hue, before, way] = *rainbow;
    if (before && at != *before) {
        hue += distance(*before, at) / (rainbowLength * pixelsPerBrush);
        way = (at - *before).direction();
    }
    before = at;
}

/// Water colour grows deeper with every stroke; crayons leave some of the paper's grain.
Pixel Paper::paintedOver(Pixel there, int x, int y) const {
    Pixel paint = PaintSurface::paintedOver(there, x, y);
    if (isRainbow && brushKind == BrushKind::colourImage) {
        auto& [hue, before, way] = *rainbow;
        float ahead = before ? dot(Vec2{float(x), float(y)} - *before, way) : 0;
        paint = rainbowAt(hue + ahead / (rainbowLength * pixelsPerBrush));
        paint.a = there.a;
    }
    if (there.a == 0 || brushKind != BrushKind::colourImage) return paint;
    float share = brush == BrushType::waterColour ? thickness : grain(x / 2, y / 2) > 0.2f ? 1 : 0.72f;
    return mixed(there, paint, share);
}

// ---- The brushes

void BrushToggle::tapped() {
    SoundManager::instance->playSound(std::string("MenuButton"));
    DrawManager::instance->selectBrush(brush);
}

void BrushToggle::dragged() {
    if (DrawManager::instance->brush != brush && !isUnderFinger(object())) tapped();
}

void DrawManager::started() {
    rainbow->setParent(box->colourSections.at(PaintBox::colour), false);
    rainbow->setIndex(0);
    rainbow->get<Button>()->onTap.add(this, [this] {
        playClick();
        selectRainbow();
    });
    box->onPaint.listen(this, &DrawManager::takePaint);
    takeCrayon();
}

void DrawManager::workOn(Ref<Paper> to) {
    if (paper) {
        paper->onMove.forget(this);
        paper->onStrokeEnd.forget(this);
    }
    paper = to;
    box->serve(to ? std::vector<Ref<PaintSurface>>{to} : std::vector<Ref<PaintSurface>>{});
    if (!paper) return;
    paper->onMove.listen(this, [this](Vec2 place) {
        if (paper->isOnPaper(place)) brush == BrushType::eraser ? onErasing(place) : onDrawing(place);
    });
    paper->onStrokeEnd.listen(this, [this] { onDrawingEnded(); });
    apply();
}

Ref<Object> DrawManager::buttonOf(BrushType type) const {
    return &(*std::ranges::find(brushes, type, &BrushToggle::brush))->object();
}

/// Each brush has the row of its paints, and the one that it had last. The eraser shows the colours.
void DrawManager::selectBrush(BrushType type) {
    brush = type;
    int section = type == BrushType::pattern   ? PaintBox::pattern
                  : type == BrushType::glitter ? PaintBox::glitter
                                               : PaintBox::colour;
    box->selectColourSection(section);
    if (type == BrushType::eraser)
        box->selectEraser();
    else if (section == PaintBox::pattern)
        box->selectPattern(paints[section]);
    else if (section == PaintBox::glitter)
        box->selectGlitter(paints[section]);
    else
        isRainbow ? selectRainbow() : box->selectColour(paints[section]);
    apply();
    comeOut();
}

void DrawManager::selectRainbow() {
    isRainbow = true;
    if (brush == BrushType::eraser) return selectBrush(BrushType::crayon);
    for (auto& pan : box->colourButton) pan->children().back()->hide();
    apply();
}

/// Who takes a colour wants to paint, and has no eraser in the hand any more.
void DrawManager::takePaint(int id) {
    paints[box->openRow] = id;
    if (box->openRow == PaintBox::colour) isRainbow = false;
    if (brush == BrushType::eraser) return selectBrush(BrushType::crayon);
    apply();
}

void DrawManager::takeCrayon() {
    isRainbow = true;
    selectBrush(BrushType::crayon);
}

void DrawManager::apply() const {
    rainbow->children().back()->setShown(isRainbow && brush != BrushType::eraser);
    if (!paper) return;
    paper->brush = brush;
    paper->isRainbow = isRainbow;
    paper->beginRainbow(float(paints[PaintBox::colour]) / rainbowColours.size());
    paper->thickness = brush == BrushType::waterColour ? 0.55f : 1;
    paper->eraserSize = int(float(radiusOf(brush)) * paper->pixelsPerBrush);
    paper->brushSound = brushSound;
    paper->eraserSound = eraserSound;
}

void DrawManager::comeOut() const {
    constexpr float way = 0.45f;
    for (auto& one : brushes) {
        auto picture = one->object().child(0);
        motion::stopAll(picture);
        motion::moveLocal(picture, {one->brush == brush ? -way : 0, picture->localPosition().y}, 0.25f)
            .ease(Ease::backOut)
            .ownedBy(one.get());
    }
}

}  // namespace colouring_studio
