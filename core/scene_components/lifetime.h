#pragma once
#include "engine/game.h"

/// An effect that removes itself.
class DestroyParticle : public Component {
public:
    COMPONENT(DestroyParticle, Component, destroyTime)
    float destroyTime = 2;  ///< seconds
    void started() override {
        after(destroyTime, [this] { destroy(); });
    }
};

/// Stands for a template until it is shown for the first time, so that a scene does not load what the child may never see. What
/// comes lies behind all else below its object. When it hides itself, the object is hidden, too.
class MadeWhenShown : public Component {
public:
    COMPONENT(MadeWhenShown, Component, prefabPath)
    std::string prefabPath;

    /// Takes no more memory until it is shown again, which begins anew.
    void letGo();

    void created() override { make(); }
    void enabled() override { made ? made->show() : make(); }
    void frame() override;

private:
    void make();
    Ref<Object> made;
};
