/*
 * The gift opens on a tap and has the game fly the rocket in, which lets its balloons go after the
 * path or when it is tapped.
 */
#pragma once
#include "core/mini_game/pop/pop_game.h"

/// At night: a carrot rocket comes out of a gift.
class CarrotGame : public PopGame {
public:
    MANAGER(CarrotGame, PopGame, firstPlace, secondPlace, thirdPlace, spaceship, pathPoint, balloons, bubble, particle, giftOpen)
    Ref<Object> firstPlace, secondPlace, thirdPlace;
    Ref<Object> spaceship, bubble, particle;
    // Needs at least one point, since spaceShipAppear() reads the first with at(0).
    std::vector<Ref<Object>> pathPoint;
    std::vector<Picture> balloons;
    AudioClip giftOpen;

    void spaceShipAppear();
    void setOut() override;

private:
    void letGo(float delay);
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
