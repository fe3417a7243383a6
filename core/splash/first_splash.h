#pragma once
#include "engine/text.h"

/// The nail salon's own opening picture: shows for a moment which version this is, and leads to the games.
class FirstSplash : public Component {
public:
    COMPONENT(FirstSplash, Component, version)
    Ref<Text> version;
    void started() override;
};
