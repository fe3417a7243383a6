#include "games/music/key_labels.h"

#include "core/sound_manager/sound_manager.h"

void KeyLabels::changeNames() {
    SoundManager::instance->playButtonSound();
    if (!std::exchange(canChange, false)) return;
    hideNames(showsDoReMi ? doReMi : cde);
    showsDoReMi = !showsDoReMi;
    run(showNames(showsDoReMi ? doReMi : cde));
    button->picture = buttonPictures.at(!showsDoReMi);
}

void KeyLabels::hideNames(const std::vector<Ref<Object>>& texts) {
    for (auto& text : texts) text->hide();
}

Routine KeyLabels::showNames(std::vector<Ref<Object>> texts) {
    co_await seconds(0.2f);
    for (auto& text : texts) {
        text->show();
        co_await seconds(0.04f);
    }
    canChange = true;
}
