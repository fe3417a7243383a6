/*
 * Answers taps with a shake and a sound, and holds back the buttons of a panel for a second after
 * it appears.
 */
#include "core/button/button.h"

#include "core/sound_manager/sound_manager.h"

void ButtonTapAnimation::started() {
    if (auto button = get<Button>()) button->onTap.add(this, [this] { answer(); });
}

void ButtonTapAnimation::answer() {
    // Ends a shake that is still running, so that the new one starts from the full size.
    motion::finishAll(this);
    punchScale(this, {0.3f, 0.3f}, 0.2f);
}

void ButtonSound::answer() {
    ButtonTapAnimation::answer();
    if (soundType == SPECIFIC)
        play(audioClip);
    else
        SoundManager::instance->playButtonSound();
}

Routine LateButtons::bring() {
    waiting = object().allBelow<Button>();
    for (auto& button : waiting) button->hide();
    co_await realSeconds(1);
    // The list is emptied before the buttons are shown, so disabled finds nothing left to do
    // afterwards.
    for (auto& button : std::exchange(waiting, {})) {
        button->show();
        Vec2 size = button->object().localScale();
        button->object().setLocalScale(size * 0.4f);
        scaleTo(button, size, 0.3f).ease(Ease::backOut);
    }
}

// If the panel goes within the second, the buttons must not stay hidden.
void LateButtons::disabled() {
    for (auto& button : std::exchange(waiting, {}))
        if (button) button->show();
}
