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
    if (!isPurchesed) return ShopController::instance->ActiveBuyPop(this);
    ShopController::instance->choose(this);
    GameManager::instance->SaveGameData();
}

// ---- The shop

void ShopController::created() {
    item = object().allBelow<ShopItem>(true);
    Json kept = keptItems();
    for (size_t i = 0; i < std::min(item.size(), kept.size()); i++) {
        item[i]->isPurchesed = isSet(kept[i], "buyStatus");
        item[i]->isActivated = isSet(kept[i], "isActivated");
    }
    if (kept.size() >= item.size()) return;
    UpdateJson();  // the rest is as on the first visit
    GameManager::instance->SaveGameData();
}

void ShopController::UpdateJson() {
    Json data = Json::array();
    for (auto& one : item)
        data.push_back({{"itemUniqueId", one->itemName}, {"buyStatus", one->isPurchesed}, {"isActivated", one->isActivated}});
    record().shopData = Json{{"data", data}}.dump();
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
    buyPop->ask(shopItem->itemImg, shopItem->itemPrice, [this, shopItem] {
        shopItem->isPurchesed = true;
        choose(shopItem);
        showSmileys();
        copyAt(starBurstPrefab, shopItem->object().position());
    });
}

void ShopController::choose(Ref<ShopItem> shopItem) {
    for (auto& other : shopItem->object().parent()->allBelow<ShopItem>()) {
        other->isActivated = other == shopItem;
        other->showState();
    }
    UpdateJson();
    buyOrActiveNewItemFromShop();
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
