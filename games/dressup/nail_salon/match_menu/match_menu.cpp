#include "games/dressup/nail_salon/match_menu/match_menu.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"

namespace nail_salon {

void LevelCard::play(std::string scene) { MatchMenu::instance->nailMatchButtonClick(level, scene); }

void MatchMenu::started() {
    beginGame();
    coinAmount->text = std::to_string(GameManager::instance->gameData.TotalSmiley);
    for (auto& level : levels()) {
        auto one = copy(card, wall);
        one->level = static_cast<int>(cards.size());
        one->face->picture = faces.at(level.characterNumber);
        auto& nails = one->hand->belongTo(level.characterNumber);
        for (size_t i = 0; i < nails.size(); i++) paint(*nails[i], level.fdata.at(i));
        cards.push_back(one);
    }
    run(greet());
}

/// One after the other, here and there.
Routine MatchMenu::greet() {
    while (true) {
        randomOf(cards)->hand->get<Animator>()->play("wave");
        co_await seconds(0.8f);
    }
}

/// With the paints and pictures that the salon has.
void MatchMenu::paint(Sprite& nail, const NailData& as) const {
    static constexpr const char* salon = "games/dressup/nail_salon/salon";
    auto palettes = objectTemplate(salon)->allBelow<NailPalette>(true);
    auto of = [&](NailPalette::Kind kind) { return *std::ranges::find(palettes, kind, [](auto& one) { return one->kind; }); };
    int glitter = as.colorIndex - of(NailPalette::gradients)->count();
    auto& gradients = of(NailPalette::gradients)->shades;
    nail.colour = as.isPlain    ? of(NailPalette::colours)->shades.at(as.colorIndex)
                  : glitter < 0 ? mix(gradients.at(as.colorIndex * 2), gradients.at(as.colorIndex * 2 + 1), 0.5f)
                                : glitters.at(glitter);
    for (auto& item : as.data) {
        bool isPattern = item.itemType == DecorationType::PATTERN;
        auto one = copy(isPattern ? pattern : laid, Ref<Object>(&nail.object()));
        auto sprite = isPattern ? one->child("Picture")->get<Sprite>() : one->get<Sprite>();
        sprite->picture = of(kindOf(item.itemType))->pictures.at(item.indexNumber);
        if (takesColour(item.itemType, sprite->picture)) sprite->colour = colourOfBar(item.colorIndex);
        one->setLocalPosition(item.position);
        one->setLocalScale(item.size);
    }
}

void MatchMenu::nailMatchButtonClick(int index, const std::string& scene) {
    if (std::exchange(lockClick, true)) return;
    SoundManager::instance->playButtonSound(0);
    SELECTEDLEVELDATA = index;
    GameManager::instance->goToScene(scene, false);
}

void MatchMenu::galleryButtonClick(std::string scene) {
    SoundManager::instance->playButtonSound(0);
    GameManager::instance->goToScene(scene, false);
}

HelpingHand::Move MatchMenu::nextMove() { return {lockClick ? Ref<Object>() : Ref<Object>(cards.at(0)), {}}; }

}  // namespace nail_salon
