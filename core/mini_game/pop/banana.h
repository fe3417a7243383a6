#pragma once
#include "core/mini_game/pop/pop_game.h"

/// Under water: a banana submarine lets go of bubbles with little sea animals in them.
class BananaGame : public PopGame {
public:
    COMPONENT(BananaGame, PopGame, firstPlace, secondPlace, thirdPlace, submarine, bubble, particle, bubblePlace, pathPoint,
              bubblePictures)
    static inline Ref<BananaGame> instance;
    Ref<Object> firstPlace, secondPlace, thirdPlace;
    Ref<Object> submarine, bubble, particle, bubblePlace;
    std::vector<Ref<Object>> pathPoint;
    std::vector<Picture> bubblePictures;
    std::vector<Vec2> path;

    void created() override;
    void submarineAppear();
    void createBubble();
};

/// A ship's wheel that rolls along the ground of the sea. Tapped, it calls the submarine.
class ShipsWheel : public PopGameTap {
public:
    COMPONENT(ShipsWheel, PopGameTap)
    void started() override;

protected:
    void tapped() override;
};

class BananaSubmarine : public PopGameTap {
public:
    COMPONENT(BananaSubmarine, PopGameTap)

protected:
    void tapped() override;
};
