#pragma once
#include "engine/figure.h"
#include "world/crank.h"
#include "world/props.h"

namespace ticket_playroom {

class WindowDovar;

/// Whatever flies in here or is let go over it comes back. A tap calls Dovar.
class DovarWindow : public Spot {
public:
    COMPONENT(DovarWindow, Spot, dovar, place, shutter, thought)
    Ref<WindowDovar> dovar;
    Ref<Object> place;  ///< where he stands
    Ref<Shutter> shutter;
    Ref<Object> thought;  ///< until something has come
    DovarWindow();

    void pressed() override {}
    void released() override;
    void contactStays(Collider& other) override;

protected:
    void came(Movable& toy) override;
    void refused(Movable&) override { rattle(); }
    bool isBusy() const override;

private:
    void rattle();
};

/// He serves all windows, one at a time; meanwhile the others are shut. He looks at what has come, says what he thinks of it, and
/// throws it out.
class WindowDovar : public Component {
public:
    struct Opinion {
        std::string of;  ///< as the table of toys calls it
        std::string does;
        AudioClip says;
        Ref<Object> shows;
        RECORD(Opinion, of, does, says, shows)
    };
    COMPONENT(WindowDovar, Component, windows, opinions)
    std::vector<Ref<DovarWindow>> windows;
    std::vector<Opinion> opinions;  ///< the first one is that of all that is no toy of the table
    bool isBusy = false;

    void peekOut(DovarWindow& window);
    void serve(DovarWindow& window, Movable& toy);
    /// It is still in the air, and flies past the other windows.
    bool hasThrown(const Movable& toy) const { return thrown.get() == &toy; }
    void started() override;
    void frame() override;
    void lateFrame() override;

private:
    Routine bringBack(Ref<DovarWindow> window, Ref<Movable> toy);
    Routine goTo(Ref<DovarWindow> window);
    const Opinion& opinionOf(const Movable& toy) const;
    void watchWhatIsCarried();
    Ref<Movable> held, thrown;
    Ref<Object> watched;
};

/// The finger aims it, and a tap fires what has been put into it.
class ToyCannon : public Crank {
public:
    COMPONENT(ToyCannon, Crank, slot, muzzle)
    Ref<Spot> slot;
    Ref<Object> muzzle;
    void shoot();
    void frame() override;

protected:
    void tapped() override { shoot(); }
    void stepped(float degrees) override;

private:
    bool isHungry = false;
};

class CannonSlot : public Spot {
public:
    COMPONENT(CannonSlot, Spot)
    CannonSlot();
    bool wants(const Movable& thing) const override;
    bool tapped(Movable& toy) override;

protected:
    void came(Movable&) override;
    void left(Movable&) override;
};

/// Throws back what flies against it, faster than it came.
class TyreBeam : public Crank {
public:
    COMPONENT(TyreBeam, Crank)
    TyreBeam() { coasts = true; }
    void contactBegan(Collider& other) override;
};

}  // namespace ticket_playroom
