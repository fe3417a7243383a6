#pragma once
#include "core/mini_game/pop/pop_game.h"

/// Above the clouds: a pineapple helicopter blows soap bubbles.
class PineappleGame : public PopGame {
public:
    MANAGER(PineappleGame, PopGame, firstPlace, secondPlace, thirdPlace, pineapple, bubble, particle, pathPoint)
    Ref<Object> firstPlace, secondPlace, thirdPlace;
    Ref<Object> pineapple, bubble, particle;
    std::vector<Ref<Object>> pathPoint;

    void pineappleAppear();
    void setOut() override;
};

/// A cloud that calls the helicopter, and floats away happily.
class PineappleCloud : public PopGameTap {
public:
    COMPONENT(PineappleCloud, PopGameTap, happyCloud)
    Ref<Object> happyCloud;
    void started() override;

protected:
    void tapped() override;
};
