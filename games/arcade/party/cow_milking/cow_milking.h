#pragma once
#include "engine/animator.h"
#include "engine/collider.h"
#include "games/arcade/party/party_manager.h"
#include "games/arcade/party/side_hint.h"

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
    COMPONENT(CowStall, Component, side, teats, cow, pail, milk, percent, milks, drinkers)
    int side = 0;
    std::vector<Ref<Teat>> teats;
    Ref<Figure> cow;
    Ref<Object> pail;
    Ref<Sprite> milk;                   ///< the milk in it
    Ref<Text> percent;                  ///< how full it is
    std::vector<Colour> milks;          ///< another one in each pail
    std::vector<Ref<Object>> drinkers;  ///< somebody else comes for each pail
    bool isReady = false;
    int squirts = 0;  ///< in this pail, which takes a hundred

    void created() override;
    void frame() override;
    /// Brings the full pail to the calf and comes back with the empty one.
    Routine changePail();
    Ref<SideHint> hint() const { return get<SideHint>(); }

private:
    Routine drink(Ref<Object> one);
    Routine gather();
    size_t pails = 0;  ///< that were full
};

/// Two cows are milked. The first side whose four pails are full wins.
class CowMilkingParty : public PartyManager {
public:
    MANAGER(CowMilkingParty, PartyManager, stalls, halves, smallDrop, bigDrop, pailSound, fullSound, drinkSound)
    std::vector<Ref<CowStall>> stalls;
    std::vector<Ref<Object>> halves;  ///< all that a side sees; it trembles with each press
    Ref<Object> smallDrop, bigDrop;   ///< when a teat is pulled, and when it is let go
    AudioClip pailSound, fullSound, drinkSound;

    void press(CowStall& stall, Teat& teat);

protected:
    int goal() const override { return 4; }
    std::string scoreText(int count) const override { return std::to_string(count * 25) + "%"; }
    void beginPlay() override;
    void endPlay() override;

private:
    void startComputer();
    void computerMilks();
    Routine pailIsFull(int side);
};

}  // namespace cow_milking
