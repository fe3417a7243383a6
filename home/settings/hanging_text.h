#pragma once
#include "engine/text.h"

/// Its text begins at the object's place and grows downwards, however long it is in each language.
class HangingText : public Component {
public:
    COMPONENT(HangingText, Component)
    void created() override { top = object().localPosition().y; }
    void lateFrame() override {
        auto& box = get<Text>()->layout().box;
        object().setLocalPosition({object().localPosition().x, top - box.max.y});
    }

private:
    float top = 0;
};
