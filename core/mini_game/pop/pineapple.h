#pragma once
#include "core/mini_game/pop/pop_game.h"

/// Above the clouds: a pineapple helicopter blows soap bubbles.
class PineappleGame : public PopGame {
public:
    COMPONENT(PineappleGame, PopGame, firstPlace, secondPlace, thirdPlace, pineapple, bubble, particle, pathPoint)
    static inline Ref<PineappleGame> instance;
    Ref<Object> firstPlace, secondPlace, thirdPlace;
    Ref<Object> pineapple, bubble, particle;
    std::vector<Ref<Object>> pathPoint;
    std::vector<Vec2> path;

    void created() override;
    void pineappleAppear();
    void createBubble();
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

class PineappleHelicopter : public PopGameTap {
public:
    COMPONENT(PineappleHelicopter, PopGameTap)

protected:
    void tapped() override;
};
