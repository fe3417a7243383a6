#pragma once
#include "engine/sprite.h"

/// The names of the keys: do, re and mi, or letters. A button changes between both.
class KeyLabels : public Component {
public:
    COMPONENT(KeyLabels, Component, cDE, dOREMI, dOReMiButton, doReMiImage)
    OPERATIONS(KeyLabels, ToggleDoReMiButton)
    std::vector<Ref<Object>> cDE, dOREMI;  ///< in the order of the keys
    Ref<Sprite> dOReMiButton;
    std::vector<Picture> doReMiImage;  ///< 0 while do, re and mi are shown
    bool showDOREMI = true, canToggleDoReMiButton = true;

    void ToggleDoReMiButton();
    /// One after another.
    Routine ShowPianoText(std::vector<Ref<Object>> texts);
    static void HideTexts(const std::vector<Ref<Object>>& texts);
};
