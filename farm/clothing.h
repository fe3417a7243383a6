#pragma once
#include "core/scene_state/saveable.h"
#include "core/world/movable.h"
#include "engine/particles.h"

namespace farm {

/// Clothes: folded as they lie about, unfolded in the finger, in the air and on the line. Once washed they drip until they have
/// hung for long enough.
class Clothing : public Movable, public Saveable {
public:
    COMPONENT(Clothing, Movable, hung, drips, dries)
    Picture hung;
    Ref<Particles> drips;
    float dries = 5;  ///< seconds on the line

    bool isWet() const { return wet; }
    void setWet(bool isWet);
    void created() override;

    std::string stateName() const override { return "Clothing"; }
    Json captureState() const override { return wet; }
    void restoreState(const Json& state) override { setWet(state.get<bool>()); }

protected:
    void moved() override;

private:
    bool hangs() const;
    void dry();
    Picture folded;
    bool wet = false;
};

}  // namespace farm
