#include "core/button/button.h"

#include "core/sound_manager/sound_manager.h"

void ButtonTapAnimation::started() {
    if (auto button = get<Button>()) button->onTap.add(this, [this] { answer(); });
}

void ButtonTapAnimation::answer() {
    motion::finishAll(this);
    punchScale(this, {0.3f, 0.3f}, 0.2f);
}

void ButtonSound::answer() {
    ButtonTapAnimation::answer();
    if (soundType == SPECIFIC)
        play(audioClip);
    else
        SoundManager::instance->PlayButtonSound();
}

void ButtonEffect::started() {
    for (auto& button : object().allBelow<Button>(true))
        button->onTap.add(this, [this, button] { punchScale(button, {-0.2f, -0.2f}, 0.1f); });
}

void ToggleButtonGroup::ButtonClick(int btnID) {
    for (int i = 0; i < static_cast<int>(buttonGroup.size()); i++) {
        Ref<Object> button = buttonGroup[i];
        bool isChosen = i == btnID;
        button->setLocalScale(isChosen ? 1.16f : 1);
        if (auto sprite = button->get<Sprite>()) sprite->colour = Colour{}.faded(isChosen ? 1 : 0.85f);
        if (auto outline = button->child("Outline")) outline->setShown(isChosen);
    }
}
