#pragma once
#include "engine/event.h"
#include "engine/object.h"

/// A thought of the pet: it would like to go to another room. A tap says yes.
class NextSceneThoughtBubble : public Component {
public:
    COMPONENT(NextSceneThoughtBubble, Component, sceneName)
    static inline Event<std::string> onDreamBubbleClick;
    std::string sceneName;
    void pressed() override;
};
