#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/interface/tappable.h"
#include "engine/sprite.h"

namespace pizza_making {

/// Bakes the pizza in three stages, or as far as the child lets it.
class Grill : public Component {
public:
    COMPONENT(Grill, Component, progressMask, ovenSwitch, switchPictures, stages, glasses, grillSound)
    struct Stage {
        std::vector<Ref<Sprite>> layers;  ///< cheese and crust, as they look then
        RECORD(Stage, layers)
    };
    Ref<Sprite> progressMask;
    Ref<Sprite> ovenSwitch;
    std::vector<Picture> switchPictures;  ///< idle and cooking
    std::vector<Stage> stages;
    Ref<Animator> glasses;
    AudioClip grillSound;
    bool canCook = false, hasBegun = false, isBaked = false;

    void flipSwitch();

private:
    void startBaking();
    void stopBaking();
    Routine bake();
    void finish();
    std::vector<Tween> browning;
    RoutineHandle cooking;
    double begin = 0;
};

class GrillSwitch : public Tappable {
public:
    COMPONENT(GrillSwitch, Tappable)

protected:
    void tapped() override;
};

/// Gives one wherever the finger lifts.
class SachetsTap : public Component {
public:
    COMPONENT(SachetsTap, Component)
    void released() override;
};

/// The first tap wants it closed; later on stickers stay where it is tapped.
class PizzaBox : public Tappable {
public:
    COMPONENT(PizzaBox, Tappable)
    bool isClosing = false;  ///< it is to be closed

protected:
    void tapped() override;
};

/// Sticks as soon as a finger comes: a hand pulls at it.
class StickyTapeTap : public Component {
public:
    COMPONENT(StickyTapeTap, Component)
    void pressed() override;
};

/// One of the pictures that the stamp can print.
class StampChoice : public Tappable {
public:
    COMPONENT(StampChoice, Tappable)

protected:
    void tapped() override;
};

}  // namespace pizza_making
