#include "games/dressup/nail_salon/nail.h"

#include "core/drag/drag.h"
#include "engine/interface/tappable.h"
#include "games/dressup/nail_salon/design/real_hand.h"
#include "games/dressup/nail_salon/hand_item_selector.h"

namespace nail_salon {

void NailSurface::fill(const Texture& tile) {
    auto pixels = m_Texture.paint();
    for (int y = 0; y < m_Texture.height(); y++)
        for (int x = 0; x < m_Texture.width(); x++)
            pixels[size_t(y) * m_Texture.width() + x] = tile.at(x % tile.width(), y % tile.height());
    m_Texture.changed();
    hasPainted = true;
}

Pixel NailSurface::paintedOver(Pixel there, int x, int y) const {
    constexpr int solid = 128;
    return stencil && stencil.at(x, y).a >= solid ? there : PaintSurface::paintedOver(there, x, y);
}

void Gems::pressed() {
    offset = position() - touchingFinger().position();
    MenuItemSelector::instance->SelectObjectByTapping(this);
    Drag::onHeld(this);
}

void Gems::dragged() {
    constexpr Vec2 nail{1.35f, 2.2f};
    if (itemType == DesignItemType::PATTERN) return;
    setPosition(touchingFinger().position() + offset);
    Vec2 place = object().localPosition();
    if (std::abs(place.x) > nail.x || std::abs(place.y) > nail.y) MenuItemSelector::instance->throwAway(this);
}

void Gems::released() {
    if (!isTouchLost()) MenuItemSelector::instance->onLetGo(this);
}

std::vector<Ref<Gems>> ClickOnNail::things(DesignItemType type) const {
    auto all = gemsAndStickerParent->allBelow<Gems>();
    std::erase_if(all, [&](auto& one) { return one->itemType != type; });
    return all;
}

void ClickOnNail::pressed() {
    if (auto hand = RealHand::beingFitted()) hand->SelectNailByTapping(*this, touchingFinger().position());
}
void ClickOnNail::dragged() {
    if (auto hand = RealHand::beingFitted()) hand->follow(touchingFinger().position());
}
void ClickOnNail::released() {
    if (!RealHand::beingFitted() && !isTouchLost() && isUnderFinger(object())) HandItemSelector::instance->openNail(this);
}

}  // namespace nail_salon
