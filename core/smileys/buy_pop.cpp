#include "core/smileys/buy_pop.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/group.h"

/// What a mask cuts off takes no room.
static Rect seenThroughMask(const Object& thing) {
    Rect all = boundsOf(thing);
    auto mask = thing.getBelow<Mask>();
    if (!mask) return all;
    Rect hole = mask->object().world().around(mask->picture.box());
    return {hole.nearest(all.min), hole.nearest(all.max)};
}

void BuyPop::ask(Ref<Object> thing, int itsPrice, std::function<void()> itsUnlocking) {
    price = itsPrice;
    unlock = std::move(itsUnlocking);
    leaving.stop();
    show();

    for (Object* former : insideImage->children()) former->destroy();
    insideImage->setLocalScale(1);
    auto shown = copy(thing, insideImage);
    shown->show();
    for (auto& collider : shown->allBelow<Collider>()) collider->setOn(false);
    Rect all = seenThroughMask(*shown);
    constexpr Vec2 room{4.4f, 2.5f};
    shown->setPosition(shown->position() + insideImage->position() - all.middle());
    insideImage->setLocalScale(std::min({room.x / all.size().x, room.y / all.size().y, 2.5f}));

    int smileys = GameManager::instance->gameData.TotalSmiley;
    purse->text = std::to_string(smileys);
    priceTag->showPrice(price);
    int paid = 0;
    for (auto& coin : priceTag->object().allBelow<Visual>()) coin->colour.a = paid++ < smileys ? 1 : 0.3f;
    bool canPay = smileys >= price;
    buyButton->get<Collider>()->setOn(canPay);
    buyButton->child("Cover")->setShown(!canPay);
}

void BuyPop::onBuyButtonClick() {
    int& smileys = GameManager::instance->gameData.TotalSmiley;
    if (!unlock || smileys < price) return;
    smileys -= price;
    std::exchange(unlock, nullptr)();
    GameManager::instance->saveGameData();
    playRight();
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f}, object().parent());
    purse->text = std::to_string(smileys);
    buyButton->get<Collider>()->setOn(false);
    leaving = after(0.7f, [this] { hide(); });  // so that one sees what is left
}

void BuyPop::pointOut() {
    if (!unlock) return;  // it is paid
    std::vector<Ref<Object>> meant;
    if (buyButton->get<Collider>()->isOn()) meant = {buyButton};
    for (auto& coin : priceTag->object().allBelow<Visual>())
        if (coin->colour.a < 1) meant.push_back(&coin->object());
    for (auto& one : meant) {
        motion::finishAll(one);
        punchScale(one, {0.2f, 0.2f}, 0.4f);
    }
    play(AudioClip("boing-small"));
}
