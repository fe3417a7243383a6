#pragma once
#include "core/smileys/buy_pop.h"
#include "engine/event.h"
#include "engine/sprite.h"
#include "engine/text.h"

/// One variant of a thing in the pets' rooms.
class ShopItem : public Component {
public:
    COMPONENT(ShopItem, Component, itemImage, priceTag, itemSelected)
    OPERATIONS(ShopItem, take)
    std::string itemName;  ///< the kind of thing, of which one variant is chosen
    int itemPrice = 0;     ///< in smileys
    bool isPurchased = false, isActivated = false;
    Ref<Sprite> itemImage;
    Ref<PriceTag> priceTag;  ///< until it is bought
    Ref<Object> itemSelected;

    /// Asks for its price if it is new, else chooses it.
    void take();
    void showState();
    void enabled() override { showState(); }
};

/// All variants of one kind of thing. The first one is there from the beginning.
class ShopKind : public Component {
public:
    COMPONENT(ShopKind, Component, looks, price)
    std::vector<Picture> looks;  ///< by variant
    std::vector<int> price{0, 2, 3, 5};

    std::vector<Ref<ShopItem>> layOut(Ref<Object> item);
};

/// Shows what there is of one kind.
class KindTab : public Component {
public:
    COMPONENT(KindTab, Component, look, chosen)
    OPERATIONS(KindTab, open)
    Ref<Sprite> look;
    Ref<Object> chosen;  ///< while its kind lies on the tray
    std::string kind;
    void open();
};

/// Where smileys are spent on the things of the pets' rooms. A tap on a thing in the room shows its variants.
class PetShop : public Manager {
public:
    MANAGER(PetShop, Manager, itemPanel, item, tab, tabs, tray, shopButton, shopOverlay, buyPop, coinText, starBurstTemplate,
            trayPlace)
    OPERATIONS(PetShop, open, close, tapRoom)
    std::vector<Ref<Object>> itemPanel;  ///< called like the kinds of things
    Ref<Object> item, tab;               ///< what all variants and all kinds look like
    Ref<Object> tabs;                    ///< the kinds that are in this room, also those that the tray hides
    Ref<Object> tray;                    ///< carries them, and slides in
    Vec2 trayPlace{0, -3.45f};           ///< where it hides the fewest things
    Ref<Object> shopButton;              ///< slides out of view while the shop is open
    Ref<Object> shopOverlay;             ///< takes the taps on the room while the shop is open, but not those on the way back
    Ref<BuyPop> buyPop;
    Ref<Text> coinText;
    Ref<Object> starBurstTemplate;
    Event<> onChosen;
    Event<bool> onShopVisibilityChange;
    bool isShopOpen = false;  ///< until the tray has slid out

    void open();
    void close();
    void tapRoom();
    void openAt(const std::string& kind);
    void offer(Ref<ShopItem> shopItem);
    /// Shows one variant of its kind in the room.
    void choose(Ref<ShopItem> shopItem);
    void created() override;
    void started() override;

private:
    Vec2 outside() const;
    Tween slideTray(Vec2 to);
    Routine showOff(Ref<ShopItem> chosen);
    void showSmileys();
    /// What it lacks is added as on the first visit.
    void readRecord();
    /// Writes down what was bought and chosen.
    void writeRecord();
    std::vector<Ref<ShopItem>> shopItems;
    void zoom(float to);
    float usualView = 0;
    Tween sliding;  ///< of the tray
    RoutineHandle showingOff;
};

/// A thing in a room that the shop has, too.
class ShopThing : public Component {
public:
    COMPONENT(ShopThing, Component, itemUniqueId)
    std::string itemUniqueId;  ///< the kind; a part of a thing adds `_` and its own name

    std::string kind() const { return itemUniqueId.substr(0, itemUniqueId.find('_')); }
    /// Where a finger finds it.
    Rect bounds() const;
    void started() override;

protected:
    virtual void show(int variant) = 0;

private:
    void showChosen();
};

/// It looks like the variant that was chosen in the shop.
class ShopPicture : public ShopThing {
public:
    COMPONENT(ShopPicture, ShopThing, itemPictures)
    std::vector<Picture> itemPictures;  ///< by variant

protected:
    void show(int variant) override;
};

/// Each variant is an object of its own.
class ShopObject : public ShopThing {
public:
    COMPONENT(ShopObject, ShopThing, variants)
    std::vector<Ref<Object>> variants;

protected:
    void show(int variant) override;
};
