#include "games/music/key_labels.h"

#include "core/sound_manager/sound_manager.h"

void KeyLabels::ToggleDoReMiButton() {
    SoundManager::instance->PlayButtonSound();
    if (!std::exchange(canToggleDoReMiButton, false)) return;
    HideTexts(showDOREMI ? dOREMI : cDE);
    showDOREMI = !showDOREMI;
    run(ShowPianoText(showDOREMI ? dOREMI : cDE));
    dOReMiButton->picture = doReMiImage.at(!showDOREMI);
}

void KeyLabels::HideTexts(const std::vector<Ref<Object>>& texts) {
    for (auto& text : texts) text->hide();
}

Routine KeyLabels::ShowPianoText(std::vector<Ref<Object>> texts) {
    co_await seconds(0.2f);
    for (auto& text : texts) {
        text->show();
        co_await seconds(0.04f);
    }
    canToggleDoReMiButton = true;
}
