#pragma once
#include "core/world/costume.h"
#include "core/world/grower.h"
#include "core/world/props.h"
#include "engine/figure.h"
#include "farm/livestock.h"

namespace bunny_shop {

class ShopWindow;

/// Presses its nose against the pane and wishes for a vegetable until it gets it. Then it opens its shop.
class ShopKeeper : public Gulp {
public:
    COMPONENT(ShopKeeper, Gulp, figure, thought, wishes, window, pane, pressed)
    OPERATIONS(ShopKeeper, greet)
    Ref<Figure> figure;
    Ref<farm::Wish> thought;
    std::vector<Ref<Object>> wishes;
    Ref<ShopWindow> window;
    Ref<Object> pane;     ///< goes down as soon as somebody brings food
    Ref<Object> pressed;  ///< nose and paws on it
    ShopKeeper();

    Ref<Object> wish() const { return wished; }
    bool isAsking() const { return isWaiting; }
    void greet();
    /// The shop is shut again, and it thinks of something new.
    void comeBack();
    void started() override;
    void frame() override;
    std::string mistakeInScene() const override;

protected:
    void swallowed(Movable& food) override;
    bool isBusy() const override { return !isWaiting; }

private:
    void think();
    Routine eat(bool isWished);
    Ref<Object> wished, last;
    bool isWaiting = false, isPaneDown = false;
};

/// The glass before the goods: only the keeper opens it, and it shuts when something is taken out.
class ShopWindow : public Shutter {
public:
    COMPONENT(ShopWindow, Shutter, keeper)
    OPERATIONS(ShopWindow, shut)
    Ref<ShopKeeper> keeper;
    void shut();

protected:
    void answer() override;
};

/// Shows one dress after another, and hands out a copy of the one it wears.
class Mannequin : public Giver {
public:
    COMPONENT(Mannequin, Giver, look, front, neck, hat, onGiven)
    OPERATIONS(Mannequin, step)
    Ref<Object> look;
    Ref<Sprite> front, neck, hat;
    Action onGiven;
    Mannequin() { intoFinger = true; }
    void step(int by);
    void started() override { step(0); }

protected:
    Ref<Object> next() override { return gives[index]; }
    void gave(Movable&) override;

private:
    size_t index = 0;
};

/// Grows what the keeper wishes for, soon after the last one was taken, and waits for its next wish.
class WishGrower : public Grower {
public:
    COMPONENT(WishGrower, Grower, keeper)
    Ref<ShopKeeper> keeper;
    WishGrower() { every = {4, 8}; }

protected:
    Ref<Object> next() override;
};

}  // namespace bunny_shop
