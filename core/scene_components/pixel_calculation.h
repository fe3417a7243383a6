#pragma once
#include "engine/sprite.h"

/// For those who build painting games: logs which pixel of its picture is pressed.
class PixelCalculation : public Component {
public:
    COMPONENT(PixelCalculation, Component)
    void started() override;
    void frame() override;

private:
    Texture texture;
};
