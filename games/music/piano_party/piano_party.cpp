#include "games/music/piano_party/piano_party.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace piano_party {

void PianoPartyGame::started() {
    enterGame();
    letEachFingerHold();
    SoundManager::instance->stopMusic();
}

const Spot* PianoPartyGame::spotAt(Vec2 place) const {
    if (std::lrint(place.y) != 0) return nullptr;
    auto spot = std::ranges::find(spots, std::lrint(place.x), &Spot::x);
    return spot == spots.end() ? nullptr : &*spot;
}

bool PianoPartyGame::isMovingObjects() const { return std::ranges::any_of(characters, &BandMember::isOnTheWay); }

void PianoPartyGame::onShuffleCharacter() {
    std::vector<Vec2> before, dealt;
    for (auto& member : characters) before.push_back(member->homePlace);
    for (dealt = before; dealt == before;) shuffle(dealt);
    for (size_t i = 0; i < dealt.size(); i++)
        if (dealt[i] != before[i]) characters[i]->hopTo(dealt[i]);
}

void PianoPartyGame::changeTheme() {
    bool isNight = dayBg->isShown();
    dayBg->setShown(!isNight);
    nightBg->setShown(isNight);
    bgButton->picture = isNight ? bgButtonSprite2 : bgButtonSprite1;
}

void PianoPartyGame::changeInstrument() {
    isPiano = !isPiano;
    musicButton->picture = isPiano ? musicButtonSprite1 : musicButtonSprite2;
    for (auto& key : pianoKeyParent->children()) key->get<Sprite>()->colour = restingColour();
}

/// A first tap, then a first change of places.
HelpingHand::Move PianoPartyGame::nextMove() {
    if (hasSwapped) return {};
    auto isPlaying = [](auto& member) { return member->isPlayingInstrument; };
    if (std::ranges::none_of(characters, isPlaying)) return {characters[0]->objectPointer(), nullptr};
    return {characters[0]->objectPointer(), characters[1]->objectPointer()};
}

void ChangeButton::pressed() {
    if (GameManager::instance->worldLock) return;
    SoundManager::instance->playButtonSound(0);
    if (kind == Kind::musicButton)
        PianoPartyGame::instance->changeInstrument();
    else
        PianoPartyGame::instance->changeTheme();
    turnTo(this, 15, 0.3f);
    turnTo(this, 0, 0.3f).after(0.3f);
}

}  // namespace piano_party
