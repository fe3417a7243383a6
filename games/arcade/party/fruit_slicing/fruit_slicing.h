#pragma once
#include "core/game_frame/touch_each.h"
#include "engine/line_drawing.h"
#include "games/arcade/party/party_manager.h"
#include "games/arcade/slicing.h"

namespace fruit_slicing {

/// Where the children swipe. Nobody draws a blade on the computer's half.
class FruitSlicingArea : public Blades {
public:
    COMPONENT(FruitSlicingArea, Blades)

protected:
    bool isDrawnAt(Vec2 place) const override;
};

/// Glowing rock that a volcano throws at the children. A blade breaks it open, and the fruits in it fly out.
class LavaRock : public Sliceable {
public:
    COMPONENT(LavaRock, Sliceable, fruit, crater, crack)
    Ref<Object> fruit;
    Vec2 crater;  ///< of the right half's volcano; the left one is its mirror image
    AudioClip crack;
    void started() override;
    void fly(Vec2 withSpeed, float withGravity) override;
    void mouseEnterWork(Vec2 way = {0, 1}) override;
};

/// A fruit that floats up in a bubble, which bursts first.
class BubbleFruit : public Sliceable {
public:
    COMPONENT(BubbleFruit, Sliceable, bubble, pop)
    Ref<Object> bubble;
    AudioClip pop;
    void mouseEnterWork(Vec2 way = {0, 1}) override;
};

/// A zone that the computer watches.
class WatchedZone : public Component {
public:
    COMPONENT(WatchedZone, Component)
    void contactBegan(Collider& other) override;
};

/// Fruit flies up in two halves of a juice bar, which travels: each place throws it in a way of its own. Each full blender is
/// drunk at once, and does something to the friend. The first side with twenty fruits wins; a bomb costs it two. At the end all
/// fingers together cut the largest melon of all.
class FruitSlicingSceneManagerTwoPlayer : public PartyManager {
public:
    MANAGER(FruitSlicingSceneManagerTwoPlayer, PartyManager, maxFruitToCut, throwers, area, halves, juice, straw, burps, giant,
            sensorList, aiPointer, aiTrail, bird, fountains, sliceSound, bombSound)
    int maxFruitToCut = 20;
    std::vector<Ref<FruitThrower>> throwers;  ///< one a place
    Ref<FruitThrower> thrower;                ///< of the place where they are
    Ref<FruitSlicingArea> area;
    std::vector<Ref<Object>> halves;  ///< all that a side sees; a bomb shakes it
    std::vector<Ref<Sprite>> juice;   ///< in each side's blender
    Ref<Object> straw;                ///< from a blender to a friend; what is below it shows the juice in it
    std::vector<Ref<Object>> burps;   ///< what comes out again, after each blender something else
    Ref<Sliceable> giant;             ///< for both
    std::vector<Ref<Object>> sensorList;
    Ref<Object> aiPointer, aiTrail;
    Ref<Figure> bird;       ///< keeps the score, and ducks
    Ref<Object> fountains;  ///< of all the juices, on the winner's stage
    AudioClip sliceSound, bombSound;
    bool isAiHit = false;  ///< the computer is on its way to a fruit

    void started() override;
    void createWatermelonBalloon();
    /// The computer's blade goes there.
    void swipeAt(Ref<Sliceable> target);

protected:
    int goal() const override { return maxFruitToCut; }
    void getReady() override;
    void beginPlay() override;
    void endPlay() override;
    Routine feast() override;
    std::vector<Ref<Object>> toTouch() const override;

private:
    void travel();
    void sliced(Ref<Sliceable> thing);
    void pour(int side, Colour colour);
    /// How full the blender is that a side fills now.
    float level(int side) const;
    Routine drink(int side);
    std::vector<Vec2> wayToMouth(int side) const;
    bool isPractice = false;  ///< until the whistle
    size_t stop = 0;          ///< of their journey
    bool isDrinking[2] = {false, false};
    size_t drunk[2] = {0, 0};  ///< blenders
    Routine swipe(Ref<Sliceable> target);
};

}  // namespace fruit_slicing
