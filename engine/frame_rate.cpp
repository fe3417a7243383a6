#include "engine/frame_rate.h"

#include <cmath>

#include "engine/panel.h"

void FrameRate::toggle() {
    constexpr const char* name = "FrameRate";
    if (auto shown = findObject(name)) return shown->destroy();
    auto panel = createObject(name);
    panel->add<Panel>();
    auto text = createObject("Number", panel)->add<Text>();
    text->layer = Layer("UI");
    text->order = 1'000'000;
    text->colour = {1, 0, 0.6f};
    text->setPosition({0, 4.4f});
    panel->add<FrameRate>()->text = text;
}

void FrameRate::frame() {
    frames++;
    float passed = std::chrono::duration<float>(Clock::now() - since).count();
    if (passed < seconds) return;
    text->text = std::to_string(std::lrint(static_cast<float>(frames) / passed));
    since = Clock::now();
    frames = 0;
}
