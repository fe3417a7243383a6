#pragma once
#include "core/mini_game/pop/pop_game.h"

/// Above the clouds: a pineapple helicopter blows soap bubbles.
class PineappleMiniGameController : public PopGame {
public:
    COMPONENT(PineappleMiniGameController, PopGame, firstPos, secondPos, thirdPos, pineapple, bubble, partical, pathPoint)
    static inline Ref<PineappleMiniGameController> instence;
    Ref<Object> firstPos, secondPos, thirdPos;
    Ref<Object> pineapple, bubble, partical;
    std::vector<Ref<Object>> pathPoint;
    std::vector<Vec2> path;

    void created() override;
    void PineappleAppear();
    void CreateBubble();
};

/// A cloud that calls the helicopter, and floats away happily.
class PineappleMiniGameCloud : public PopGameTap {
public:
    COMPONENT(PineappleMiniGameCloud, PopGameTap, happyCloud)
    Ref<Object> happyCloud;
    void started() override;

protected:
    void tapped() override;
};

class PineappleMiniGameHelicopter : public PopGameTap {
public:
    COMPONENT(PineappleMiniGameHelicopter, PopGameTap)

protected:
    void tapped() override;
};
