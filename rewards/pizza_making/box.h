#pragma once
#include "rewards/pizza_making/kitchen.h"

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

class GrillSwitch : public Offered {
public:
    COMPONENT(GrillSwitch, Offered)

protected:
    void tapped() override;
};

class SachetBar : public Offered {
public:
    COMPONENT(SachetBar, Offered)

protected:
    void tapped() override;
};

/// The first tap wants it closed; later on stickers stay where it is tapped.
class PizzaBox : public Offered {
public:
    COMPONENT(PizzaBox, Offered)
    bool isClosing = false;  ///< it is to be closed

protected:
    void tapped() override;
};

/// One of the pictures that the stamp can print.
class StampChoice : public Offered {
public:
    COMPONENT(StampChoice, Offered)

protected:
    void tapped() override;
};

}  // namespace pizza_making
