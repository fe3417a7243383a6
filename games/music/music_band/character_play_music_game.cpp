/*
 * Lets a band member change its look at a tap and play the note of that look on the current
 * instrument. tapCount ties it together: tap() moves it on, and the costume, the expression, its
 * animator and the note are all picked by it.
 */
#include "games/music/music_band/character_play_music_game.h"

#include "core/sound_manager/sound_manager.h"
#include "games/music/music_band/scene_manager_music_game.h"

namespace music_band {

void CharacterPlay_MusicGame::started() {
    col = get<Collider>();
    audioSource = get<AudioSource>();
    podium->hide();
    run(tap());
}

Routine CharacterPlay_MusicGame::tap() {
    AllExprectionOff();
    // Takes no further tap until the new look has been worn for `timing` seconds.
    col->setOn(false);
    // Wraps by the number of costumes, so the expressions, animators and notes must be at least as
    // many.
    tapCount = (tapCount + 1) % static_cast<int>(characterChangeSprit.size());
    dress(bodyParts, characterChangeSprit[tapCount].ChangeSprit);
    exprections.at(tapCount)->show();
    play(SceneManager_MusicGame::instance->tap);
    co_await seconds(timing);
    col->setOn(true);
}

void CharacterPlay_MusicGame::AllExprectionOff() {
    for (auto& one : exprections) one->hide();
}

Routine CharacterPlay_MusicGame::PlayCharacterMusic() {
    isPlayingSound = true;
    SoundManager::instance->PlaySFX(audioSource, audioClipes.at(musicType).sargam.at(tapCount));
    podium->show();
    exprextionAnimator.at(tapCount)->play("2");
    co_await seconds(timing);
    podium->hide();
    isPlayingSound = false;
}

void CharacterPlay_MusicGame::ChangeMusic(int val) {
    musicInstumentSprit->picture = instumentSprit.at(val);
    musicType = val;
}

Routine CharacterPlay_MusicGame::RandomAnimarion(float val) {
    co_await seconds(val);
    // Asked after the wait, since a note may have begun meanwhile.
    if (isPlayingSound) co_return;
    int drawn = randomInt(0, 6);
    if (drawn == 4) exprextionAnimator.at(tapCount)->play("3");
    if (drawn == 2) exprextionAnimator.at(tapCount)->play("1");
}

}  // namespace music_band
