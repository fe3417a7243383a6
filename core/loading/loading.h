#pragma once
#include "engine/sprite.h"

/// Chooses one of its pictures each time the loading screen is shown.
class Loading : public Component {
public:
    COMPONENT(Loading, Component, loadingTemplates)
    std::vector<Ref<Object>> loadingTemplates;
    int index = 0;

    void enabled() override;
    void disabled() override;
};

/// A caterpillar that walks on the spot while one ball after another takes its colour; stars and ducklings do as it does.
class LoadingCaterpillar : public Component {
public:
    COMPONENT(LoadingCaterpillar, Component, balls)
    std::vector<Ref<Object>> balls;  ///< from tail to head; what takes a colour has its coloured picture as the child `Colour`

    void enabled() override;
    void frame() override;

private:
    void pose();
    std::vector<Vec2> places;
    float time = 0;
};
