#include "games/dressup/nail_salon/shop/nail_shop.h"

#include "core/game_manager/game_manager.h"
#include "core/player/arrivals.h"
#include "core/sound_manager/sound_manager.h"

namespace nail_salon {

void Ware::show(Ref<NailPalette> from, int which) {
    palette = from;
    index = which;
    thing->picture = palette->pictures.at(index);
    price->showPrice(palette->price);
}

void Ware::showState() {
    price->object().setShown(!palette->isOwned(index));
    owned->setShown(palette->isOwned(index));
}

void Ware::tap() {
    playClick();
    if (palette->isOwned(index)) return void(punchScale(view, {0.15f, 0.15f}, 0.4f));
    object().getAbove<NailShop>()->buyPop->ask(view, palette->price, [this] {
        palette->own(index);
        showState();
        copyAt(objectTemplate("core/effects/success"), position(), object().getAbove<NailShop>());
    });
}

void WareRow::created() {
    constexpr float apart = 1.93f;
    place = object().localPosition();
    auto palette = paletteOfSalon(kind);
    int first = palette->soldFrom, count = palette->soldCount();
    for (int i = 0; i < count; i++) {
        auto one = copy(ware, this);
        one->object().setLocalPosition({apart * (static_cast<float>(i) - static_cast<float>(count - 1) / 2), 0});
        one->show(palette, first + i);
        one->thing->object().setLocalScale(size);
        one->ground->colour = grounds.at(i % grounds.size());
        wares.push_back(one);
    }
    arrivals::onRecord.listen(this, [this] {
        for (auto& one : wares) one->showState();
    });
}

void WareRow::enabled() {
    constexpr float outside = 19;
    for (auto& one : wares) one->showState();
    object().setLocalPosition(place - Vec2{outside, 0});
    moveLocal(this, place, randomFloat(0.5f, 1));
}

void NailShop::enabled() {
    inPurse = GameManager::instance->gameData.TotalSmiley;
    purse->text = std::to_string(inPurse);
}

void NailShop::frame() {
    constexpr float pace = 0.16f;
    int left = GameManager::instance->gameData.TotalSmiley;
    untilNext -= frameSeconds();
    if (inPurse != left && untilNext <= 0) {
        untilNext = pace;
        inPurse += inPurse > left ? -1 : 1;
        purse->text = std::to_string(inPurse);
        punchScale(purseSmiley, {0.3f, 0.3f}, pace);
        play(paying, {.overlaps = true});
    }
    buyPop->purse->text = purse->text;  // the one covers the other
}

}  // namespace nail_salon
