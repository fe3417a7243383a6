#include "games/music/piano_party/scene_manager_piano_party.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace piano_party {

void SceneManagerPianoParty::started() {
    enterGame();
    letEachFingerHold();
    SoundManager::instance->stopBgMusic();
}

const Spot* SceneManagerPianoParty::spotAt(Vec2 place) const {
    if (std::lrint(place.y) != 0) return nullptr;
    auto spot = std::ranges::find(spots, std::lrint(place.x), &Spot::x);
    return spot == spots.end() ? nullptr : &*spot;
}

bool SceneManagerPianoParty::isMovingObjects() const { return std::ranges::any_of(allCharacter, &BandMember::isOnTheWay); }

void SceneManagerPianoParty::onShuffleCharacter() {
    std::vector<Vec2> before, dealt;
    for (auto& member : allCharacter) before.push_back(member->defaultPosition);
    for (dealt = before; dealt == before;) shuffle(dealt);
    for (size_t i = 0; i < dealt.size(); i++)
        if (dealt[i] != before[i]) allCharacter[i]->hopTo(dealt[i]);
}

void SceneManagerPianoParty::changeTheme() {
    bool isNight = dayBg->isShown();
    dayBg->setShown(!isNight);
    nightBg->setShown(isNight);
    bgButton->picture = isNight ? bgButtonSprite2 : bgButtonSprite1;
}

void SceneManagerPianoParty::changeInstrument() {
    isPiano = !isPiano;
    musicButton->picture = isPiano ? musicButtonSprite1 : musicButtonSprite2;
    for (auto& key : pianoKeyParent->children()) key->get<Sprite>()->colour = restingColour();
}

/// A first tap, then a first change of places.
HelpingHand::Move SceneManagerPianoParty::nextMove() {
    if (hasSwapped) return {};
    auto isPlaying = [](auto& member) { return member->isPlayingInstrument; };
    if (std::ranges::none_of(allCharacter, isPlaying)) return {allCharacter[0]->objectPointer(), nullptr};
    return {allCharacter[0]->objectPointer(), allCharacter[1]->objectPointer()};
}

void ChangeButton::pressed() {
    if (GameManager::instance->disableClickOnScreen) return;
    SoundManager::instance->playButtonSound(0);
    if (kind == Kind::musicButton)
        SceneManagerPianoParty::instance->changeInstrument();
    else
        SceneManagerPianoParty::instance->changeTheme();
    turnTo(this, 15, 0.3f);
    turnTo(this, 0, 0.3f).after(0.3f);
}

}  // namespace piano_party
