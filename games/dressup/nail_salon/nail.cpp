#include "games/dressup/nail_salon/nail.h"

#include "core/button/pull_out.h"
#include "core/drag/drag.h"
#include "core/sound_manager/sparing.h"
#include "engine/touch.h"
#include "games/dressup/nail_salon/design/real_hand.h"
#include "games/dressup/nail_salon/free_design.h"

namespace nail_salon {

bool layWherePulled(Component& made, Vec2 room) {
    if (!PullOut::place) return false;
    Vec2 place = made.object().parent()->world().inverse()(*PullOut::place);
    made.object().setLocalPosition(Rect::around({}, room).nearest(place));
    return true;
}

void NailSurface::fill(const Texture& tile) {
    auto pixels = seenTexture.paint();
    for (int y = 0; y < seenTexture.height(); y++)
        for (int x = 0; x < seenTexture.width(); x++)
            pixels[size_t(y) * seenTexture.width() + x] = tile.at(x % tile.width(), y % tile.height());
    seenTexture.changed();
    hasPainted = true;
}

Pixel NailSurface::paintedOver(Pixel there, int x, int y) const {
    constexpr int solid = 128;
    return stencil && stencil.at(x, y).a >= solid ? there : PaintSurface::paintedOver(there, x, y);
}

void Decoration::pressed() {
    offset = position() - touchingFinger().position();
    NailTools::instance->choose(this);
    Drag::onHeld(this);
}

void Decoration::dragged() {
    constexpr Vec2 nail{1.35f, 2.2f};
    if (itemType == DecorationType::pattern || !get<Collider>()->isOn()) return;
    setPosition(touchingFinger().position() + offset);
    Vec2 place = object().localPosition();
    if (std::abs(place.x) > nail.x || std::abs(place.y) > nail.y) return NailTools::instance->throwAway(this);
    NailTools::instance->onMoved(this);
}

void Decoration::released() {
    if (!isTouchLost()) playUnlessAnswered("drop");
}

std::vector<Ref<Decoration>> Nail::things(DecorationType type) const {
    auto all = laid->allBelow<Decoration>();
    std::erase_if(all, [&](auto& one) { return one->itemType != type; });
    return all;
}

void Nail::pressed() {
    if (auto hand = RealHand::beingFitted()) hand->choose(*this, touchingFinger().position());
}
void Nail::dragged() {
    if (auto hand = RealHand::beingFitted()) hand->follow(touchingFinger().position());
}
void Nail::released() {
    if (!RealHand::beingFitted() && !isTouchLost()) FreeDesign::instance->openNail(this);
}

}  // namespace nail_salon
