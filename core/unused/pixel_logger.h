#pragma once
#include "engine/sprite.h"

/// For those who build painting games: logs which pixel of its picture is pressed.
class PixelLogger : public Component {
public:
    COMPONENT(PixelLogger, Component)
    void started() override;
    void frame() override;

private:
    Texture texture;
};
