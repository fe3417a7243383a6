#pragma once
#include "core/mini_game/pop/pop_game.h"

/// Under water: a banana submarine lets go of bubbles with little sea animals in them.
class BananaMiniGameController : public PopGame {
public:
    COMPONENT(BananaMiniGameController, PopGame, firstPos, secondPos, thirdPos, submarin, bubble, partical, bubblePos, pathPoint,
              allBubbleSprite)
    static inline Ref<BananaMiniGameController> instence;
    Ref<Object> firstPos, secondPos, thirdPos;
    Ref<Object> submarin, bubble, partical, bubblePos;
    std::vector<Ref<Object>> pathPoint;
    std::vector<Picture> allBubbleSprite;
    std::vector<Vec2> path;

    void created() override;
    void SubmarinAppear();
    void CreateBubble();
};

/// A ship's wheel that rolls along the ground of the sea. Tapped, it calls the submarine.
class BananaMiniGameWheel : public PopGameTap {
public:
    COMPONENT(BananaMiniGameWheel, PopGameTap)
    void started() override;

protected:
    void tapped() override;
};

class BananaMiniGameSubmarine : public PopGameTap {
public:
    COMPONENT(BananaMiniGameSubmarine, PopGameTap)

protected:
    void tapped() override;
};
