#pragma once
#include "engine/animator.h"
#include "engine/collider.h"
#include "games/arcade/party/party_manager.h"

namespace cow_milking {

/// A teat. Each press gives a squirt, and letting go another one.
class Teat : public Component {
public:
    COMPONENT(Teat, Component)
    void pressed() override;
    void released() override;
    void stretch();
    void letGo();

private:
    void squirt(Ref<Object> drop);
};

/// A side's wonderful cow with its pail, and the little ones who drink it.
class CowStall : public Component {
public:
    COMPONENT(CowStall, Component, side, cowMilk, cow, bucket, level, milks, drinkers, hintArrowPlaces)
    int side = 0;
    std::vector<Ref<Teat>> cowMilk;
    Ref<Figure> cow;
    Ref<Object> bucket;
    Ref<Sprite> level;                  ///< the milk in it
    std::vector<Picture> milks;         ///< another one in each pail
    std::vector<Ref<Object>> drinkers;  ///< somebody else comes for each pail
    std::vector<Ref<Object>> hintArrowPlaces;
    bool canTap = false;
    int score = 0;  ///< presses in this bucket, which takes a hundred

    /// Brings the full pail to the calf and comes back with the empty one.
    Routine exchange();
    void spawnHint();
    void destroyHint();
    bool isHinting() const { return bool(hint); }
    /// Counts the time in which nobody milks.
    void frame() override;
    float currentTimeWithoutClick = 0;

private:
    Routine drink(Ref<Object> one);
    Routine gather();
    size_t pails = 0;  ///< that were full
    Ref<Object> hint;
};

/// Two cows are milked. The first side whose four pails are full wins.
class CowMilkingParty : public PartyManager {
public:
    MANAGER(CowMilkingParty, PartyManager, stalls, percentages, halves, smallDrop, bigDrop, arrowTemplate, maxTimeWithoutClick,
            bucketMovingSound, barFillingSound, slurp)
    std::vector<Ref<CowStall>> stalls;
    std::vector<Ref<Text>> percentages;  ///< of each side's pail
    std::vector<Ref<Object>> halves;     ///< all that a side sees; it trembles with each press
    Ref<Object> smallDrop, bigDrop;      ///< when a teat is pulled, and when it is let go
    Ref<Object> arrowTemplate;
    float maxTimeWithoutClick = 10;  ///< seconds until a hand shows where to press
    AudioClip bucketMovingSound, barFillingSound, slurp;

    void press(CowStall& stall, Teat& teat);
    bool isComputers(const CowStall& stall) const { return isComputer(stall.side); }

protected:
    int goal() const override { return 4; }
    std::string scoreText(int count) const override { return std::to_string(count * 25) + "%"; }
    void beginPlay() override;
    void endPlay() override;

private:
    void automateCowMilking();
    void autoCowMilkTap();
    Routine increaseProgressBar(int side);
};

}  // namespace cow_milking
