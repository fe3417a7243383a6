#pragma once
#include "core/toppings/topping.h"
#include "petcare/cooking/cooking.h"

namespace cup_cake {

/// Sprinkles and fruit, for the cream.
class CreamTopping : public Topping {
public:
    COMPONENT(CreamTopping, Topping)
    void letGo() override;
    bool belongsOn(const ToppingGround& ground) const override { return ground.name() == "Cream"; }
};

/// For the paper liner. With the first one the cupcake is ready.
class Sticker : public Topping {
public:
    COMPONENT(Sticker, Topping)
    void letGo() override;
    bool belongsOn(const ToppingGround& ground) const override { return ground.name() == "Liner"; }
};

/// A toy on the worktop. Each tap sends it to the other end of its way.
class Car : public Component {
public:
    COMPONENT(Car, Component, endPosition, horn)
    float endPosition = 0;  ///< the far end, where it looks as it is drawn
    AudioClip horn;
    void started() override { startPosition = object().localPosition().x; }
    void pressed() override;

private:
    float startPosition = 0;
    Tween driving;
    bool isAway = false;  ///< at the far end, or on its way there
};

/// The child bakes one cupcake and decorates it. Its smell brings the pet, which eats it.
class CupCakeGame : public CookingRoom {
public:
    MANAGER(CupCakeGame, CookingRoom, table, topPanels, bowl, cake, cakeSprite, ovenCakeSprite, cakePictures, ovenDoorSprite,
            ovenDoorPictures, onCream, onLiner, plate, seat, belowMouth, replayButton, panelDisappearSound, cream, onNose)
    OPERATIONS(CupCakeGame, playAgain)
    /// What fills the bar after the steps of the table.
    enum Mark { topping = 16, sticker, firstBite };

    Ref<WorkTable> table;
    Ref<Object> topPanels;  ///< all panels, one of which is shown
    Ref<Object> bowl;       ///< where ingredients go
    Ref<HeldMeal> cake;     ///< once it is baked
    Ref<Sprite> cakeSprite, ovenCakeSprite;
    std::vector<Picture> cakePictures;  ///< by the baking powder
    Ref<Sprite> ovenDoorSprite;
    std::vector<Picture> ovenDoorPictures;
    Ref<Object> onCream, onLiner;  ///< where the hand shows that decorations go
    Ref<Object> plate;             ///< where it stands when it is eaten
    Ref<Object> seat;              ///< where the pet eats
    Ref<Object> belowMouth;        ///< where the cupcake is held then
    Ref<Object> replayButton;
    Ref<Sprite> cream;   ///< on the cupcake
    Ref<Sprite> onNose;  ///< what stays of it on the pet
    AudioClip panelDisappearSound;
    bool isDecorated = false;

    bool take(const Offer& offer) override;
    void choose(Ref<Object> panel, bool isFirst) override;
    void made(Ref<Object>) override {}
    void bitten(const HeldMeal& meal) override;
    void eaten() override;
    /// A topping or a sticker has found its place.
    void decorated(Mark mark);
    void playAgain();
    void started() override;

private:
    Routine bringPet();
    void freeze();
    void throwAway(Ref<Sprite> former);
    HelpingHand::Move nextMove() const;
    bool isEating = false, isEaten = false;
};

}  // namespace cup_cake
