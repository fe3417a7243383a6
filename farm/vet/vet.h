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
    COMPONENT(VetTool, Reaches)
    VetTool() { length = 0.35f; }
    void dragged() override;
    void released() override;

protected:
    void touches(Object& thing) override;
    /// Again and again while it is held there.
    virtual void actOn(Creature& patient) = 0;
    /// It was let go there.
    virtual void leave(Creature& patient) { patient.does("happy"); }

private:
    Ref<Creature> patient;
    double next = 0;
};

/// Its needle hurts, but then it helps.
class Syringe : public VetTool {
public:
    COMPONENT(Syringe, VetTool)

protected:
    void actOn(Creature& patient) override;
    void leave(Creature& patient) override;
};

class Feather : public VetTool {
public:
    COMPONENT(Feather, VetTool)

protected:
    void actOn(Creature& patient) override;
};

class Stethoscope : public VetTool {
public:
    COMPONENT(Stethoscope, VetTool, heart)
    Ref<Object> heart;  ///< is heard, and seen

protected:
    void actOn(Creature& patient) override;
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
    bool isHeld() const;
    std::vector<Ref<Creature>> behindIt() const;
    void lookAt(const std::vector<Ref<Creature>>& all);
    void follow(const Look& look) const;
    static void giggle(Look& look);
    std::vector<Look> looks;
};

}  // namespace vet
