#pragma once
#include "farm/farm.h"
#include "world/creature.h"
#include "world/x_ray.h"

namespace vet {

/// The doctor's tools work on the animal that is here.
SPOT(ExaminationTable, Spot, takes = "Animal", does = "happy");

/// Acts on the animal on the table as long as it is held there; let go, it flies back to its place.
class VetTool : public Reaches {
public:
    enum class Kind { injection, feather, stethoscope };
    COMPONENT(VetTool, Reaches, kind, heart)
    Kind kind = Kind::feather;
    Ref<Object> heart;  ///< is heard through the stethoscope, and seen
    VetTool() { length = 0.35f; }
    void dragged() override;
    void released() override;

protected:
    void touches(Object& thing) override;

private:
    void act();
    Ref<Creature> patient;
    double next = 0;
};

/// A screen that is held over people and animals. Their bones giggle along with them.
class BoneGlass : public XRay {
public:
    COMPONENT(BoneGlass, XRay, window)
    Vec2 window{2, 2};
    void frame() override;

private:
    struct Look {
        Ref<Creature> of;
        Ref<Object> seen;
        double next;
    };
    std::vector<Ref<Creature>> behindIt() const;
    void giggle(Look& look);
    std::vector<Look> looks;
};

}  // namespace vet
