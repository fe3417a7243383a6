#pragma once
#include <unordered_map>

#include "world/movable.h"
#include "world/reaches.h"

/// Tickles whoever sits or lies somewhere, and is soon blown away when it lies about.
class Tissue : public Reaches {
public:
    COMPONENT(Tissue, Reaches)
    void started() override;
    void pressed() override;
    void released() override;

protected:
    void touches(Object& thing) override;

private:
    void blowAwayIn(float delay);
    std::unordered_map<const Object*, double> laughsUntil;
};

/// Has no place anywhere, so nobody loses his to it.
class TissuePaper : public Movable {
public:
    COMPONENT(TissuePaper, Movable)
    bool fits(const Spot&) const override { return false; }
};
