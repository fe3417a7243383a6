#pragma once
#include "engine/animator.h"
#include "engine/collider.h"
#include "games/arcade/party/party_manager.h"

namespace cow_milking {

/// A teat. Each pull gives a stream of milk, letting go another one, and milk flows as long as a finger holds it. It follows the
/// finger, and the longer it gets, the more comes when it snaps back.
class Teat : public Component {
public:
    COMPONENT(Teat, Component)
    void frame() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    void stretch();
    void letGo();
    /// It swells, and has much more milk in it.
    void ripen(bool isFull);
    bool isRipe() const { return ripe; }

private:
    void squirt();
    float size() const { return ripe ? 1.5f : 1; }
    bool isPulled = false, ripe = false;
    float held = 0;    ///< seconds since the last squirt
    float pulled = 0;  ///< so far down
    Vec2 grip;         ///< where the finger came down
};

/// A fruit that the cow would like to eat: it makes the next milk. The child throws it, or only touches it.
class Fruit : public Component {
public:
    COMPONENT(Fruit, Component)
    int kind = 0;
    bool isHeld = false;
    void pressed() override;
    void dragged() override;
    void released() override;
};

/// A side's round cow on its bench, and the hungry ones who wait for its milk.
class CowStall : public Component {
public:
    COMPONENT(CowStall, Component, side, cowMilk, cow, udder, buckets, milk, splash, splashes, bench, drinkers, fullDrinkers,
              seats, hintArrowPos, fruit, treats, coats, flavours, finery)
    int side = 0;
    std::vector<Ref<Teat>> cowMilk;
    Ref<Figure> cow;
    Ref<Object> udder, bench;
    std::vector<Ref<Object>> buckets;      ///< one after the other, and the last one is for everybody
    Colour milk;                           ///< as the cow gives it now
    Ref<Object> splash;                    ///< what each squirt throws up now
    std::vector<Ref<Figure>> drinkers;     ///< who waits for each one,
    std::vector<FigureName> fullDrinkers;  ///< what becomes of them,
    std::vector<Ref<Object>> seats;        ///< and where they dance from then on
    std::vector<Ref<Object>> hintArrowPos;
    Ref<Object> fruit;  ///< the child chooses what the cow eats before each new pail
    std::vector<Picture> treats;
    std::vector<FigureName> coats;      ///< the cow after each treat,
    std::vector<Colour> flavours;       ///< its milk,
    std::vector<Ref<Object>> splashes;  ///< what that throws up,
    std::vector<Ref<Object>> finery;    ///< and what it puts on
    bool canTap = false;
    int score = 0;  ///< squirts in this bucket, which takes a hundred
    Ref<Object> bucket() const { return buckets.at(full); }
    void setLevel(float fill);
    /// One of them wants no vessel. It sits below the udder with its mouth open, and swells.
    bool isDrinkingStraight() const { return !bucket()->child("Milk"); }
    /// How high the milk stands.
    float surface() const;
    void choose(int kind);
    /// After the first pail one teat at a time is ripe.
    void ripenNext();
    /// Milk shoots up out of the bucket.
    void spout(float size);
    void begin();
    /// The cow dances as long as it is milked.
    void dance();

    /// Gives the full pail to whoever waits for it, and gets the next one.
    Routine exchange();
    RoutineHandle exchanging;
    /// Nobody misses the great bath, however little milk there is yet, and whatever the stall is busy with.
    void batheToo();
    void spawnHint();
    void destroyHint();
    bool isHinting() const { return bool(hint); }
    /// Counts the time in which nobody milks.
    void frame() override;
    float currentTimeWithoutClick = 0;

private:
    Routine feed(size_t which);
    Routine offer();
    Routine eat(size_t which);
    void clearFruits();
    Routine bathe();
    void callNext();
    Routine carry(Ref<Object> pail, Ref<Figure> drinker);
    RoutineHandle feeding;
    size_t full = 0;                 ///< buckets
    Vec2 slim;                       ///< the guest's size when it comes
    std::vector<Ref<Fruit>> fruits;  ///< on offer
    std::vector<int> eaten;          ///< kinds
    Ref<Object> treat;               ///< chosen
    Ref<Object> hint;
    float stillness = 0;  ///< seconds since the last squirt
};

/// Two cows are milked. The first side whose four pails are full wins.
class MilkingCowManager : public PartyManager {
public:
    MANAGER(MilkingCowManager, PartyManager, stalls, halves, stream, crown, fountain, hintArrowPrefab, maxTimeWithoutClick,
            bucketMovingSound, barFillingClip, slurp)
    std::vector<Ref<CowStall>> stalls;
    std::vector<Ref<Object>> halves;  ///< all that a side sees; it trembles with each press
    Ref<Object> stream;               ///< from a teat to the milk, one high
    Ref<Object> crown;                ///< where it comes down
    Ref<Object> fountain;             ///< out of a full bucket
    Ref<Object> hintArrowPrefab;
    float maxTimeWithoutClick = 5;  ///< seconds until a hand shows where to press
    AudioClip bucketMovingSound, barFillingClip, slurp;

    void press(CowStall& stall, Teat& teat);
    /// More squirts in the bucket.
    void fill(CowStall& stall, int squirts = 1);
    /// The cow of a child that is behind gives more, so that it soon sees the next surprise, too.
    int squirtOf(const CowStall& stall) const;
    bool isComputers(const CowStall& stall) const { return isComputer(stall.side); }

protected:
    int goal() const override { return 4; }
    std::string scoreText(int) const override { return ""; }
    void beginPlay() override;
    void endPlay() override;

private:
    void automateCowMilking();
    void autoCowMilkTap();
    Routine increaseProgressBar(int side);
};

}  // namespace cow_milking
