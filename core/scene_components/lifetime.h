#pragma once
#include "engine/object.h"

/// Outlives scene changes.
class DoNotDestroy : public Component {
public:
    COMPONENT(DoNotDestroy, Component)
    void created() override { object().makeLasting(); }
};

/// An effect that removes itself.
class DestroyParticle : public Component {
public:
    COMPONENT(DestroyParticle, Component, destroyTime)
    float destroyTime = 2;  ///< seconds
    void started() override {
        after(destroyTime, [this] { destroy(); });
    }
};
class DestroyParticle2 : public DestroyParticle {
public:
    COMPONENT(DestroyParticle2, DestroyParticle)
};
class DestroyParticlee : public DestroyParticle {
public:
    COMPONENT(DestroyParticlee, DestroyParticle)
};
