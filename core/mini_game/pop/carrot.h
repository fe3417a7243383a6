#pragma once
#include "core/mini_game/pop/pop_game.h"

/// At night: a carrot rocket comes out of a gift.
class CarrotMiniGameController : public PopGame {
public:
    COMPONENT(CarrotMiniGameController, PopGame, firstPos, secondPos, thirdPos, spaceship, pathPoint, ballons, bubble, partical,
              giftOpen)
    static inline Ref<CarrotMiniGameController> instence;
    Ref<Object> firstPos, secondPos, thirdPos;
    Ref<Object> spaceship, bubble, partical;
    std::vector<Ref<Object>> pathPoint;
    std::vector<Picture> ballons;
    std::vector<Vec2> path;
    AudioClip giftOpen;

    void created() override;
    void SpaceShipAppear();
    void CreateBubble(float delay);
};

/// The gift.
class CarrotMiniGameBox : public PopGameTap {
public:
    COMPONENT(CarrotMiniGameBox, PopGameTap)
    void started() override;

protected:
    void tapped() override;

private:
    Routine open();
};

class CarrotMiniGameSpaceship : public PopGameTap {
public:
    COMPONENT(CarrotMiniGameSpaceship, PopGameTap)

protected:
    void tapped() override;
};
