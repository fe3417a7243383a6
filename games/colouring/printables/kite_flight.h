#pragma once
#include "games/colouring/pads/page_show.h"

class LineDrawing;

namespace printables {

/// Whom the child has coloured becomes a kite of paper. It goes where the finger is, and the small dinosaur runs along at its
/// string, or is lifted off the ground. All else from the page floats in the sky, until the kite takes it along on its tail. Then
/// the kite goes once head over heels and carries the dinosaur over the meadow, where large flowers in the child's colours open
/// below it. With each of them a rainbow grows, and at last all jump off the tail and are glad among the flowers.
class KiteFlight : public PageShow {
public:
    COMPONENT(KiteFlight, PageShow, meadow, dinosaur, rainbow, clouds, heroes, flowers)
    Ref<Object> meadow, dinosaur, rainbow;
    std::vector<Ref<Object>> clouds;
    std::vector<std::string> heroes;  ///< who becomes the kite, if they are on the page; the first ones rather than the others
    std::vector<Picture> flowers;     ///< of which each has petals of another colour, that it is named after

    void frame() override;

protected:
    Routine play() override;
    Routine leave() override;

private:
    Ref<Object> findHero() const;
    Ref<Object> cutOut(const std::vector<Ref<Object>>& pieces, Vec2 middle, const char* name);
    void makeKite();
    void makeStrings();
    Vec2 wind();
    void fly(Vec2 to);
    void runAlong();
    void ride();
    void beginLoop();
    void flyLoop();
    void drawString(Vec2 hold);
    void takeAlong();
    Picture flowerIn(Colour colour) const;
    void plantBuds();
    void openFlowers();
    Routine feast();
    void trailTail();
    void pushClouds();

    Ref<Object> kite;
    Ref<LineDrawing> line, tailLine;
    std::vector<Ref<Object>> inSky;   ///< cut out of the page, too
    std::vector<Ref<Object>> onTail;  ///< bows, and what has been taken along
    std::vector<Vec2> tail;           ///< where they hang; it begins at the kite
    struct Bud {
        Ref<Object> flower;
        Colour colour;
        bool isOpen = false;
    };
    std::vector<Bud> buds;
    std::vector<Colour> colours;  ///< of the page
    Vec2 speed, size;
    RoutineHandle landing;
    float side = 1;  ///< to which its tail blows
    float time = 0;
    bool isFlying = false, isLifted = false, isRidden = false, isFeast = false;
    float loopTime = -1;  ///< seconds since it began, below 0 if there is none
    Vec2 loopMiddle;
};

}  // namespace printables
