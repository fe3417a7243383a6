#pragma once
#include "engine/sprite.h"

/// Lays pictures out on a ring. Each is a copy whose first child shows the picture, and that one's first child its number.
class PictureRing : public Component {
public:
    COMPONENT(PictureRing, Component, pictures, imageTemplate)
    std::vector<Picture> pictures;
    Ref<Object> imageTemplate;
    void started() override;
};
