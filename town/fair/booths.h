#pragma once
#include "town/town.h"
#include "world/crank.h"
#include "world/machine.h"
#include "world/props.h"

namespace fair {

/// Ticks past its pointer, and goes on after a swipe.
class FortuneWheel : public Crank {
public:
    COMPONENT(FortuneWheel, Crank, pointer, goesAlong)
    Ref<Object> pointer;
    bool goesAlong = false;  ///< while it is in view, a finger anywhere on the screen turns it: slowly at rest, fast in a swipe
    FortuneWheel() { coasts = true; }
    void frame() override;

protected:
    void stepped(float degrees) override;

private:
    Vec2 fingerBefore;
};

/// After a brisk swipe a shutter goes up, and a present drops out.
class PresentWheel : public FortuneWheel {
public:
    COMPONENT(PresentWheel, FortuneWheel, presents, shutterDoor)
    Ref<Giver> presents;
    Ref<Object> shutterDoor;           ///< hangs by its upper edge
    static constexpr float brisk = 8;  ///< degrees a frame
    void pressed() override;

protected:
    void stepped(float degrees) override;
    /// Stops it, or gives it a push that wins nothing.
    void tapped() override;

private:
    Routine openShutterDoor();
    bool wasTurning = false;
    bool isDoorOpen = false, hasGiven = false;
};

/// A tap on the cart opens it, a stroke does not, and it stays open until it has got something.
class CartHatch : public Shutter {
public:
    COMPONENT(CartHatch, Shutter)
    void released() override {
        if (isTap()) Shutter::released();
    }

protected:
    void answer() override;
};

/// What food is put in behind its hatch comes out as ice.
class IceCreamCart : public Machine {
public:
    COMPONENT(IceCreamCart, Machine, iceCreamSpawnPoint)
    Ref<Spot> iceCreamSpawnPoint;
    IceCreamCart();

protected:
    void done(Ref<Movable> ice) override;
};

/// It can be held in a hand. On the ground it is gone.
class Ticket : public Movable {
public:
    COMPONENT(Ticket, Movable)
    Ticket() { missed = Missed::sinks; }
};

/// Swallows a coin and puts out a ticket.
class TicketVendingMachine : public Gulp {
public:
    COMPONENT(TicketVendingMachine, Gulp, belly, ticketSlot, lyingCoin, ticketTemplate)
    Ref<Object> belly;  ///< its first coin comes to lie there
    Ref<Spot> ticketSlot;
    Ref<Object> lyingCoin, ticketTemplate;
    int coinCount = 0;  ///< that are seen in it, at most 3
    TicketVendingMachine() { takes = "Coin"; }

protected:
    void swallowed(Movable&) override;
    bool isBusy() const override { return printing.isRunning(); }

private:
    Routine print();
    RoutineHandle printing;
};

/// Peeps out now and then. Tapped, it squeaks and ducks.
class WhackingDoll : public SceneTap {
public:
    COMPONENT(WhackingDoll, SceneTap, onTap)
    Action onTap;
    void created() override { startPlace = object().localPosition(); }
    void moveUp();
    void moveDown();

protected:
    void answer() override;

private:
    Vec2 startPlace;
};

/// One of its dolls is up at a time.
class WhackDollMachine : public Component {
public:
    COMPONENT(WhackDollMachine, Component, dolls)
    OPERATIONS(WhackDollMachine, hurry)
    std::vector<Ref<WhackingDoll>> dolls;
    void started() override { hurry(); }
    void change();
    /// The next one comes at once.
    void hurry();

private:
    int up = -1;
};

/// Juggles whatever is thrown onto its nose.
class CircusSeal : public Spot {
public:
    COMPONENT(CircusSeal, Spot, juggled, seal)
    Ref<Animator> juggled, seal;  ///< of what it juggles, and its own
    CircusSeal() { refuses = "Creature"; }

protected:
    void came(Movable&) override;
    void left(Movable&) override;
};

}  // namespace fair
