#include "rewards/gifts/gift_list.h"

#include <algorithm>

#include "core/hint_hand/tap_invitation.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/interface/rows.h"
#include "engine/interface/scroll_view.h"
#include "rewards/gifts/visit.h"

// ---- One of them

void Gift::setWon(bool to) {
    if (to != std::exchange(isWon, to)) colour();  // else its own colours stay
}

void Gift::colour() {
    constexpr Colour shadow{0.16f, 0.12f, 0.3f, 0.35f};
    Ref<Object> all = image ? image : Ref<Object>(&object());
    for (auto& visual : all->allBelow<Visual>(true)) visual->colour = isWon ? Colour{} : shadow;
}

void Gift::tapped() {
    if (auto invitation = get<TapInvitation>()) invitation->remove();
    if (isWon) return chosen();
    playWrong();
    auto view = object().getAbove<ScrollView>();
    auto list = object().getAbove<GiftList>();
    if (view && list) view->scrollTo(list->first(), 0.5f);
}

// ---- All of them

Ref<Gift> GiftList::add(Ref<Object> thing) {
    int id = static_cast<int>(gifts.size());
    auto gift = copy(thing, columns.empty() ? Ref<Object>(&object()) : columns.at(id % columns.size()))->get<Gift>();
    gift->object().setLocalPosition({});
    gift->id = id;
    gifts.push_back(gift);
    return gift;
}

void GiftList::fill(const std::vector<Picture>& pictures, int won) {
    for (auto& picture : pictures) {
        auto gift = add(item);
        showWhole(gift->image->get<Sprite>(), picture, length);
        gift->setWon(gift->id < won);
    }
    takePlaces();
}

void GiftList::fill(const std::vector<Ref<Object>>& things, int won) {
    for (auto& thing : things) {
        auto gift = add(thing);
        gift->setWon(gift->id < won);
    }
    takePlaces();
}

/// Before anybody sees them in one heap.
void GiftList::takePlaces() {
    for (auto& gift : gifts)
        if (newestFirst && gift->isWon) gift->object().setIndex(0);
    if (auto own = get<ChildLayout>()) own->frame();
    for (auto& column : columns)
        if (auto layout = column->get<ChildLayout>()) layout->frame();
    if (auto view = object().getAbove<ScrollView>()) view->lateFrame();  // the first ones are where it begins
}

int GiftList::wonCount() const {
    return static_cast<int>(std::ranges::count_if(gifts, [](auto& one) { return one->isWon; }));
}

void GiftList::showNewest() {
    newest()->object().add<TapInvitation>();
    if (auto view = object().getAbove<ScrollView>()) view->scrollTo(newest(), 0.5f);
}

Ref<Gift> GiftList::newest() const { return gifts.at(std::max(wonCount() - 1, 0)); }

Ref<Gift> GiftList::first() const { return newestFirst ? newest() : gifts.at(0); }

Ref<Gift> GiftList::last() const {
    bool isTurnedRound = newestFirst && wonCount() == static_cast<int>(gifts.size());
    return isTurnedRound ? gifts.front() : gifts.back();
}

Routine GiftList::present(bool hasNewest) {
    constexpr float perThing = 0.05f, least = 0.3f;
    if (gifts.empty()) co_return;
    co_await nextFrame();  // they get their places then
    if (hasNewest) newest()->object().add<TapInvitation>();
    auto view = object().getAbove<ScrollView>();
    if (!view) co_return;
    float time = least + perThing * static_cast<float>(gifts.size());
    std::vector<Ref<Gift>> way{last(), hasNewest ? newest() : first()};
    for (auto& goal : way) {
        view->scrollTo(goal, time);
        for (float left = time; left > 0; left -= frameLength) {
            co_await nextFrame();
            if (view->isHeld()) co_return;  // the child looks for itself
        }
    }
}
