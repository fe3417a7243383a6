#include "games/colouring/pads/page_card.h"

#include "core/sound_manager/sound_manager.h"

Ref<PageCard> PageCard::add(const Ref<PageCard>& original, const Ref<Object>& menu, const ColouringPage& page) {
    constexpr Vec2 apart{4.6f, 4.05f};
    size_t place = menu->allBelow<PageCard>(true).size();
    auto card = copy(original, menu);
    card->object().name = std::to_string(place);
    card->object().setLocalPosition({static_cast<float>(place / 2) * apart.x, (place % 2 ? -0.5f : 0.5f) * apart.y});
    if (!card->frames.empty()) card->get<Sprite>()->picture = card->frames[place % card->frames.size()];
    card->page = page;
    card->image->picture = page.card;
    return card;
}

void PageCard::tapped() {
    playClick();
    onTap();
}
