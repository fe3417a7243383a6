#include "petcare/shop/shop.h"

#include <nlohmann/json.hpp>
#include <ranges>

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/log.h"
#include "engine/touch.h"

namespace {

using Json = nlohmann::ordered_json;
constexpr float slideTime = 0.5f, wayOut = 5;

auto& record() { return GameManager::instance->gameData; }

/// One entry for each item of the shop; none if nothing was kept, or nothing that can be read.
Json keptItems() {
    Json kept = Json::parse(record().shopData, nullptr, false);
    return kept.is_object() && kept.contains("data") && kept["data"].is_array() ? kept["data"] : Json::array();
}

bool isSet(const Json& entry, const char* key) { return entry.is_object() && entry.contains(key) && entry[key] == true; }

}  // namespace

// ---- Items

void ShopItem::showState() {
    lockIcon->setShown(!isPurchesed);
    itemSelected->setShown(isActivated);
}

void ShopItem::BuyBtnClick() {
    SoundManager::instance->PlayButtonSound();
    if (isPurchesed)
        BuyCallback();
    else
        ShopController::instance->ActiveBuyPop(this);
}

void ShopItem::BuyCallback() {
    if (!std::exchange(isPurchesed, true)) record().TotalSmiley -= itemPrice;
    for (auto& other : object().parent()->allBelow<ShopItem>()) {
        other->isActivated = other == this;
        other->showState();
    }
    ShopController::instance->UpdateJson();
    ShopController::instance->buyOrActiveNewItemFromShop();
}

// ---- The shop

void ShopController::created() {
    item = object().allBelow<ShopItem>(true);
    Json kept = keptItems();
    for (size_t i = 0; i < std::min(item.size(), kept.size()); i++) {
        item[i]->isPurchesed = isSet(kept[i], "buyStatus");
        item[i]->isActivated = isSet(kept[i], "isActivated");
    }
    if (kept.size() < item.size()) UpdateJson();  // the rest is as on the first visit
}

void ShopController::UpdateJson() {
    Json data = Json::array();
    for (auto& one : item)
        data.push_back({{"itemUniqueId", one->itemName}, {"buyStatus", one->isPurchesed}, {"isActivated", one->isActivated}});
    record().shopData = Json{{"data", data}}.dump();
    GameManager::instance->SaveGameData();
}

void ShopController::showSmileys() { coinText->text = std::to_string(record().TotalSmiley); }

Vec2 ShopController::outside() const { return trayPlace + Vec2{0, trayPlace.y < 0 ? -wayOut : 2 * wayOut}; }

void ShopController::Toggle() {
    SoundManager::instance->PlayButtonSound();
    if (!isShopOpen) return EnablePanel(findFirst<ActiveSpecificImageFromShopData>(true)->kind());
    isShopOpen = false;
    shop_overlay->hide();
    moveLocal(tray, outside(), slideTime).then([this] { tray->hide(); });
}

void ShopController::EnablePanel(const std::string& kind) {
    for (auto& panel : itemPanel) panel->setShown(panel->name == kind);
    showSmileys();
    if (std::exchange(isShopOpen, true)) return;
    shop_overlay->show();
    tray->show();
    tray->setLocalPosition(outside());
    moveLocal(tray, trayPlace, slideTime);
}

void ShopController::TapRoom() {
    auto things = findAll<ActiveSpecificImageFromShopData>();
    for (auto& thing : things | std::views::reverse) {
        if (!thing->get<Sprite>()->bounds().holds(pointer().position())) continue;
        SoundManager::instance->PlayButtonSound();
        punchScale(thing, {0.1f, 0.1f}, 0.4f);
        return EnablePanel(thing->kind());
    }
}

void ShopController::ShowNextKind() {
    SoundManager::instance->PlayButtonSound();
    auto things = findAll<ActiveSpecificImageFromShopData>(true);
    auto isInRoom = [&](auto& panel) {
        return std::ranges::any_of(things, [&](auto& thing) { return thing->kind() == panel->name; });
    };
    auto next = std::ranges::find_if(itemPanel, [](auto& panel) { return panel->isShown(); });
    do {
        if (++next == itemPanel.end()) next = itemPanel.begin();
    } while (!isInRoom(*next));
    EnablePanel((*next)->name);
}

void ShopController::ActiveBuyPop(Ref<ShopItem> shopItem) {
    _shopItem = shopItem;
    itemImg->picture = shopItem->itemImg->picture;
    itemImg->object().setLocalPosition(shopItem->itemImg->object().localPosition());
    for (int i = 0; i < static_cast<int>(allCoin.size()); i++) allCoin[i]->setShown(i < shopItem->itemPrice);
    bool canPay = record().TotalSmiley >= shopItem->itemPrice;
    buyButton->get<Collider>()->setOn(canPay);
    buyButton->child("Cover")->setShown(!canPay);
    buyPop->show();
}

void ShopController::BuyBtnClick() {
    if (record().TotalSmiley < _shopItem->itemPrice) return;
    SoundManager::instance->PlayButtonSound(1);
    buyPop->hide();
    _shopItem->BuyCallback();
    showSmileys();
    copyAt(starBurstPrefab, _shopItem->object().position());
}

// ---- Things in the rooms

void ActiveSpecificImageFromShopData::started() {
    ShopController::instance->buyOrActiveNewItemFromShop.listen(this, &ActiveSpecificImageFromShopData::showChosen);
    showChosen();
}

void ActiveSpecificImageFromShopData::showChosen() {
    int variant = -1;
    for (auto& entry : keptItems()) {
        if (!entry.is_object() || !entry.contains("itemUniqueId") || entry["itemUniqueId"] != kind()) continue;
        variant++;
        if (isSet(entry, "isActivated")) break;
    }
    if (variant < 0) return logMistake("Some error happen on " + name());
    if (variant < static_cast<int>(itemImages.size())) get<Sprite>()->picture = itemImages[variant];
}
