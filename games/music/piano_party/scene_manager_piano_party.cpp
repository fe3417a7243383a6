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

void SceneManagerPianoParty::bandChanged() {
    bool allPlay = std::ranges::all_of(allCharacter, &BandMember::isPlaying);
    if (allPlay == party->isShown()) return;
    party->setShown(allPlay);
    if (allPlay) play(partyBegins);
}

void SceneManagerPianoParty::changeTheme() {
    afar->goTo(-1);
    bool isNight = dayBg->isShown();
    dayBg->setShown(!isNight);
    nightBg->setShown(isNight);
    bgButton->picture = isNight ? bgButtonSprite2 : bgButtonSprite1;
}

void SceneManagerPianoParty::travelTo(int place) {
    afar->goTo(place);
    play(AudioClip("splash"), {.overlaps = true});
}

void SceneManagerPianoParty::comeHome() {
    constexpr float stage = 1.3f, lasts = 7;
    play(partyBegins, {.overlaps = true});
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    fireworks->show();
    stopCalls(&SceneManagerPianoParty::bringButtons);
    after(lasts, &SceneManagerPianoParty::bringButtons);
    for (auto& key : pianoKeyParent->children()) {
        auto surfer = key->child("Surfer");
        Vec2 place = surfer->position();
        jump(surfer, place + Vec2{0, stage}, 1, 1, 0.6f);
        jump(surfer, place, 1, 1, 0.6f).after(lasts);
        surfer->child("Look")->get<Animator>()->play("happy");
    }
    for (auto& member : allCharacter) member->characterAnim->play("leap");
    after(lasts, [this] { fireworks->hide(); });
    after(1, [this] {
        for (auto& member : allCharacter)
            if (!member->isOnTheWay() && !member->isDragged) member->playAnimationRespectToPosition(!member->isPlayingInstrument);
    });
}

void SceneManagerPianoParty::clearSky() {
    constexpr int melody = 4;
    constexpr float high = 2.6f, rest = 3;
    if (++notes == melody) moveLocal(buttons, {0, high}, 0.4f);
    stopCalls(&SceneManagerPianoParty::bringButtons);
    after(rest, &SceneManagerPianoParty::bringButtons);
}

void SceneManagerPianoParty::bringButtons() {
    notes = 0;
    moveLocal(buttons, {}, 0.4f);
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
