#pragma once
#include "world/grower.h"

/// A slot that begins with a thing of its own, and takes others, too. Robbed, it comes round with a new one.
class Tray : public Grower {
public:
    COMPONENT(Tray, Grower)
    bool wants(const Movable& thing) const override { return Spot::wants(thing); }
    bool keepsMade() const override { return true; }
    void started() override;

protected:
    void left(Movable&) override {}
};

/// Carries its slots, which are spots, along a line again and again. At the end they are out of sight for a while, with what lies
/// in them.
class Belt : public Component {
public:
    COMPONENT(Belt, Component, slots, from, to, seconds, gap)
    std::vector<Ref<Spot>> slots;
    Vec2 from, to;       ///< as seen from the belt
    float seconds = 10;  ///< from one end to the other
    float gap = 2;       ///< out of sight
    float pace = 1;      ///< below 0 it runs backwards
    void started() override;
    void frame() override;

protected:
    virtual void began(Spot& slot);  ///< comes into sight
    virtual void ended(Spot&) {}     ///< is about to go

private:
    /// Where a slot is on its round, in seconds.
    float roundOf(size_t slot) const;
    float time = 0;
};
