#include "games/dressup/nail_salon/nail.h"

#include "core/drag/drag.h"
#include "core/helpers/small_hands.h"
#include "core/sound_manager/sparing.h"
#include "engine/interface/tappable.h"
#include "games/dressup/nail_salon/design/real_hand.h"
#include "games/dressup/nail_salon/free_design.h"

namespace nail_salon {

void NailSurface::fill(const Texture& tile) {
    auto pixels = seenTexture.paint();
    for (int y = 0; y < seenTexture.height(); y++)
        for (int x = 0; x < seenTexture.width(); x++)
            pixels[size_t(y) * seenTexture.width() + x] = tile.at(x % tile.width(), y % tile.height());
    seenTexture.changed();
    hasPainted = true;
}

void NailSurface::dab(Vec2 place, float radius) {
    const int width = seenTexture.width(), height = seenTexture.height();
    const Vec2 pixelsPerUnit{static_cast<float>(width) / sheet.x, static_cast<float>(height) / sheet.y};
    const Vec2 middle = (object().world().inverse()(place) + sheet / 2) * pixelsPerUnit;
    auto from = [&](float at, int end) { return std::clamp(static_cast<int>(at - radius), 0, end); };
    auto to = [&](float at, int end) { return std::clamp(static_cast<int>(at + radius) + 2, 0, end); };
    const int left = from(middle.x, width), right = to(middle.x, width);
    const int low = from(middle.y, height), high = to(middle.y, height);
    if (left >= right || low >= high) return;
    pen = Pixel::of(penColour());
    hasPainted = true;
    auto pixels = seenTexture.paint();
    for (int y = low; y < high; y++)
        for (int x = left; x < right; x++) {
            float inside = radius + 1 - distance(middle, {static_cast<float>(x), static_cast<float>(y)});
            Pixel& there = pixels[size_t(y) * width + x];
            if (inside <= 0 || (inside < 1 && there.a == 255)) continue;
            Pixel paint = paintedOver(there, x, y);
            if (inside < 1) paint.a = std::max(there.a, static_cast<uint8_t>(inside * 255));  // a soft rim
            there = paint;
        }
    seenTexture.changed(left, low, right - left, high - low);
}

Vec2 NailSurface::brushAt(const Finger& finger) const {
    constexpr Vec2 farAway{1000, 1000};
    return hasTool && takesPaintFreely() ? farAway : PaintSurface::brushAt(finger);
}

Pixel NailSurface::paintedOver(Pixel there, int x, int y) const {
    constexpr int solid = 128;
    return stencil && stencil.at(x, y).a >= solid ? there : PaintSurface::paintedOver(there, x, y);
}

void Decoration::pressed() {
    offset = position() - touchingFinger().position();
    NailTools::instance->selectObjectByTapping(this);
    Drag::onHeld(this);
}

void Decoration::dragged() {
    constexpr Vec2 nail{1.35f, 2.2f};
    if (itemType == DecorationType::PATTERN) return;
    setPosition(touchingFinger().position() + offset);
    Vec2 place = object().localPosition();
    if (std::abs(place.x) > nail.x || std::abs(place.y) > nail.y) NailTools::instance->throwAway(this);
}

void Decoration::released() {
    if (isTouchLost()) return;
    if (isOnlyTapped()) NailTools::instance->growAndTurn();
    NailTools::instance->onLetGo(this);
    playUnlessAnswered("drop");
}

std::vector<Ref<Decoration>> Nail::things(DecorationType type) const {
    auto all = gemsAndStickerParent->allBelow<Decoration>();
    std::erase_if(all, [&](auto& one) { return one->itemType != type; });
    return all;
}

void Nail::calmDown() { face->play(isDecorated() ? "idle" : "sleep"); }
void Nail::laugh() {
    if (face->state() != "laugh") face->play("laugh");
}

void Nail::pressed() {
    if (auto hand = RealHand::beingFitted()) hand->selectNailByTapping(*this, touchingFinger().position());
}
void Nail::dragged() {
    if (auto hand = RealHand::beingFitted()) hand->follow(touchingFinger().position());
}
void Nail::released() {
    if (!RealHand::beingFitted() && !isTouchLost() && isUnderFinger(object())) FreeDesign::instance->openNail(this);
}

}  // namespace nail_salon
