#pragma once
#include "games/arcade/party/party_manager.h"
#include "games/arcade/slicing.h"

namespace fruit_slicing {

using FruitNinjaFruits = Sliceable;

/// Where the children swipe. Nobody draws a blade on the computer's half.
class FruitNinjaArea : public Blades {
public:
    COMPONENT(FruitNinjaArea, Blades)

protected:
    bool isDrawnAt(Vec2 place) const override;
};

/// A zone that the computer watches.
class FruitNinjaAi : public Component {
public:
    COMPONENT(FruitNinjaAi, Component)
    void contactBegan(Collider& other) override;
};

/// Fruit flies up in two halves of a juice bar. The first side whose blender is full wins; a bomb costs it two fruits.
class FruitNinjaSceneManagerTwoplayer : public PartyManager {
public:
    MANAGER(FruitNinjaSceneManagerTwoplayer, PartyManager, maxFruitToCut, thrower, area, halves, juice, sensorList, aiPointer,
            aiTrail, bird, sliceSound, bombSound)
    int maxFruitToCut = 20;
    Ref<FruitThrower> thrower;
    Ref<FruitNinjaArea> area;
    std::vector<Ref<Object>> halves;  ///< all that a side sees; a bomb shakes it
    std::vector<Ref<Sprite>> juice;   ///< in each side's blender
    std::vector<Ref<Object>> sensorList;
    Ref<Object> aiPointer, aiTrail;
    Ref<Figure> bird;  ///< keeps the score, and ducks
    AudioClip sliceSound, bombSound;
    bool isAiHit = false;  ///< the computer is on its way to a fruit

    void started() override;
    void CreateWatermelonBaloon();
    /// The computer's blade goes there.
    void swipeAt(Ref<FruitNinjaFruits> target);

protected:
    int goal() const override { return maxFruitToCut; }
    void beginPlay() override;
    void endPlay() override;
    std::vector<Ref<Object>> toTouch() const override;

private:
    void sliced(Ref<FruitNinjaFruits> thing);
    void pour(int side, Colour colour);
    Routine swipe(Ref<FruitNinjaFruits> target);
};

}  // namespace fruit_slicing
