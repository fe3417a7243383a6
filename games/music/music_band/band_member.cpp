#include "games/music/music_band/band_member.h"

#include "core/character/rising_note.h"
#include "core/sound_manager/sound_manager.h"
#include "games/music/music_band/music_band.h"

namespace music_band {

void BandMember::started() {
    col = get<Collider>();
    audioSource = get<AudioSource>();
    podium->hide();
    run(tap());
}

Routine BandMember::tap() {
    allExpressionOff();
    col->setOn(false);
    tapCount = (tapCount + 1) % static_cast<int>(characterChangeSprite.size());
    dress(bodyParts, characterChangeSprite[tapCount].ChangeSprit);
    expressions.at(tapCount)->show();
    play(MusicBandGame::instance->tap);
    co_await seconds(timing);
    col->setOn(true);
}

void BandMember::allExpressionOff() {
    for (auto& one : expressions) one->hide();
}

Routine BandMember::playCharacterMusic() {
    isPlayingSound = true;
    SoundManager::instance->playOn(audioSource, audioClips.at(musicType).sargam.at(tapCount));
    podium->show();
    expressionAnimator.at(tapCount)->play("2");
    RisingNote::rise(objectTemplate("core/character/note"), position() + Vec2{0.9f, 2.2f}, 0.7f);
    co_await seconds(timing);
    podium->hide();
    isPlayingSound = false;
}

void BandMember::changeMusic(int value) {
    musicInstrumentSprite->picture = instrumentPictures.at(value);
    musicType = value;
}

Routine BandMember::randomAnimation(float value) {
    co_await seconds(value);
    if (isPlayingSound) co_return;
    int drawn = randomInt(0, 6);
    if (drawn == 4) expressionAnimator.at(tapCount)->play("3");
    if (drawn == 2) expressionAnimator.at(tapCount)->play("1");
}

}  // namespace music_band
