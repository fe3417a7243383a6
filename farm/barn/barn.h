#pragma once
#include "core/scene_components/taps.h"
#include "farm/hanging_tool.h"
#include "farm/livestock.h"
#include "world/grower.h"
#include "world/machine.h"
#include "world/places.h"
#include "world/props.h"
#include "world/rail.h"
#include "world/wish.h"

namespace barn {

// ---- Hens and eggs

/// Where hens think of what they would like to eat. Below it lies the nest that they lay into.
class HenPerch : public Branch {
public:
    COMPONENT(HenPerch, Branch, nest)
    Ref<Spot> nest;
};

/// Lays an egg for the food that she wishes for; everything else she just eats.
class LayingHen : public Animal {
public:
    COMPONENT(LayingHen, Animal, egg)
    Ref<Object> egg;

protected:
    void fed(bool isWished) override;

private:
    void lay();
    Litter eggs{6};
};

/// A door that hides either the perches or the nests. Each turn of its wheel moves it on; on its way it shuts both.
class LoftDoor : public SceneTap {
public:
    COMPONENT(LoftDoor, SceneTap, door, perches, nests, rise, sound)
    OPERATIONS(LoftDoor, turn)
    Ref<Object> door;
    std::vector<Ref<Spot>> perches, nests;
    float rise = 2.1f;  ///< from the nests to the perches
    AudioClip sound = "ratchet";
    void turn();
    void started() override;

protected:
    void answer() override { turn(); }

private:
    void openPlaces();
    int step = 0;  ///< before the nests, half way up, before the perches, half way down
    float bottom = 0;
};

/// Two eggs of a kind in its cups become one of the next stage, two foods of a kind a larger one.
class EggMerger : public Component {
public:
    COMPONENT(EggMerger, Component, left, right, one, other, sum, stages, sound)
    OPERATIONS(EggMerger, look)
    Ref<Spot> left, right;
    Ref<Sprite> one, other, sum;      ///< what it shows: which two become what
    std::vector<Ref<Object>> stages;  ///< of eggs, each made of two of the one before
    AudioClip sound = "cluck";
    void look();  ///< at what lies in the cups
    void started() override;

private:
    bool isPair() const;
    /// Of an egg, from 0; -1 for everything else.
    int stageOf(const Movable& thing) const;
    void showSum(int stage);
    void openCups(bool isOpen);
    Ref<Movable> unite();
    Routine merge();
    bool isAtWork = false;
    int shownStage = 0;
    Litter merged{8};
};

/// Waits in the air where it was hatched. A tap, or the next one, sends it off over the roofs.
class Pterosaur : public SceneTap {
public:
    COMPONENT(Pterosaur, SceneTap)
    void rise(Vec2 to);
    void flyAway();

protected:
    void answer() override { flyAway(); }

private:
    bool isAway = false;
};

/// A giant egg whose top opens at a tap. What is put into it hatches.
class HatchingEgg : public Spot {
public:
    COMPONENT(HatchingEgg, Spot, hatches)
    OPERATIONS(HatchingEgg, openLid)
    Ref<Object> hatches;
    HatchingEgg();
    void openLid();

protected:
    void came(Movable&) override;
    void refused(Movable&) override { openLid(); }

private:
    Routine hatch(Ref<Movable> egg);
    bool isAtWork = false;
    Ref<Pterosaur> last;
};

// ---- Wool

/// Goes up and down with the finger, or all the way with its lever.
class GroomingSeat : public Rail {
public:
    COMPONENT(GroomingSeat, Rail)
    OPERATIONS(GroomingSeat, pullLever)
    void pullLever();
    void pressed() override;
    void released() override;

private:
    bool goesUp = true;
};

/// Tickles who sits there, and shears what has a fleece, one tuft after the other.
class Trimmer : public farm::HangingTool {
public:
    COMPONENT(Trimmer, HangingTool, seat, hum, hair)
    Ref<Spot> seat;
    Ref<Particles> hair;           ///< flies about while it works
    AudioClip hum = "hair-dryer";  ///< as long as it is held
    void pressed() override;
    void released() override;

protected:
    bool isFor(const Creature& who) const override { return who.spot() == seat; }
    void began(Creature& who) override;
    void ended() override;
};

/// Makes clothes of wool, and shows what it knits: hanging, and then folded.
class Knitter : public Machine {
public:
    COMPONENT(Knitter, Machine, shown)
    Ref<Sprite> shown;
    Knitter();

protected:
    void came(Movable& thing) override;
    void left(Movable& thing) override;
};

// ---- The wheelbarrow

class Wheelbarrow : public PushCar {
public:
    COMPONENT(Wheelbarrow, PushCar, tray)
    Ref<Object> tray;  ///< tips while it is pushed
    void pressed() override;
    void released() override;
};

// ---- The milk barrel

/// Lets milk out of the barrel that it belongs to. An empty one only sounds hollow.
class BarrelTap : public TapProp {
public:
    COMPONENT(BarrelTap, TapProp)

protected:
    void answer() override;
};

}  // namespace barn
