#pragma once
#include "core/drag/belonging.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/toppings/topping.h"

namespace cake_baking {

/// Takes things of one size.
class Station : public Drop {
public:
    COMPONENT(Station, Drop, size)
    float size = 1;

    /// Stands ready for a thing of that size.
    bool accepts(float other) const { return get<Box>()->isOn() && std::abs(size - other) < 0.01f; }
    void released() override;

protected:
    /// What a tap does.
    virtual void answer();
};

class Bowl : public Station {
public:
    COMPONENT(Bowl, Station, pours, layers)
    Ref<Object> pours;   ///< how each ingredient is poured
    Ref<Object> layers;  ///< what lies in it after each step
    Routine pour(float time);
};

/// A tap starts it, the next one stops it, and then it gives out its cake.
class Oven : public Station {
public:
    COMPONENT(Oven, Station)
    enum Stage { empty, filled, baking, stopped, baked };
    Stage stage = empty;
    bool awaitsTap() const { return stage == filled || stage == baking || stage == baked; }

protected:
    void answer() override;

private:
    Routine bake();
};

class Guest : public Station {
public:
    COMPONENT(Guest, Station, crumbs)
    Ref<Object> crumbs;

protected:
    void answer() override;
};

/// Belongs to the station of its size.
class SizedThing : public Belonging<Station> {
public:
    COMPONENT(SizedThing, Belonging<Station>)

protected:
    bool fits(const Station& station) const override { return station.accepts(object().localScale().x); }
    Vec2 reach() const override { return object().localScale() * 2; }
};

/// Is poured into a bowl.
class Ingredient : public SizedThing {
public:
    COMPONENT(Ingredient, SizedThing, pouring, sound)
    float pouring = 1.1f;  ///< seconds
    AudioClip sound;       ///< of that

protected:
    void placed(Ref<Station> bowl) override;
};

/// A bowl of dough, which is baked in an oven.
class FullBowl : public SizedThing {
public:
    COMPONENT(FullBowl, SizedThing)

protected:
    void placed(Ref<Station> oven) override;

private:
    Routine goInto(Ref<Oven> oven);
};

/// Is eaten by a guest.
class Cake : public SizedThing {
public:
    COMPONENT(Cake, SizedThing)

protected:
    void placed(Ref<Station> guest) override;

private:
    /// In three bites, the decorated top last.
    Routine beEatenBy(Ref<Guest> guest);
    void raisePlate(float height);
    void bite(std::vector<Ref<Object>> pieces, Vec2 mouth);
};

/// Whoever lets go of a topping has decorated: the feast may begin.
class CakeTopping : public Topping {
public:
    COMPONENT(CakeTopping, Topping)
    void letGo() override;
};

class CakeBakingGame : public MiniGameManager {
public:
    MANAGER(CakeBakingGame, MiniGameManager, bowls, animals, ingredients, cakes, oven, bowlRow, toppingPanel, openOven,
            toppingStrip, tickButton, shelves, doorSound, ovenSound, popSound, appearSound, helloSound, yaySound, eatSound,
            gladSound)
    OPERATIONS(CakeBakingGame, callGuests, showFirstToppings, showMoreToppings)
    std::vector<Ref<Bowl>> bowls;
    std::vector<Ref<Object>> animals, ingredients, cakes;  ///< species, steps, flavours
    Ref<Object> oven, openOven;
    Ref<Object> bowlRow;  ///< all bowls lie below it
    Ref<Object> toppingPanel, toppingStrip, tickButton;
    Ref<Object> shelves;  ///< make room for the toppings
    int ovensStopped = 0, cakesEaten = 0;
    std::vector<Ref<Oven>> ovens;
    std::vector<Ref<Guest>> guests;
    std::vector<Ref<Object>> bakedCakes;
    int step = 0;
    int taste = 0;
    int bowlsInOvens = 0, ovensStarted = 0;
    AudioClip doorSound, ovenSound, popSound, appearSound, helloSound, yaySound, eatSound, gladSound;

    void started() override;
    /// One more copy of the current ingredient is in its bowl.
    void poured();
    void bowlIsIn();
    void ovenStopped();
    void inviteToTap();
    /// An oven of that size with its door open.
    Ref<Object> showOpen(Vec2 place, Vec2 size);
    Routine bringOutCake(Vec2 place, Vec2 ovenSize, float size);
    void callGuests();
    void cakeEaten();
    Routine eatingSound();
    void showFirstToppings() { slideToppings(0); }
    void showMoreToppings() { slideToppings(1); }

private:
    Routine bringBowls();
    Routine bringIngredients();
    Routine liftBowls();
    Routine bringOvens();
    Routine endBaking();
    Routine welcome();
    Routine sayGoodbye();
    void startDecorating();
    void slideToppings(int page);
    HelpingHand::Move nextMove() override;
};

}  // namespace cake_baking
