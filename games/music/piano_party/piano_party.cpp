#include "games/music/piano_party/piano_party.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace piano_party {

void PianoPartyGame::started() {
    beginGame();
    SoundManager::instance->stopMusic();
    letEachFingerHold();
}

const Spot* PianoPartyGame::spotAt(Vec2 place) const {
    if (std::lrint(place.y) != 0) return nullptr;
    auto spot = std::ranges::find(spots, std::lrint(place.x), &Spot::x);
    return spot == spots.end() ? nullptr : &*spot;
}

bool PianoPartyGame::isAnybodyOnTheWay() const { return std::ranges::any_of(members, &BandMember::isOnTheWay); }

void PianoPartyGame::shuffleBand() {
    std::vector<Vec2> before, dealt;
    for (auto& member : members) before.push_back(member->homePlace);
    for (dealt = before; dealt == before;) shuffle(dealt);
    for (size_t i = 0; i < dealt.size(); i++)
        if (dealt[i] != before[i]) members[i]->hopTo(dealt[i]);
}

void PianoPartyGame::changeTheme() {
    bool isNight = day->isShown();
    day->setShown(!isNight);
    night->setShown(isNight);
    themeSign->picture = themePictures.at(isNight);
    voiceSign->picture = voicePictures.at(isNight);
}

void PianoPartyGame::changeVoice() {
    voice = 1 - voice;
    for (auto& key : keys->children()) key->get<Sprite>()->colour = restingColours.at(voice);
}

/// A first tap, then a first change of places.
HelpingHand::Move PianoPartyGame::nextMove() {
    if (hasSwapped) return {};
    auto isPlaying = [](auto& member) { return member->isPlayingInstrument; };
    if (std::ranges::none_of(members, isPlaying)) return {members[0]->objectPointer(), nullptr};
    return {members[0]->objectPointer(), members[1]->objectPointer()};
}

void ChangeButton::pressed() {
    if (GameManager::instance->worldLock) return;
    playClick();
    change();
    turnTo(this, 15, 0.3f);
    turnTo(this, 0, 0.3f).after(0.3f);
}

}  // namespace piano_party
