#include "petcare/shop/shop.h"

#include <ranges>

#include "core/game_manager/game_manager.h"
#include "core/helpers/foreign_json.h"
#include "core/player/arrivals.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/log.h"
#include "engine/touch.h"

namespace {

using OrderedJson = nlohmann::ordered_json;
constexpr float slideTime = 0.5f, wayOut = 6, tabHeight = 1.75f;
constexpr Vec2 buttonAside{0, 2.2f};  // above the view
constexpr float wideView = 5.45f;     // as far as the rooms are drawn

auto& record() { return GameManager::instance->gameData; }

/// One entry for each item of the shop; none if nothing was kept, or nothing that can be read.
OrderedJson keptItems() { return foreignList(record().shopData, "data"); }

bool isSet(const OrderedJson& entry, const char* key) { return entry.is_object() && entry.contains(key) && entry[key] == true; }

/// Small enough for its room, its middle where the sprite's object is.
void showWithin(Ref<Sprite> sprite, const Picture& picture, Vec2 room) {
    sprite->picture = picture;
    Rect box = sprite->box();
    float size = std::min({1.f, room.x / box.size().x, room.y / box.size().y});
    sprite->object().setLocalScale(size);
    sprite->object().setLocalPosition(sprite->object().localPosition() - box.middle() * size);
}

}  // namespace

// ---- Items

void ShopItem::showState() {
    priceTag->object().setShown(!isPurchased);
    itemSelected->setShown(isActivated);
}

void ShopItem::take() {
    playClick();
    if (!isPurchased) return PetShop::instance->offer(this);
    PetShop::instance->choose(this);
    GameManager::instance->saveGameData();
}

std::vector<Ref<ShopItem>> ShopKind::layOut(Ref<Object> item) {
    constexpr float first = -3.6f, pace = 2.4f;
    std::vector<Ref<ShopItem>> made;
    for (size_t i = 0; i < looks.size(); i++) {
        auto one = copy(item, this)->get<ShopItem>();
        one->object().setLocalPosition({first + pace * static_cast<float>(i), 0.05f});
        one->itemName = name();
        one->itemPrice = price.at(i);
        one->isPurchased = one->isActivated = i == 0;
        one->priceTag->showPrice(price[i]);
        showWithin(one->itemImage, looks[i], {1.6f, 1.3f});
        made.push_back(one);
    }
    return made;
}

void KindTab::open() { PetShop::instance->openAt(kind); }

// ---- The shop

void PetShop::created() {
    for (auto& panel : itemPanel)
        for (auto& one : panel->get<ShopKind>()->layOut(item)) shopItems.push_back(one);
    readRecord();
    arrivals::onRecord.listen(this, [this] {
        readRecord();
        for (auto& one : shopItems) one->showState();
        showSmileys();
        onChosen();
    });
}

void PetShop::readRecord() {
    OrderedJson kept = keptItems();
    for (size_t i = 0; i < std::min(shopItems.size(), kept.size()); i++) {
        shopItems[i]->isPurchased = shopItems[i]->itemPrice == 0 || isSet(kept[i], "buyStatus");
        shopItems[i]->isActivated = isSet(kept[i], "isActivated");
    }
    if (kept.size() >= shopItems.size()) return;
    writeRecord();
    GameManager::instance->saveGameData();
}

void PetShop::started() {
    constexpr float first = -2.15f, pace = 1.22f;
    usualView = mainCamera()->size;
    tray->setLocalPosition(outside());
    auto things = findAll<ShopThing>(true);
    float x = first;
    for (auto& panel : itemPanel) {
        if (std::ranges::none_of(things, [&](auto& thing) { return thing->kind() == panel->name; })) continue;
        auto one = copy(tab, tabs)->get<KindTab>();
        one->object().setLocalPosition({x, tabHeight});
        one->kind = panel->name;
        showWithin(one->look, panel->get<ShopKind>()->looks.front(), {0.95f, 0.95f});
        x += pace;
    }
}

void PetShop::writeRecord() {
    OrderedJson data = OrderedJson::array();
    for (auto& one : shopItems)
        data.push_back({{"itemUniqueId", one->itemName}, {"buyStatus", one->isPurchased}, {"isActivated", one->isActivated}});
    OrderedJson kept = keptItems();
    for (size_t i = data.size(); i < kept.size(); i++) data.push_back(kept[i]);  // of a newer version of the app
    record().shopData = OrderedJson{{"data", data}}.dump();
}

void PetShop::showSmileys() { coinText->text = std::to_string(record().TotalSmiley); }

/// Half the height of what is seen of the room.
void PetShop::zoom(float to) {
    number(mainCamera()->size, to, slideTime, [](float size) { mainCamera()->size = size; }).ease(Ease::linear);
}

Vec2 PetShop::outside() const { return trayPlace + Vec2{0, trayPlace.y < 0 ? -wayOut : 2 * wayOut}; }

Tween PetShop::slideTray(Vec2 to) {
    sliding.stop();
    return sliding = moveLocal(tray, to, slideTime);
}

void PetShop::open() { openAt(tabs->children().front()->get<KindTab>()->kind); }

void PetShop::openAt(const std::string& kind) {
    playClick();
    for (auto& panel : itemPanel) panel->setShown(panel->name == kind);
    for (auto& one : tabs->allBelow<KindTab>(true)) {
        bool isOpen = one->kind == kind;
        one->object().setLocalPosition({one->object().localPosition().x, tabHeight + (isOpen ? 0.3f : 0)});
        one->chosen->setShown(isOpen);
    }
    showSmileys();
    showingOff.stop();
    shopOverlay->show();
    tray->show();
    slideTray(trayPlace);
    moveLocal(shopButton, buttonAside, slideTime);
    zoom(wideView);
    if (!std::exchange(isShopOpen, true)) onShopVisibilityChange(true);
}

void PetShop::close() {
    playClick();
    showingOff.stop();
    shopOverlay->hide();  // which also passes over quick taps as long as the tray slides
    slideTray(outside()).then([this] {
        tray->hide();
        isShopOpen = false;
        onShopVisibilityChange(false);
    });
    moveLocal(shopButton, {}, slideTime);
    zoom(usualView);
}

/// Whatever the shop does not have keeps still as long as it is open.
void PetShop::tapRoom() {
    auto things = findAll<ShopThing>();
    for (auto& thing : things | std::views::reverse) {
        if (!thing->bounds().holds(pointer().position())) continue;
        punchScale(thing, {0.1f, 0.1f}, 0.4f);
        return openAt(thing->kind());
    }
}

void PetShop::offer(Ref<ShopItem> shopItem) {
    buyPop->ask(shopItem->itemImage, shopItem->itemPrice, [this, shopItem] {
        shopItem->isPurchased = true;
        choose(shopItem);
        showSmileys();
    });
}

void PetShop::choose(Ref<ShopItem> shopItem) {
    for (auto& other : shopItem->object().parent()->allBelow<ShopItem>()) {
        other->isActivated = other == shopItem;
        other->showState();
    }
    writeRecord();
    onChosen();
    showingOff.stop();
    showingOff = run(showOff(shopItem));
}

/// Stars fall where the room looks different now. If the tray hides that, it steps aside for a moment. For what is still to come
/// into the room they fall on the tray.
Routine PetShop::showOff(Ref<ShopItem> chosen) {
    constexpr float look = 1.5f;
    co_await until([this] { return !buyPop->object().isShown(); });
    auto things = findAll<ShopThing>();
    auto changed = std::ranges::find(things, chosen->itemName, [](auto& thing) { return thing->kind(); });
    if (changed == things.end()) co_return;
    Rect place = (*changed)->bounds();
    if (!mainCamera()->view().meets(place)) {
        copyAt(starBurstTemplate, chosen->position(), tray);
        co_return;
    }
    bool isHidden = place.meets(boundsOf(*tray));
    if (isHidden) co_await slideTray(outside());
    copyAt(starBurstTemplate, place.middle());
    if (!isHidden) co_return;
    co_await seconds(look);
    slideTray(trayPlace);
}

// ---- Things in the rooms

void ShopThing::started() {
    PetShop::instance->onChosen.listen(this, &ShopThing::showChosen);
    showChosen();
}

Rect ShopThing::bounds() const {
    auto sprite = get<Sprite>();
    return sprite ? sprite->bounds() : boundsOf(object());
}

void ShopThing::showChosen() {
    int variant = -1;
    for (auto& entry : keptItems()) {
        if (!entry.is_object() || !entry.contains("itemUniqueId") || entry["itemUniqueId"] != kind()) continue;
        variant++;
        if (isSet(entry, "isActivated")) break;
    }
    if (variant < 0) return logMistake("Some error happen on " + name());
    show(variant);
}

void ShopPicture::show(int variant) {
    if (variant < static_cast<int>(itemPictures.size())) get<Sprite>()->picture = itemPictures[variant];
}

void ShopObject::show(int variant) {
    for (int i = 0; i < static_cast<int>(variants.size()); i++) variants[i]->setShown(i == variant);
}
