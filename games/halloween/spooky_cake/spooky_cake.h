#pragma once
#include <array>

#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/toppings/topping.h"

namespace spooky_cake {

constexpr size_t sizes = 3, stages = 8;
class CarriedThing;

enum class Carried { ingredient, bowl, cake };

/// A bowl, an oven or a guest. Each wants what is of its own size.
class Receiver : public Drop {
public:
    COMPONENT(Receiver, Drop, size, inside)
    float size = 1;
    Ref<Object> inside;  ///< where things go: a mouth, or what lies in a bowl

    bool fits(float other) const { return std::abs(size - other) < 0.01f; }
    void released() override;
};

/// Below `inside` it has what lies in it after each stage, one for each flavour where they differ.
class Bowl : public Receiver {
public:
    COMPONENT(Bowl, Receiver, pours)
    Ref<Object> pours;  ///< how each ingredient is poured
    void take(const CarriedThing& ingredient);

private:
    Routine pour(float time);
    Ref<Object> layer(int stage) const;
    void mix(float time);
};

/// It is shut, bakes and gives out its cake, each at a tap, and only when all three are ready for it.
class Oven : public Receiver {
public:
    COMPONENT(Oven, Receiver)
    enum Stage { empty, filled, shut, baking, baked };
    Stage stage = empty;
    /// If it waits for a tap, it asks for it.
    void invite();
    void released() override;

private:
    Routine close();
    void bake();
    Routine giveCake();
};

/// An ingredient, a bowl that has learned to fly, or a cake.
class CarriedThing : public Drag {
public:
    COMPONENT(CarriedThing, Drag, kind, pouring, sound)
    Carried kind = Carried::ingredient;
    float pouring = 1.6f;  ///< seconds, for an ingredient
    AudioClip sound;       ///< of that

    void created() override;
    void released() override;

private:
    void handTo(Ref<Receiver> target);
    Routine goInto(Ref<Oven> oven);
    Routine beEatenBy(Ref<Receiver> guest);
};

/// A cake has a face: what is let go on it slides up onto the icing.
class CakeTop : public ToppingGround {
public:
    COMPONENT(CakeTop, ToppingGround)
    Vec2 nearestPlace(Vec2 place) const override;
};

/// With the first one the child can go on to the guests.
class CakeTopping : public Topping {
public:
    COMPONENT(CakeTopping, Topping)
    void letGo() override;
};

/// Three cakes of three sizes are stirred, baked and decorated for three guests.
class SpookyCakeGame : public MiniGameManager {
public:
    MANAGER(SpookyCakeGame, MiniGameManager, bowls, bowlRow, ingredients, cakes, plate, oven, ovenRow, guestKinds, guestRow,
            toppingTray, toppingStrip, tickButton, popSound, appearSound, doorSound, ovenSound, yaySound, eatSound, ovenHand)
    OPERATIONS(SpookyCakeGame, callGuests, showToppings)

    std::vector<Ref<Bowl>> bowls;
    Ref<Object> bowlRow;                   ///< holds the three bowls
    std::vector<Ref<Object>> ingredients;  ///< one for each stage; that of the flavours holds three
    std::vector<Ref<Object>> cakes;        ///< one for each flavour
    Ref<Object> plate;                     ///< stays when a cake has been eaten
    Ref<Object> oven, ovenRow;
    std::vector<Ref<Object>> guestKinds;
    Ref<Object> guestRow;
    Ref<Object> toppingTray;   ///< the tray with the toppings
    Ref<Object> toppingStrip;  ///< all toppings side by side; half of them are in view
    Ref<Object> tickButton;
    Ref<SlidingHand> ovenHand;  ///< asks for taps at the ovens
    AudioClip popSound, appearSound, doorSound, ovenSound, yaySound, eatSound;

    std::array<float, sizes> copySizes{1, 0.75f, 0.5f};  ///< of the copies, from left to right
    std::array<Vec2, sizes> threadPlaces{{{-4.63f, 2.3f}, {0.97f, 2.3f}, {5.55f, 2.3f}}};
    std::array<Ref<Object>, sizes> onThreads, madeCakes;
    std::array<Ref<Oven>, sizes> ovens;
    std::array<Ref<Receiver>, sizes> guests;
    int stage = 0;
    int flavour = 0;
    int cakesMade = 0, bowlsInOvens = 0, ovensShut = 0, ovensBaking = 0, cakesEaten = 0;
    bool knowsHow = false;  ///< the child knows how, so a hint that was about to come stays away

    void started() override;
    void ingredientMixed();
    void inviteTaps();
    void endBaking();
    Ref<Object> bringCake(Vec2 place, float size);
    void showToppings(int page);
    void callGuests();
    void cakeEaten();
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine bringBowls();
    Vec2 placeOnThread(size_t i) const;
    void hangAnew();
    Routine bringIngredients();
    Routine liftBowls();
    Routine bringOvens();
    void startDecorating();
    Routine welcomeGuests();
    void sayGoodbye();
    void showWaySoon(Ref<Object> thing, Ref<Object> target);
};

}  // namespace spooky_cake
