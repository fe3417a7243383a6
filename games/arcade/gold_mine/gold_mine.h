#pragma once
#include "core/game_frame/closing_circle.h"
#include "core/game_frame/counting_basket.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/motion/rope.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/sprite.h"

namespace gold_mine {

/// A kind of find.
struct FindKind {
    RECORD(FindKind, picture, weight, isTreasure)
    Picture picture;
    float weight = 1;
    bool isTreasure = true;  ///< stones are none
};

/// Something in the earth: a find, or a rat.
class MineFind : public Component {
public:
    COMPONENT(MineFind, Component, isRat, weight)
    bool isRat = false;
    int kind = 0;
    float weight = 1;  ///< with its size
    Vec2 spot;         ///< where it lies on a tablet
};

/// Brings in whatever it touches first.
class GoldMineHook : public Component {
public:
    COMPONENT(GoldMineHook, Component)
    /// It may have swung against it before it was shot.
    void contactStays(Collider& other) override;
};

/// Makes the mine darker when it is put out.
class GoldMineLantern : public Component {
public:
    COMPONENT(GoldMineLantern, Component, lit, off)
    Picture lit, off;
    bool isOut = false;
    void pressed() override;
};

/// A wheel of a cart, which turns while that rolls.
class WheelRotate : public Component {
public:
    COMPONENT(WheelRotate, Component)
    void frame() override;

private:
    float last = 0;
};

/// Tuvo's hook swings below his cart, and each press shoots it. What it brings counts, unless a rat takes it away again.
class GoldMineGame : public MiniGameManager {
public:
    MANAGER(GoldMineGame, MiniGameManager, introCart, iris, outside, mine, clock, timeLeft, tuvo, rope, firstCarPlaces,
            secondCarPlaces, finds, sizes, spots, otherSpots, findTemplate, ratTemplate, train, secondCar, partSeconds, result,
            baskets, stars, filledStar, darkness, lanterns, ropeSound, collisionSound, jumpSound, dropSound, cartSound, ratSounds,
            ratEscapeSound, helloSound, cartClashSound, tuvoHappySound, tuvoSadSound, groan, clockSound, lightSound, moveSound)
    // ---- Before the mine, at the beginning and at the end
    Ref<ClosingCircle> iris;
    Ref<Object> introCart, outside;
    Ref<Object> result;
    std::vector<Ref<CountingBasket>> baskets;  ///< for gold, diamonds and the two others
    std::vector<Ref<Sprite>> stars;
    Picture filledStar;

    // ---- The train
    Ref<Object> train, secondCar;
    Ref<Figure> tuvo;
    Ref<Rope> rope;
    std::vector<Ref<Object>> firstCarPlaces, secondCarPlaces;  ///< where finds lie in the two cars

    // ---- The mine
    Ref<Object> mine;
    std::vector<FindKind> finds;  ///< gold, diamond, stone, and five of which each play has two
    std::vector<float> sizes;
    std::vector<Vec2> spots, otherSpots;  ///< in both areas; each play has one or the other
    Ref<Object> findTemplate, ratTemplate;
    Ref<Visual> darkness;
    std::vector<Ref<GoldMineLantern>> lanterns;

    // ---- The clock
    Ref<Object> clock;
    Ref<Sprite> timeLeft;
    float partSeconds = 45;

    AudioClip ropeSound, collisionSound, jumpSound, dropSound, cartSound, ratSounds, ratEscapeSound, helloSound, cartClashSound,
        tuvoHappySound, tuvoSadSound, groan, clockSound, lightSound, moveSound;

    enum class Hook { still, swinging, shot, loaded } hook = Hook::still;
    bool isLanternTap = false;
    bool isSecondPart = false;
    std::vector<int> counts;             ///< of each kind, over both parts
    std::vector<Ref<MineFind>> newLoot;  ///< what this part has brought, the oldest first

    void started() override;
    void frame() override;
    void bring(Ref<MineFind> thing);
    void dim();
    /// All that counts for the stars.
    int total() const;

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine opening();
    Routine dropClock();
    void ringClock();
    void runClock();
    Vec2 placeOf(const MineFind& thing) const;
    void grow(Vec2 spot);
    void spreadAnew();
    Routine sendRat(Vec2 spot);
    Vec2 endOfShot() const;
    Routine shoot();
    Routine reelIn(Ref<MineFind> thing);
    Routine putIntoCar(Ref<MineFind> thing);
    void keep(Ref<MineFind> thing);
    void replace(Vec2 spot);
    Routine robTrain(Ref<MineFind> rat);
    void steal(float x);
    void swingOn();
    void endPart();
    Routine goToSecondPart();
    Routine endGame();
    Routine comeOut();
    Routine fillBaskets();
    Routine showResult();

    std::vector<int> kinds;  ///< of this play
    RoutineHandle shot;
    bool isClockRunning = false;
    bool wasWarned = false;
};

}  // namespace gold_mine
