#pragma once
#include "colouring_studio/host/studio_game_manager.h"

namespace colouring_studio {

/// A pudding to land on. It wobbles, and sounds.
class Pudding : public Component {
public:
    COMPONENT(Pudding, Component, pillarPlace)
    Ref<Object> pillarPlace;  ///< where a fruit sits
    void wobble(const AudioClip& note);
};

/// The fruit that the child has coloured hops up a tower of puddings, one with each tap, and becomes the tip of the cake.
class FoodHopperPlay : public StudioGameManager {
public:
    MANAGER(FoodHopperPlay, StudioGameManager, pillar, fruits, cameraMain, endPosition, npcElements, fillBar, jump1, jump2, tune,
            sprinkles, party)
    std::vector<Ref<Pudding>> pillar;  ///< from the ground up; the first one carries the player
    std::vector<Ref<QuickDrawItem>> fruits;
    Ref<Object> cameraMain;
    Ref<Object> endPosition;
    Ref<Object> npcElements;
    Ref<Sprite> fillBar;
    AudioClip jump1, jump2;
    std::vector<AudioClip> tune;       ///< a note for each landing
    Ref<Object> sprinkles;             ///< a template, for each landing
    std::vector<Ref<Animator>> party;  ///< who wait on the cake
    Ref<Object> player;
    int index = 1;  ///< where the next hop goes
    float gameProgress = 0, fillAmount = 0;
    bool isInAir = false;   ///< it is in the air
    bool isEnd = false;     ///< it is on its way to the tip
    bool wasJump1 = false;  ///< the last hop sounded like `jump1`

    colouring_studio::GameCategory gameCategory() const override { return colouring_studio::GameCategory::Food; }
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
