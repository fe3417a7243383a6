#pragma once
#include "core/smileys/buy_pop.h"
#include "games/dressup/nail_salon/nail_tools.h"

namespace nail_salon {

/// Something for nails that costs smileys.
class Ware : public Component {
public:
    COMPONENT(Ware, Component, view, ground, thing, price, owned)
    OPERATIONS(Ware, tap)
    Ref<Object> view;  ///< the picture on its card
    Ref<Sprite> ground, thing;
    Ref<PriceTag> price;
    Ref<Object> owned;

    void show(Ref<NailPalette> from, int index);
    void showState();
    /// Asks for its price. One that the child has only is glad.
    void tap();

private:
    Ref<NailPalette> palette;
    int index = 0;
};

/// All of one kind that costs something, side by side.
class WareRow : public Component {
public:
    COMPONENT(WareRow, Component, kind, ware, size, grounds)
    NailPalette::Kind kind{};
    Ref<Ware> ware;  ///< copied for each
    float size = 1;  ///< of what the cards show
    std::vector<Colour> grounds{Colour{}};

    std::vector<Ref<Ware>> wares;
    void created() override;
    /// It slides in from the left.
    void enabled() override;

private:
    Vec2 place;
};

/// Where smileys are spent on what nails are painted with. The palettes at the nail sell the same things.
class NailShop : public Component {
public:
    COMPONENT(NailShop, Component, buyPop, purse, purseSmiley, paying)
    Ref<BuyPop> buyPop;
    Ref<Text> purse;
    Ref<Object> purseSmiley;
    AudioClip paying;

    void enabled() override;
    /// What was spent leaves the purse one by one.
    void frame() override;

private:
    int inPurse = 0;
    float untilNext = 0;
};

}  // namespace nail_salon
