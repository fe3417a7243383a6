#pragma once
#include "engine/text.h"
#include "world/grower.h"
#include "world/machine.h"
#include "world/props.h"

namespace main_street {

/// Where a sweet rises out of its machine and grows, until it tumbles down.
class CandyMouth : public Spot {
public:
    COMPONENT(CandyMouth, Spot, rise)
    float rise = 1;
    CandyMouth() { isOpen = false; }
    bool keepsMade() const override { return false; }

protected:
    void came(Movable& sweet) override { run(bringOut(&sweet)); }

private:
    Routine bringOut(Ref<Movable> sweet);
};

/// A sweet comes out at each tap.
class CandyMachine : public Giver {
public:
    COMPONENT(CandyMachine, Giver, mouth)
    Ref<Spot> mouth;
    CandyMachine() { busy = 1.5f; }

protected:
    void gave(Movable& sweet) override { sweet.putInto(*mouth); }
};

/// Bakes what is put into it, and keeps it until it is taken out.
class CakeBakingMachine : public Machine {
public:
    COMPONENT(CakeBakingMachine, Machine)
    CakeBakingMachine();

protected:
    void done(Ref<Movable>) override { object().getAbove<Animator>()->play("proud"); }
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

/// Rings when the finger comes down, and shines as long as it stays.
class CandyPillar : public HoldProp {
public:
    COMPONENT(CandyPillar, HoldProp, note)
    AudioClip note;
    CandyPillar() { does = "shine"; }
    void pressed() override;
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
    COMPONENT(GiftBoxMaker, SceneTap, giftBoxTemplates, glass, out, lid)
    std::vector<Ref<Object>> giftBoxTemplates;
    Ref<Spot> glass;  ///< where they wait: wide, and shut
    Ref<Object> out, lid;
    void started() override;

protected:
    void answer() override;

private:
    void fill();
    void bringOut();
    double readyAt = 0;
    Litter presents{8};
};

/// Each tap blows up the balloon on its nozzle, as soon as the handle is up again. The seventh fills it, and off it flies.
class BalloonMaker : public SceneTap {
public:
    COMPONENT(BalloonMaker, SceneTap, balloons, nozzle, handle, gasMeter)
    std::vector<Ref<Object>> balloons;
    Ref<Spot> nozzle;  ///< nobody takes a balloon from it
    Ref<Object> handle, gasMeter;
    static constexpr int empty = 4, full = 11;  ///< tenths of its size
    void started() override;

protected:
    void answer() override;

private:
    void createBalloon();
    void blow();
    int tenths = empty;
    bool isPumping = false;
    Litter flown{8};
};

}  // namespace main_street
