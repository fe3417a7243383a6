#pragma once
#include "core/world/props.h"
#include "engine/text.h"
#include "town/town.h"

namespace main_street {

/// A sweet comes out at each tap and tumbles down.
class CandyMachine : public Giver {
public:
    COMPONENT(CandyMachine, Giver)
    CandyMachine() { busy = 1.5f; }
};

/// Shows a weight for each food that is put on it. It makes them up.
class WeightMachine : public Spot {
public:
    COMPONENT(WeightMachine, Spot, weightText)
    Ref<Text> weightText;
    WeightMachine();

protected:
    void came(Movable&) override;
    void left(Movable&) override;
};

/// Lights up and rings when it is touched.
class CandyPillar : public TapProp {
public:
    COMPONENT(CandyPillar, TapProp)
    CandyPillar() { does = "hop"; }
};

/// Holds one thing and is pushed along with it.
SPOT(ShoppingCart, Spot, refuses = "Creature");

/// A book looks out of it unless something lies on it or it lies on something.
class SchoolBag : public Movable {
public:
    COMPONENT(SchoolBag, Movable, bookPlace)
    Ref<Object> bookPlace;

protected:
    void loadChanged() override { showBook(); }
    void moved() override { showBook(); }

private:
    void showBook();
};

/// Presents wait behind its glass. A tap brings one out, every five seconds, and it never runs empty.
class GiftBoxMaker : public SceneTap {
public:
    COMPONENT(GiftBoxMaker, SceneTap, giftBoxTemplates, giftBoxOnScreen, boxOutPlace, machineLid, glassSound)
    std::vector<Ref<Object>> giftBoxTemplates;
    Ref<Spot> giftBoxOnScreen;  ///< where they wait: wide, and shut
    Ref<Object> boxOutPlace, machineLid;
    AudioClip glassSound = "slide-out";
    void started() override;

protected:
    void answer() override;

private:
    void make(int count);
    void bringOut();
    double readyAt = 0;
    Litter presents{8};
};

/// Each tap blows up the balloon on its nozzle. The seventh fills it, and it can be taken; one more, and it bursts.
class BalloonMaker : public SceneTap {
public:
    COMPONENT(BalloonMaker, SceneTap, balloons, nozzle, handle, gasMeter, airBlow)
    std::vector<Ref<Object>> balloons;
    Ref<Spot> nozzle;
    Ref<Object> handle, gasMeter;
    AudioClip airBlow = "inflate";
    static constexpr int empty = 4, full = 11;  ///< tenths of its size
    void started() override;

protected:
    void answer() override;

private:
    void createBalloon();
    void swing(Ref<Object> part, float degrees);
    void blow();
    int tenths = empty;
};

}  // namespace main_street
