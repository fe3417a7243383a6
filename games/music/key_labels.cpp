#include "games/music/key_labels.h"

#include "core/sound_manager/sound_manager.h"

void KeyLabels::started() {
    labels = object().allBelow<Text>();
    writing = run(write());
}

void KeyLabels::change() {
    SoundManager::instance->playButtonSound();
    if (writing.isRunning()) return;
    areSyllables = !areSyllables;
    writing = run(write());
}

/// One after another.
Routine KeyLabels::write() {
    static constexpr std::array letters{"C", "D", "E", "F", "G", "A", "B", "C"};
    static constexpr std::array syllables{"do", "re", "mi", "fa", "sol", "la", "ti", "do"};
    auto& names = areSyllables ? syllables : letters;
    button->text = names.front();
    for (auto& label : labels) label->text.clear();
    co_await seconds(0.2f);
    for (size_t i = 0; i < labels.size(); i++) {
        labels[i]->size = areSyllables ? 0.62f : 0.8f;
        labels[i]->text = names.at(i);
        co_await seconds(0.04f);
    }
}
