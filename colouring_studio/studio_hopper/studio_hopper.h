#pragma once
#include "colouring_studio/host/studio_game_manager.h"

namespace colouring_studio {

/// A pudding to land on. It wobbles, and sounds.
class Pudding : public Component {
public:
    COMPONENT(Pudding, Component, seat)
    Ref<Object> seat;  ///< where a fruit sits
    void wobble(const AudioClip& note);
};

/// The fruit that the child has coloured hops up a tower of puddings, one with each tap, and becomes the tip of the cake.
class FoodHopperPlay : public StudioGameManager {
public:
    MANAGER(FoodHopperPlay, StudioGameManager, puddings, fruits, camera, tip, passing, fillBar, hops, tune, sprinkles, party)
    std::vector<Ref<Pudding>> puddings;  ///< from the ground up; the first one carries the player
    std::vector<Ref<QuickDrawItem>> fruits;
    Ref<Object> camera;
    Ref<Object> tip;      ///< of the cake
    Ref<Object> passing;  ///< holds the fruits
    Ref<Sprite> fillBar;
    std::vector<AudioClip> hops;       ///< in turn
    std::vector<AudioClip> tune;       ///< a note for each landing
    Ref<Object> sprinkles;             ///< a template, for each landing
    std::vector<Ref<Animator>> party;  ///< who wait on the cake
    Ref<Object> player;
    int index = 1;  ///< where the next hop goes
    bool isInAir = false;
    bool isEnd = false;  ///< it is on its way to the tip

    GameCategory gameCategory() const override { return GameCategory::food; }
    std::string mistakeInScene() const override;

protected:
    void initialize() override;
    void updateGame() override;
    void onPause() override {}
    void onResume() override {}

private:
    void seatFruits();
    void hop();
    void land();
    void hopToEnd();
};

}  // namespace colouring_studio
