#pragma once
#include "games/arcade/party/party_manager.h"
#include "games/arcade/slicing.h"

namespace juice_bar {

/// Where the children swipe. Nobody draws a blade on the computer's half.
class SwipeArea : public Blades {
public:
    COMPONENT(SwipeArea, Blades)

protected:
    bool isDrawnAt(Vec2 place) const override;
};

/// A zone that the computer watches.
class WatchedZone : public Component {
public:
    COMPONENT(WatchedZone, Component)
    void contactBegan(Collider& other) override;
};

/// Fruit flies up in two halves of a juice bar. The first side whose blender is full wins; a bomb costs it two fruits.
class JuiceBarParty : public PartyManager {
public:
    MANAGER(JuiceBarParty, PartyManager, thrower, area, halves, juice, glasses, sensors, aiPointer, aiTrail, bird, sliceSound,
            bombSound)
    Ref<FruitThrower> thrower;
    Ref<SwipeArea> area;
    std::vector<Ref<Object>> halves;   ///< all that a side sees; a bomb shakes it
    std::vector<Ref<Sprite>> juice;    ///< in each side's blender
    std::vector<Ref<Object>> glasses;  ///< on each side's shelf
    std::vector<Ref<Object>> sensors;
    Ref<Object> aiPointer, aiTrail;
    Ref<Figure> bird;  ///< keeps the score, and ducks
    AudioClip sliceSound, bombSound;

    void started() override;
    void throwFruits();
    /// The computer's blade goes there.
    void swipeAt(Ref<Sliceable> target);

protected:
    int goal() const override { return 20; }
    void beginPlay() override;
    void endPlay() override;
    std::vector<Ref<Object>> toTouch(int side) const override;

private:
    Rect air(int side) const;
    void sliced(Ref<Sliceable> thing);
    void pour(int side, Colour colour);
    void fillGlasses(int side);
    Routine swipe(Ref<Sliceable> target);
    bool isAiSwiping = false;  ///< the computer is on its way to a fruit
};

}  // namespace juice_bar
