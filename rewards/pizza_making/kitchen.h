#pragma once
#include "core/drag/rolling_pin.h"
#include "core/toppings/topping.h"
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/sprite.h"
#include "rewards/gifts/gift_list.h"

namespace pizza_making {

/// The dough grows and turns under it, and giggles.
class DoughRoller : public RollingPin {
public:
    COMPONENT(DoughRoller, RollingPin, dough, doughShadow, face, sound)
    Ref<Object> dough;
    Ref<Sprite> doughShadow;
    Ref<Animator> face;
    AudioClip sound;
    bool canDrag = true;

protected:
    void rolled(int strokes) override;
    void rest() override;
};

/// One of the sauces.
class SauceCup : public Offered {
public:
    COMPONENT(SauceCup, Offered, image, tick, sauce)
    Ref<Sprite> image;
    Ref<Object> tick;
    Colour sauce;
    void created() override { image->colour = sauce; }

protected:
    void tapped() override;
};

/// Spreads the sauce while the finger rubs it over the pizza.
class Spoon : public Component {
public:
    COMPONENT(Spoon, Component, sauceParts, spoonSound, rubSound)
    std::vector<Ref<Sprite>> sauceParts;  ///< what takes the sauce's colour
    AudioClip spoonSound, rubSound;
    bool canDrag = true;

    void started() override;
    void invite();
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    Vec2 last;
    bool isFirstTime = true;
    Routine wiggle();
};

class Pizza : public Tappable {
public:
    COMPONENT(Pizza, Tappable, sauce, sauceSplash, shadow, cheeseLayer, toppingLayer)
    Ref<Sprite> sauce, sauceSplash;
    Ref<Object> shadow;
    Ref<Object> cheeseLayer, toppingLayer;

    /// From now on pieces come under this, and those that lie on the pizza stay there for good.
    void putOn(Ref<Object> layer);
    void spread(int strokes);
    /// What the child has chosen comes there.
    void put(Vec2 place);
    /// With a shadow that grows as it flies.
    Tween leap(Vec2 to, float height, float seconds);

protected:
    void tapped() override;

private:
    float full = 0;
};

/// A cheese or a topping in its panel. Tapped, it is the one that a tap on the pizza puts there; it can be pulled out, too.
class ToppingChoice : public Gift {
public:
    COMPONENT(ToppingChoice, Gift, tick, isCheese)
    Ref<Object> tick;
    bool isCheese = false;

    void dragged() override;
    void released() override;
    Picture picture() const { return image->get<Sprite>()->picture; }

protected:
    void chosen() override;

private:
    Ref<Topping> pulled;
};

/// A piece on the pizza. Off it, it falls away.
class PizzaTopping : public Topping {
public:
    COMPONENT(PizzaTopping, Topping)
    void letGo() override;
    void released() override;

private:
    bool isCounted = false;
};

}  // namespace pizza_making
