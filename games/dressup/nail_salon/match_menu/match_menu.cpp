#include "games/dressup/nail_salon/match_menu/match_menu.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "games/dressup/nail_salon/match/levels.h"

namespace nail_salon {

void MatchHandHolder::Play(std::string scene) { MatchMenu::instance->NailMatchButtonClick(level, scene); }

void MatchMenu::started() {
    beginGame();
    coinAmmount->text = std::to_string(GameManager::instance->gameData.TotalSmiley);
    for (auto& level : levels()) {
        auto one = copy(card, wall);
        one->level = static_cast<int>(cards.size());
        one->face->picture = faces.at(level.characterNumber);
        one->skin->picture = skins.at(level.characterNumber);
        auto& places = level.characterNumber == 0 ? one->places : one->pawPlaces;
        for (size_t i = 0; i < places.size(); i++) {
            auto& nail = level.fdata.at(i);
            int glitter = nail.colorIndex - static_cast<int>(gradients.size());
            places[i]->colour = nail.isPlain  ? colours.at(nail.colorIndex)
                                : glitter < 0 ? gradients.at(nail.colorIndex)
                                              : glitters.at(glitter);
            places[i]->object().show();
        }
        cards.push_back(one);
    }
}

void MatchMenu::NailMatchButtonClick(int index, const std::string& scene) {
    if (std::exchange(lockClick, true)) return;
    SoundManager::instance->PlayButtonSound(0);
    SELECTEDLEVELDATA = index;
    GameManager::instance->LoadScene(scene, false);
}

void MatchMenu::GalleryButtonClick(std::string scene) {
    SoundManager::instance->PlayButtonSound(0);
    GameManager::instance->LoadScene(scene, false);
}

HelpingHand::Move MatchMenu::nextMove() { return {lockClick ? Ref<Object>() : Ref<Object>(cards.at(0)), {}}; }

}  // namespace nail_salon
