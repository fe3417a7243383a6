#pragma once
#include "core/mini_game/pop/pop_game.h"

/// Under water: a banana submarine lets go of bubbles with little sea animals in them.
class BananaGame : public PopGame {
public:
    MANAGER(BananaGame, PopGame, secondPlace, thirdPlace, submarine, bubble, particle, bubblePlace, pathPoint, bubblePictures)
    Ref<Object> secondPlace, thirdPlace;
    Ref<Object> submarine, bubble, particle, bubblePlace;
    std::vector<Ref<Object>> pathPoint;
    std::vector<Picture> bubblePictures;

    void submarineAppear();
    void setOut() override;
};

/// A ship's wheel that rolls along the ground of the sea. Tapped, it calls the submarine.
class ShipsWheel : public PopGameTap {
public:
    COMPONENT(ShipsWheel, PopGameTap)
    void started() override;

protected:
    void tapped() override;
};
