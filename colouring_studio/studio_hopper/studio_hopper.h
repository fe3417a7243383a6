#pragma once
#include "colouring_studio/host/mini_game_manager.h"

namespace colouring_studio {

/// A pudding to land on. It wobbles, and sounds.
class PillerPosition : public Component {
public:
    COMPONENT(PillerPosition, Component, pillerPos)
    Ref<Object> pillerPos;  ///< where a fruit sits
    void wobble(const AudioClip& note);
};

/// The fruit that the child has coloured hops up a tower of puddings, one with each tap, and becomes the tip of the cake.
class FoodHopperPlay : public MiniGameManager {
public:
    MANAGER(FoodHopperPlay, MiniGameManager, piller, fruits, cameraMain, endPosition, npcElements, fillBer, jump1, jump2, tune,
            sprinkles, party)
    std::vector<Ref<PillerPosition>> piller;  ///< from the ground up; the first one carries the player
    std::vector<Ref<QuickDrawItem>> fruits;
    Ref<Object> cameraMain;
    Ref<Object> endPosition;
    Ref<Object> npcElements;
    Ref<Sprite> fillBer;
    AudioClip jump1, jump2;
    std::vector<AudioClip> tune;       ///< a note for each landing
    Ref<Object> sprinkles;             ///< a template, for each landing
    std::vector<Ref<Animator>> party;  ///< who wait on the cake
    Ref<Object> playerTransform;
    int index = 1;  ///< where the next hop goes
    float gameProgress = 0, fillAmount = 0;
    bool isTap = false;   ///< it is in the air
    bool isEnd = false;   ///< it is on its way to the tip
    bool isPlay = false;  ///< the last hop sounded like `jump1`

    colouring_studio::GameCategory GameCategory() const override { return colouring_studio::GameCategory::Food; }
    std::string mistakeInScene() const override;

protected:
    void Initialize() override;
    void UpdateGame() override;
    void OnPause() override {}
    void OnResume() override {}

private:
    void seatFruits();
    void hop();
    void land();
    void hopToEnd();
};

}  // namespace colouring_studio
