#pragma once
#include "core/smileys/buy_pop.h"
#include "engine/event.h"
#include "engine/sprite.h"
#include "engine/text.h"

/// One variant of a thing in the pets' rooms.
class ShopItem : public Component {
public:
    COMPONENT(ShopItem, Component, itemName, itemPrice, isPurchesed, isActivated, itemImg, lockIcon, itemSelected)
    OPERATIONS(ShopItem, BuyBtnClick)
    std::string itemName;  ///< the kind of thing, of which one variant is chosen
    int itemPrice = 0;     ///< in smileys
    bool isPurchesed = false, isActivated = false;
    Ref<Sprite> itemImg;
    Ref<Object> lockIcon;  ///< with the price
    Ref<Object> itemSelected;

    /// Asks for its price if it is new, else chooses it.
    void BuyBtnClick();
    void showState();
    void enabled() override { showState(); }
};

/// Where smileys are spent on the things of the pets' rooms. A tap on a thing in the room shows its variants.
class ShopController : public Manager {
public:
    MANAGER(ShopController, Manager, itemPanel, tray, shop_overlay, buyPop, coinText, starBurstPrefab, trayPlace)
    OPERATIONS(ShopController, Toggle, TapRoom, ShowNextKind)
    std::vector<Ref<Object>> itemPanel;  ///< called like the kinds of things
    Ref<Object> tray;                    ///< carries them, and slides in from below
    Vec2 trayPlace{0, -3.45f};           ///< where it hides none of the things
    Ref<Object> shop_overlay;            ///< keeps taps from the room while the shop is open
    Ref<BuyPop> buyPop;
    Ref<Text> coinText;
    Ref<Object> starBurstPrefab;
    Event<> buyOrActiveNewItemFromShop;
    bool isShopOpen = false;

    void Toggle();
    void TapRoom();
    /// Also of things that the tray hides.
    void ShowNextKind();
    void EnablePanel(const std::string& kind);
    void ActiveBuyPop(Ref<ShopItem> shopItem);
    /// Shows one variant of its kind in the room.
    void choose(Ref<ShopItem> shopItem);
    void created() override;

private:
    Vec2 outside() const;
    void showSmileys();
    /// Writes down what was bought and chosen.
    void UpdateJson();
    std::vector<Ref<ShopItem>> item;
};

/// On a thing in a room: it looks like the variant that was chosen in the shop.
class ActiveSpecificImageFromShopData : public Component {
public:
    COMPONENT(ActiveSpecificImageFromShopData, Component, itemUniqueId, itemImages)
    std::string itemUniqueId;         ///< the kind; a part of a thing adds `_` and its own name
    std::vector<Picture> itemImages;  ///< by variant

    std::string kind() const { return itemUniqueId.substr(0, itemUniqueId.find('_')); }
    void showChosen();
    void started() override;
};
