/*
 * Makes buttons shrink briefly when tapped, and marks the chosen one of a group by size, strength
 * of colour and outline.
 */
#include "core/unused/buttons.h"

void SoftButtons::started() {
    for (auto& button : object().allBelow<Button>(true))
        button->onTap.add(this, [this, button] { punchScale(button, {-0.2f, -0.2f}, 0.1f); });
}

// Sets every button anew, so the last choice needn't be remembered. An id outside the group, such
// as -1, leaves none chosen.
void ToggleButtonGroup::buttonClick(int buttonId) {
    for (int i = 0; i < static_cast<int>(buttonGroup.size()); i++) {
        Ref<Object> button = buttonGroup[i];
        bool isChosen = i == buttonId;
        button->setLocalScale(isChosen ? 1.16f : 1);
        if (auto sprite = button->get<Sprite>()) sprite->colour = Colour{}.faded(isChosen ? 1 : 0.85f);
        if (auto outline = button->child("Outline")) outline->setShown(isChosen);
    }
}
