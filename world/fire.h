#pragma once
#include "world/reaches.h"
#include "world/spot.h"

/// Burns until foam or water reaches it. Then it hides, and flares up again. Whoever lands in it jumps away.
/// Its animator plays `fire`, `giggle`, `cough` and `Extinguish`.
class Fire : public Spot {
public:
    COMPONENT(Fire, Spot, hidesFor)
    OPERATIONS(Fire, giggle)
    float hidesFor = 10;  ///< seconds; 0 until the next visit
    Fire();
    void extinguish();
    void giggle();
    bool isBurning() const { return !isOut; }
    void started() override;

protected:
    void came(Movable& who) override { pushOut(who); }

private:
    Routine goOut();
    bool isOut = false;  ///< is being put out, or hides
};

/// Foam or water on somebody. It goes some time after it was last renewed.
class Coating : public Component {
public:
    COMPONENT(Coating, Component)
    void renew();
    void started() override { renew(); }
};

/// Sprays as long as the child holds it: fires go out, and people get a coat of what is in it.
class FireExtinguisher : public Reaches {
public:
    COMPONENT(FireExtinguisher, Reaches, coating)
    Ref<Object> coating;  ///< a template with a `Coating`
    void dragged() override;

protected:
    void touches(Object& thing) override;
};
