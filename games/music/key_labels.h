#pragma once
#include "engine/sprite.h"

/// The names of the keys: do, re and mi, or letters. A button changes between both.
class KeyLabels : public Component {
public:
    COMPONENT(KeyLabels, Component, cde, doReMi, doReMiButton, doReMiPictures)
    OPERATIONS(KeyLabels, toggleDoReMiButton)
    std::vector<Ref<Object>> cde, doReMi;  ///< in the order of the keys
    Ref<Sprite> doReMiButton;
    std::vector<Picture> doReMiPictures;  ///< 0 while do, re and mi are shown
    bool showDoReMi = true, canToggleDoReMiButton = true;

    void toggleDoReMiButton();
    /// One after another.
    Routine showPianoText(std::vector<Ref<Object>> texts);
    static void hideTexts(const std::vector<Ref<Object>>& texts);
};
