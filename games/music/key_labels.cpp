#include "games/music/key_labels.h"

#include "core/sound_manager/sound_manager.h"

void KeyLabels::toggleDoReMiButton() {
    SoundManager::instance->playButtonSound();
    if (!std::exchange(canToggleDoReMiButton, false)) return;
    hideTexts(showDoReMi ? doReMi : cde);
    showDoReMi = !showDoReMi;
    run(showPianoText(showDoReMi ? doReMi : cde));
    doReMiButton->picture = doReMiPictures.at(!showDoReMi);
}

void KeyLabels::hideTexts(const std::vector<Ref<Object>>& texts) {
    for (auto& text : texts) text->hide();
}

Routine KeyLabels::showPianoText(std::vector<Ref<Object>> texts) {
    co_await seconds(0.2f);
    for (auto& text : texts) {
        text->show();
        co_await seconds(0.04f);
    }
    canToggleDoReMiButton = true;
}
