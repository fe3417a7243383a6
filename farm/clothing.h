#pragma once
#include "engine/particles.h"
#include "world/movable.h"

namespace farm {

/// Clothes: folded as they lie about, unfolded in the finger, in the air and on the line. They are wet, and drip, until they have
/// hung for long enough; then only a washer makes them wet again.
class Clothing : public Movable {
public:
    COMPONENT(Clothing, Movable, hung, drips, dries)
    Picture hung;
    Ref<Particles> drips;
    float dries = 5;  ///< seconds on the line

    bool isWet() const { return wet; }
    void setWet(bool isWet);
    /// The wind takes it there, and lets it fall.
    void blowTo(Vec2 place);
    void created() override;

protected:
    void moved() override;
    Routine missing(Vec2 speed) override;

private:
    bool hangs() const;
    void dry();
    Picture folded;
    bool wet = true;
    std::optional<Vec2> blownTo;
};

}  // namespace farm
