#pragma once
#include "world/grower.h"

namespace fire_station {

/// Swallows what the town can spare, shakes off whoever lives there, and throws something out when it is tapped.
class Dustbin : public Gulp {
public:
    COMPONENT(Dustbin, Gulp, items, lid)
    std::vector<Ref<Object>> items;  ///< what can come out; the eighth is the raccoon, who comes once a visit
    Ref<Object> lid;
    static constexpr int raccoonIndex = 7;
    bool wasRaccoonHere = false;

    Dustbin();
    bool wants(const Movable& thing) const override;
    void released() override;
    std::string mistakeInScene() const override;

protected:
    void refused(Movable& thing) override;
    void swallowed(Movable& thing) override;

private:
    Ref<Object> draw();
    void openLid(float seconds);
    double busyUntil = 0;
    Litter rubbish{8}, raccoons{4};
};

}  // namespace fire_station
