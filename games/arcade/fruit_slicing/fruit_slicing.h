#pragma once
#include "core/drag/onlooker.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/interface/button.h"
#include "games/arcade/slicing.h"

namespace fruit_slicing {

/// In the orchard fruit flies up, and now and then a chilli, for which Zaz has to suffer. Twenty fruits fill the bar; then it
/// flies faster, until the child goes on into the juice factory.
class FruitSlicingGame : public Manager {
public:
    MANAGER(FruitSlicingGame, Manager, level, orchard, fruitToCut, bar, thrower, blades, zaz, chilliSmoke, nextButton, swiper,
            friends, beginSound, sliceSound, chilliSound, hotSound, buttonSound)
    OPERATIONS(FruitSlicingGame, goOn)
    Ref<Object> level, orchard;
    int fruitToCut = 20;
    Ref<Sprite> bar;  ///< its parent is the frame
    Ref<FruitThrower> thrower;
    Ref<Blades> blades;
    Ref<Figure> zaz;  ///< Zaz, below the view unless he is needed
    std::vector<Ref<Object>> chilliSmoke;
    Ref<Button> nextButton;
    Ref<Object> swiper;  ///< shows how to slice
    std::vector<Ref<Onlooker>> friends;
    AudioClip beginSound, sliceSound, chilliSound, hotSound, buttonSound;

    int cutFruit = 0;  ///< in the bar
    /// The button that leads on can be tapped.
    bool canGoOn() const { return nextButton->get<Collider>()->isWorking(); }

    void started() override;
    void frame() override;
    /// The child goes on.
    void goOn();

private:
    Routine throwFruits();
    Routine showHowHotItIs();
    Routine offerNext();
    void sliced(Ref<Sliceable> thing);
    void fillBar();
    RoutineHandle throwing;
    bool isButtonComing = false;
    float rest = 0;          ///< seconds since the last fruit was cut
    Ref<Sliceable> example;  ///< through which the hand swipes
};

}  // namespace fruit_slicing
