/*
 * Names the keys one after another and lets a button swap letters for syllables. started() gathers
 * the texts below the object, so the copies that created() makes have to be there by then.
 * change() and started() both hand write() to `writing`, which tells whether a run is still on its
 * way.
 */
#include "games/music/key_labels.h"

#include "core/game_manager/game_manager.h"
#include "core/localization/localized_texts.h"
#include "core/sound_manager/sound_manager.h"

namespace {
constexpr std::array letters{"C", "D", "E", "F", "G", "A", "B", "C"};
constexpr std::array syllables{"do", "re", "mi", "fa", "sol", "la", "ti", "do"};

/// All languages agree but for the seventh.
auto keyNames(Language language, bool areSyllables) {
    // A copy, since the shared arrays are constant: in German the letter "B" becomes "H" here.
    auto names = areSyllables ? syllables : letters;
    if (!areSyllables && language == Language::deutsch) names[6] = "H";
    if (areSyllables && language != Language::english && language != Language::deutsch) names[6] = "si";
    return names;
}
}  // namespace

void KeyLabels::created() {
    for (size_t i = 0; i < spots.size(); i++) copy(labelTemplate, object().child(i))->get<Sprite>()->picture = spots[i];
}

void KeyLabels::started() {
    labels = object().allBelow<Text>();
    writing = run(write());
}

void KeyLabels::change() {
    playClick();
    // Checked before the flip, because write() reads areSyllables anew for each label and would
    // otherwise mix both sizes in one row.
    if (writing.isRunning()) return;
    areSyllables = !areSyllables;
    writing = run(write());
}

/// One after another.
Routine KeyLabels::write() {
    auto names = keyNames(Language(GameManager::instance->gameData.language), areSyllables);
    button->text = names.front();
    for (auto& label : labels) label->text.clear();
    co_await seconds(0.2f);
    for (size_t i = 0; i < labels.size(); i++) {
        labels[i]->size = areSyllables ? 0.62f : 0.8f;
        labels[i]->text = names.at(i);
        co_await seconds(0.04f);
    }
}
