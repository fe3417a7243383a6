#pragma once
#include "core/drag/tool.h"
#include "engine/audio.h"

/// Rises until it bursts: at the top, or earlier at the touch of a finger, which may hold something. It comes from under the
/// finger, so it can be touched only after a moment.
class SoapBubble : public Component {
public:
    COMPONENT(SoapBubble, Component, burst)
    AudioClip burst;

    void started() override;
    void hovered() override;

private:
    void pop();
};

/// Lets bubbles go as long as it is swung.
class BubbleWand : public Tool {
public:
    COMPONENT(BubbleWand, Tool, colours)
    std::vector<Colour> colours;  ///< of its bubbles

protected:
    void work() override;

private:
    bool canCreate = true;
};
