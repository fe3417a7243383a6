#pragma once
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

    void BuyBtnClick();
    /// Pays for it if it is new, and chooses it.
    void BuyCallback();
    void showState();
    void enabled() override { showState(); }
};

/// Where smileys are spent on the things of the pets' rooms. A tap on a thing in the room shows its variants.
class ShopController : public Manager {
public:
    MANAGER(ShopController, Manager, itemPanel, tray, shop_overlay, buyPop, itemImg, allCoin, buyButton, coinText,
            starBurstPrefab, trayPlace)
    OPERATIONS(ShopController, Toggle, TapRoom, ShowNextKind, BuyBtnClick)
    std::vector<Ref<Object>> itemPanel;  ///< called like the kinds of things
    Ref<Object> tray;                    ///< carries them, and slides in from below
    Vec2 trayPlace{0, -3.45f};           ///< where it hides none of the things
    Ref<Object> shop_overlay;            ///< keeps taps from the room while the shop is open
    Ref<Object> buyPop;
    Ref<Sprite> itemImg;
    std::vector<Ref<Object>> allCoin;  ///< the price of what is on the pop-up
    Ref<Object> buyButton;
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
    void BuyBtnClick();
    /// Keeps what was bought and chosen.
    void UpdateJson();
    void created() override;

private:
    Vec2 outside() const;
    void showSmileys();
    std::vector<Ref<ShopItem>> item;
    Ref<ShopItem> _shopItem;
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
