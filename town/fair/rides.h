#pragma once
#include "core/carousel/carousel.h"
#include "town/town.h"
#include "world/crank.h"
#include "world/places.h"
#include "world/props.h"
#include "world/rail.h"

namespace fair {

/// Its riders grow and shrink with it, wherever it is when they come.
class CarouselHorse : public Spot {
public:
    COMPONENT(CarouselHorse, Spot)
    CarouselHorse();

protected:
    void came(Movable& rider) override;
};

/// Turns and plays its tune as long as somebody rides. Each new rider begins the tune anew.
class FairCarousel : public Carousel {
public:
    COMPONENT(FairCarousel, Carousel, saddles)
    std::vector<Ref<Spot>> saddles;
    void started() override;

private:
    void changed(bool isNew);
    void cheer();
};

/// Two cups on one track: where one goes, the other one is opposite.
class Cup : public Rail {
public:
    COMPONENT(Cup, Rail, other, handle)
    Ref<Cup> other;
    Ref<Object> handle;  ///< goes round the cup as it turns
    Cup() { isRound = true; }
    void started() override { go(travelled()); }
    void pressed() override;
    void dragged() override;
    void released() override;

protected:
    void travel(float to) override;

private:
    void go(float to);
    Vec2 fingerBefore;
};

/// Takes whoever comes down its track.
class Slide : public Spot {
public:
    COMPONENT(Slide, Spot, waypoints)
    std::vector<Vec2> waypoints;  ///< as seen from its upper end
    Slide();

protected:
    void came(Movable&) override;
    void left(Movable&) override;
    bool isBusy() const override { return ride.isRunning(); }

private:
    Routine slide();
    RoutineHandle ride;
};

/// The seat over the water. Its plank gives way and comes back. Who sat there floats in the water, and nobody else has a place
/// until he is taken out.
class DunkSeat : public Chair {
public:
    COMPONENT(DunkSeat, Chair, plank, splash)
    Ref<Object> plank;  ///< turns about its place
    Ref<Object> splash;
    DunkSeat() { takes = "Creature"; }
    bool wants(const Movable& thing) const override { return !isDown && !motion::isAnyRunning(plank) && Spot::wants(thing); }
    void dunk();

protected:
    void left(Movable&) override;

private:
    Routine bathe();
    RoutineHandle bath;
    bool isDown = false;
};

/// Its target lets the plank give way.
class DunkTarget : public TapProp {
public:
    COMPONENT(DunkTarget, TapProp, seat)
    Ref<DunkSeat> seat;

protected:
    void answer() override;
};

/// Pulls another face at each tap.
class OctopusFace : public SceneTap {
public:
    COMPONENT(OctopusFace, SceneTap, expressions, animSound)
    std::vector<std::string> expressions;  ///< states of its figure
    std::vector<AudioClip> animSound;      ///< one for each

protected:
    void answer() override;

private:
    int face = -1;
};

}  // namespace fair
