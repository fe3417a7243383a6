#pragma once
#include "engine/particles.h"
#include "world/creature.h"
#include "world/grower.h"
#include "world/machine.h"
#include "world/places.h"
#include "world/props.h"
#include "world/vessel.h"

namespace farmhouse {

/// A hot plate: whatever lies on it hops.
class HotPlate : public Spot {
public:
    COMPONENT(HotPlate, Spot)
    HotPlate() { refuses = "Creature"; }

protected:
    void came(Movable& thing) override;

private:
    Routine hop(Ref<Movable> thing);
};

/// People sit in it, and all that is there is as small as the room behind it. All look out with their whole face.
class HouseWindow : public Window {
public:
    COMPONENT(HouseWindow, Window)
    HouseWindow() {
        pose = Pose::sit;
        push = {13, 10};  // aside, not right in front of it
    }
    float sizeOf(const Movable&) const override { return size; }

protected:
    void came(Movable& thing) override;
};

/// In the hut, over whose half door they look out.
class HutSeat : public Spot {
public:
    COMPONENT(HutSeat, Spot)
    HutSeat() { pose = Pose::sit; }

protected:
    void came(Movable& thing) override;
};

/// Whoever is put here sleeps, and snores three times.
class Bed : public Spot {
public:
    COMPONENT(Bed, Spot)
    Bed();

protected:
    void came(Movable&) override;
    void left(Movable&) override { stopCalls(); }
};

/// Grills what it gets, which can be taken off or make room at any time. Water puts it out for a moment.
class Barbecue : public Machine {
public:
    COMPONENT(Barbecue, Machine)
    Barbecue();
    /// Taps on what it grills do not begin that anew.
    bool tapped(Movable&) override { return isWorking(); }

protected:
    void came(Movable& thing) override;
    void done(Ref<Movable>) override;
    bool isBusy() const override { return false; }

private:
    Routine douse(Ref<Movable> bucket);
};

/// Presses food. Then its lights are on, and a switch makes juice or paint of what is in the glass: one thing of each pressing.
class Juicer : public Spot {
public:
    COMPONENT(Juicer, Spot, lights, juice, paint)
    OPERATIONS(Juicer, makeJuice, makePaint)
    std::vector<Ref<Object>> lights;        ///< in its switches
    std::vector<Ref<Object>> juice, paint;  ///< what comes of food that has no such list
    Juicer();
    void makeJuice() { make(Conversion::juice, juice); }
    void makePaint() { make(Conversion::colour, paint); }
    bool isReady() const { return !isAtWork && first(); }

protected:
    void came(Movable& food) override;
    void left(Movable&) override;
    bool isBusy() const override { return isAtWork; }

private:
    void make(Conversion change, const std::vector<Ref<Object>>& others);
    Routine press(Ref<Movable> food);
    Routine serve(Conversion change, const std::vector<Ref<Object>>& others);
    void light(bool isLit);
    Ref<Animator> animator() const;
    bool isAtWork = false;
};

/// There is bread in it. At a tap it holds its breath until the bread is brown, and out it flies.
class Toaster : public Grower {
public:
    COMPONENT(Toaster, Grower, toasted)
    OPERATIONS(Toaster, toast)
    Ref<Object> toasted;
    Toaster();
    void toast();

protected:
    bool isBusy() const override { return isAtWork; }

private:
    Routine holdBreath();
    bool isAtWork = false;
};

/// Each tap goes one step on: the left door, the right one, none. What lies on the shelves can be reached through an open door.
class Wardrobe : public Shutter {
public:
    COMPONENT(Wardrobe, Shutter, leftDoor, rightDoor, leftShelves, rightShelves)
    Ref<Object> leftDoor, rightDoor;
    std::vector<Ref<Spot>> leftShelves, rightShelves;
    void started() override;

protected:
    void answer() override;

private:
    void turn(const Ref<Object>& door, bool isOpen);
    void openShelves();
    int step = 0;  ///< the left door is open at 1, the right one at 2
};

/// The inside of the wood stove: a log lights it, a full bucket puts it out.
class FireBox : public Spot {
public:
    COMPONENT(FireBox, Spot, flames, smoke, door)
    Ref<Object> flames, smoke;
    Ref<Shutter> door;
    FireBox() { takes = "log, bucket"; }
    bool wants(const Movable& thing) const override;
    void started() override;
    bool isLit() const { return burns; }

protected:
    void came(Movable& thing) override;
    void refused(Movable&) override;

private:
    void burn(bool toBurn);
    Routine take(Ref<Movable> log);
    bool burns = false;
};

/// Sits on the hut. Tapped, it lets something fall: on whoever is inside, else to the ground. Then it has never been there.
class OldCrow : public SceneTap {
public:
    COMPONENT(OldCrow, SceneTap, hut, dropping, splash, ground, splat)
    Ref<Spot> hut;
    Ref<Object> dropping, splash;
    Ref<Object> ground;  ///< where it lands when nobody is below
    Ref<Object> splat;   ///< a template with a `Coating`, for the head that it hits
    void started() override;

protected:
    void answer() override;

private:
    Routine fall();
    Ref<Creature> victim() const;
    void lookInnocent();
    bool isAtWork = false;
};

}  // namespace farmhouse
