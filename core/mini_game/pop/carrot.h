#pragma once
#include "core/mini_game/pop/pop_game.h"

/// At night: a carrot rocket comes out of a gift.
class CarrotGame : public PopGame {
public:
    COMPONENT(CarrotGame, PopGame, firstPlace, secondPlace, thirdPlace, spaceship, pathPoint, balloons, bubble, particle,
              giftOpen)
    static inline Ref<CarrotGame> instance;
    Ref<Object> firstPlace, secondPlace, thirdPlace;
    Ref<Object> spaceship, bubble, particle;
    std::vector<Ref<Object>> pathPoint;
    std::vector<Picture> balloons;
    std::vector<Vec2> path;
    AudioClip giftOpen;

    void created() override;
    void spaceShipAppear();
    void createBubble(float delay);
};

/// The gift.
class CarrotGift : public PopGameTap {
public:
    COMPONENT(CarrotGift, PopGameTap)
    void started() override;

protected:
    void tapped() override;

private:
    Routine open();
};

class CarrotRocket : public PopGameTap {
public:
    COMPONENT(CarrotRocket, PopGameTap)

protected:
    void tapped() override;
};
