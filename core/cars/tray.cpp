/*
 * Copies a card for each picture, fits the picture onto it and ties the card's tap to the
 * picture's index.
 */
#include "core/cars/tray.h"

#include "core/button/pull_out.h"
#include "engine/interface/button.h"
#include "engine/sprite.h"

/// As large as a card has room for.
static Ref<Object> layOn(Ref<Object> card, const Picture& picture) {
    constexpr Vec2 room{1.3f, 1.25f};
    constexpr float largest = 1.4f;
    Rect box = picture.box();
    // The tightest limit wins: a picture of 2 x 1 gets 0.65 from its width, a tiny one of 0.5 x
    // 0.5 stops at 1.4.
    float size = std::min({room.x / box.size().x, room.y / box.size().y, largest});
    auto thing = createObject("Picture", card);
    thing->add<Sprite>()->picture = picture;
    thing->setLocalScale(size);
    // Centres the picture on the card even if its origin is not in its middle.
    thing->setLocalPosition(box.middle() * -size);
    thing->setIndex(0);
    return thing;
}

void fillTray(Component& owner, Ref<Object> tray, Ref<Object> card, const std::vector<Picture>& pictures,
              const std::function<void(int)>& take) {
    for (int i = 0; i < static_cast<int>(pictures.size()); i++) {
        auto one = copy(card, tray);
        one->name = std::to_string(i);
        one->get<PullOut>()->look = layOn(one, pictures[i]);
        one->get<Button>()->onTap.add(&owner, [take, i] { take(i); });
    }
}
