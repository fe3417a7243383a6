#include "games/music/piano_party/scene_manager_piano_party.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace piano_party {

void SceneManagerPianoParty::started() {
    enterGame();
    letEachFingerHold();
    SoundManager::instance->StopBgMusic();
}

const Spot* SceneManagerPianoParty::SpotAt(Vec2 place) const {
    if (std::lrint(place.y) != 0) return nullptr;
    auto spot = std::ranges::find(spots, std::lrint(place.x), &Spot::x);
    return spot == spots.end() ? nullptr : &*spot;
}

bool SceneManagerPianoParty::IsMovingObjects() const { return std::ranges::any_of(allCharacter, &PartyPianoDrag::IsOnTheWay); }

void SceneManagerPianoParty::OnShuffleCharacter() {
    std::vector<Vec2> before, dealt;
    for (auto& member : allCharacter) before.push_back(member->defaultPosition);
    for (dealt = before; dealt == before;) shuffle(dealt);
    for (size_t i = 0; i < dealt.size(); i++)
        if (dealt[i] != before[i]) allCharacter[i]->HopTo(dealt[i]);
}

void SceneManagerPianoParty::ChangeTheam() {
    bool isNight = dayBg->isShown();
    dayBg->setShown(!isNight);
    nightBg->setShown(isNight);
    bgBtn->picture = isNight ? bgBtnSprite2 : bgBtnSprite1;
    musicBtn->picture = isNight ? musicBtnSprite2 : musicBtnSprite1;
}

void SceneManagerPianoParty::ChangeInstrument() {
    isPiano = !isPiano;
    for (auto& key : pianoKeyParent->children()) key->get<Sprite>()->colour = RestingColour();
}

/// A first tap, then a first change of places.
HelpingHand::Move SceneManagerPianoParty::nextMove() {
    if (hasSwapped) return {};
    auto isPlaying = [](auto& member) { return member->isPlayingInstrument; };
    if (std::ranges::none_of(allCharacter, isPlaying)) return {allCharacter[0]->objectPointer(), nullptr};
    return {allCharacter[0]->objectPointer(), allCharacter[1]->objectPointer()};
}

void PianoPartyBtn::pressed() {
    if (GameManager::instance->disableClickOnScreen) return;
    SoundManager::instance->PlayButtonSound(0);
    if (pianoItemsBtn == PianoItemsBtn::musicBtn)
        SceneManagerPianoParty::instance->ChangeInstrument();
    else
        SceneManagerPianoParty::instance->ChangeTheam();
    turnTo(this, 15, 0.3f);
    turnTo(this, 0, 0.3f).after(0.3f);
}

}  // namespace piano_party
