#pragma once
#include "core/motion/rope.h"
#include "core/scene_components/taps.h"
#include "engine/particles.h"
#include "world/crank.h"
#include "world/creature.h"
#include "world/rail.h"

namespace garden {

// ---- The high grass

/// Rustles at a tap. Cut down, it takes its time to grow again.
class GrassTuft : public SceneTap {
public:
    COMPONENT(GrassTuft, SceneTap)
    void cut();
    bool isHigh() const { return object().localScale().y > 0.5f; }

protected:
    void answer() override;

private:
    bool isCut = false;  ///< and does not grow yet
};

/// Somebody hides here, and looks out now and then, until the grass is cut.
class HidingPlace : public Spot {
public:
    COMPONENT(HidingPlace, Spot, animals)
    OPERATIONS(HidingPlace, peek)
    std::vector<Ref<Object>> animals;  ///< one of these
    HidingPlace();
    void started() override;
    void peek();
    void setFree();
};

/// Hangs on a rope that runs along a beam with the finger, and eats all the grass below as long as it is held.
class GrassMuncher : public Rail {
public:
    COMPONENT(GrassMuncher, Rail, head, clippings, grass, munching)
    Ref<Animator> head;
    Ref<Particles> clippings;
    Ref<Object> grass;  ///< what it works on: tufts and hiding places
    AudioClip munching = "grass-munching";
    void pressed() override;
    void frame() override;
    void released() override;
};

// ---- Birds

/// Dropped on the ground, it spills its grains and is gone. Birds come for those of one packet at a time.
class BirdFoodPacket : public Movable {
public:
    COMPONENT(BirdFoodPacket, Movable, grains, spilt, heaps, pouring)
    Ref<Object> grains, spilt;  ///< that call birds; that only lie there for a moment
    int heaps = 5;
    Ref<Object> pouring;

protected:
    /// It falls past whatever stands there.
    bool fits(const Spot& spot) const override { return !spot.get<Top>(); }
    void landed(Ground&) override;

private:
    std::optional<Vec2> dryPlaceOf(int heap) const;
};

// ---- The scarecrow

/// Is glad of each piece that it gets, and beside itself once nothing is missing.
class Scarecrow : public Component {
public:
    COMPONENT(Scarecrow, Component, places)
    OPERATIONS(Scarecrow, lookAtMyself)
    std::vector<Ref<Spot>> places;
    void lookAtMyself();
    bool isWhole() const;
};

// ---- Tyre swing

/// The hook of a rope: pulled aside and let go, it swings for long, with whoever sits in it. A tap gives it a push.
class TyreSwing : public Component {
public:
    COMPONENT(TyreSwing, Component, widest)
    float widest = 52;  ///< degrees to each side
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    Ref<Rope> rope() const { return object().getAbove<Rope>(); }
    float angle = 0, grip = 0;  ///< from straight down; of the finger from that
};

// ---- See-saw

/// Lives on the middle of a see-saw. When that tips, it slides off, and once it is level again it crawls home, offended.
class Snail : public SceneTap {
public:
    COMPONENT(Snail, SceneTap, seeSaw, way)
    Ref<Tilt> seeSaw;
    std::vector<Vec2> way;  ///< home on the right side, from the ground on, as seen from its parent
    bool isHome() const { return place == Place::home; }
    void started() override;
    void frame() override;

protected:
    void answer() override;

private:
    enum class Place { home, ground, crawling };
    float tilt() const { return seeSaw->beam->localTurn(); }
    Routine slideOff();
    Routine crawlHome();
    void look(bool isToTheRight);
    Place place = Place::home;
    bool isSliding = false;
    float side = 1;
    Vec2 home;
};

// ---- Fireflies

/// A tap lets out what is in it, and it fills again by itself.
class RefillingJar : public SceneTap {
public:
    COMPONENT(RefillingJar, SceneTap, filler, escaping, seconds, pause)
    Ref<Object> filler;       ///< shrinks to its foot
    Ref<Particles> escaping;  ///< what was in it
    float seconds = 0.8f;     ///< to empty it, and to fill it
    float pause = 1.5f;

protected:
    void answer() override;
};

}  // namespace garden
