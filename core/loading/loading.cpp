#include "core/loading/loading.h"

void Loading::enabled() {
    index = randomInt(0, static_cast<int>(loadingTemplates.size()));
    loadingTemplates.at(index)->show();
}

void Loading::disabled() { loadingTemplates.at(index)->hide(); }

void LoadingCaterpillar::enabled() {
    if (places.empty())
        for (auto& ball : balls) places.push_back(ball->localPosition());
    time = 0;
    pose();
}

void LoadingCaterpillar::frame() {
    time += frameLength;  // it walks on while game time is stopped
    pose();
}

void LoadingCaterpillar::pose() {
    constexpr float interval = 0.065f, growing = 0.16f, steps = 9, bend = 0.7f, height = 0.13f;
    for (size_t i = 0; i < balls.size(); i++) {
        auto number = static_cast<float>(i);
        balls[i]->setLocalPosition(places[i] + Vec2{0, height * (1 - std::cos(time * steps - number * bend)) / 2});
        float share = std::clamp((time - number * interval) / growing, 0.f, 1.f);
        if (auto coloured = balls[i]->child("Colour")) coloured->setLocalScale(eased(Ease::backOut, share));
    }
}
