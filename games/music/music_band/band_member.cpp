#include "games/music/music_band/band_member.h"

#include "core/sound_manager/sound_manager.h"
#include "games/music/music_band/scene_manager_music_band.h"

namespace music_band {

void BandMember::started() {
    col = get<Collider>();
    audioSource = get<AudioSource>();
    podium->hide();
    run(tap());
}

void BandMember::wake() {
    isAsleep = false;
    snore->hide();
    expressions.at(tapCount)->show();
    star();
    SceneManagerMusicBand::instance->wokenUp();
}

void BandMember::fallAsleep() {
    isAsleep = true;
    allExpressionOff();
    snore->show();
    get<Animator>()->play("sleep");
}

void BandMember::pressed() {
    if (isAsleep) return wake();
    SceneManagerMusicBand::instance->changed();
    run(tap());
    star();
}

void BandMember::star() {
    constexpr float besides = 5.2f;
    get<Animator>()->play("solo");
    copyAt(objectTemplate("core/effects/success"), position() + Vec2{0, 2});
    SceneManagerMusicBand::instance->cheer(position());
    for (auto& other : SceneManagerMusicBand::instance->character)
        if (other != this && !other->isAsleep && distance(other->position(), position()) < besides)
            other->get<Animator>()->play("clap");
}

Routine BandMember::tap() {
    allExpressionOff();
    col->setOn(false);
    tapCount = (tapCount + 1) % static_cast<int>(characterChangeSprite.size());
    dress(bodyParts, characterChangeSprite[tapCount].ChangeSprit);
    expressions.at(tapCount)->setShown(!isAsleep);
    play(SceneManagerMusicBand::instance->tap);
    co_await seconds(timing);
    col->setOn(true);
}

void BandMember::allExpressionOff() {
    for (auto& one : expressions) one->hide();
}

Routine BandMember::playCharacterMusic() {
    isPlayingSound = true;
    SoundManager::instance->playSFX(audioSource, audioClips.at(musicType).sargam.at(tapCount));
    podium->show();
    if (auto& mover = expressionAnimator.at(tapCount); mover->state() != "solo" || mover->progress() >= 1) mover->play("2");
    SceneManagerMusicBand::instance->spray(static_cast<Instrument>(musicType), position() + Vec2{0, 2.2f});
    co_await seconds(timing);
    podium->hide();
    isPlayingSound = false;
}

void BandMember::changeMusic(int value) {
    musicInstrumentSprite->picture = instrumentSprite.at(value);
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
