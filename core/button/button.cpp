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
    if (soundType == specific)
        play(audioClip);
    else
        playClick();
}

void SoftButtons::started() {
    for (auto& button : object().allBelow<Button>(true))
        button->onTap.add(this, [this, button] { punchScale(button, {-0.2f, -0.2f}, 0.1f); });
}

Routine LateButtons::bring() {
    waiting = object().allBelow<Button>();
    for (auto& button : waiting) button->hide();
    co_await realSeconds(1);
    for (auto& button : std::exchange(waiting, {})) {
        button->show();
        Vec2 size = button->object().localScale();
        button->object().setLocalScale(size * 0.4f);
        scaleTo(button, size, 0.3f).ease(Ease::backOut);
    }
}

void LateButtons::disabled() {
    for (auto& button : std::exchange(waiting, {}))
        if (button) button->show();
}

void ToggleButtonGroup::buttonClick(int buttonId) {
    for (int i = 0; i < static_cast<int>(buttonGroup.size()); i++) {
        Ref<Object> button = buttonGroup[i];
        bool isChosen = i == buttonId;
        button->setLocalScale(isChosen ? 1.16f : 1);
        if (auto sprite = button->get<Sprite>()) sprite->colour = Colour{}.faded(isChosen ? 1 : 0.85f);
        if (auto outline = button->child("Outline")) outline->setShown(isChosen);
    }
}
