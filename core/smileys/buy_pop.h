#pragma once
#include <functional>

#include "core/smileys/price_tag.h"
#include "engine/text.h"

/// Asks whether the child wants to spend smileys on a thing: `pop->ask(hat, 3, [id] { unlock(id); })`. `core/smileys/buy_pop`
/// belongs below a panel.
class BuyPop : public Component {
public:
    COMPONENT(BuyPop, Component, insideImage, priceTag, buyButton, purse)
    OPERATIONS(BuyPop, onBuyButtonClick, pointOut)
    Ref<Object> insideImage;  ///< where the thing is shown
    Ref<PriceTag> priceTag;   ///< smileys that the child lacks are pale
    Ref<Object> buyButton;
    Ref<Text> purse;  ///< how many smileys the child has

    /// Shows a copy of the thing. `unlock` writes down that the child has it; price and thing are saved together.
    void ask(Ref<Object> thing, int price, std::function<void()> unlock);
    void onBuyButtonClick();
    /// For a child that taps the picture: the button hops, or the smileys that are missing.
    void pointOut();

private:
    int price = 0;
    std::function<void()> unlock;
    Call leaving;
};
