/*
 * Runs the band's scene: one endless routine lets the members play in turn, while the buttons
 * change their instruments and the light. Both sides meet in the members, so a new instrument is
 * heard from the next note on.
 */
#include "games/music/music_band/music_band.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace music_band {

void MusicBandGame::started() {
    letEachFingerHold();  // an instrument can be pulled to the band, so the engine takes it for no mere tap
    lightButton->onTap.add(this, [this] { switchLight(); });
    for (size_t i = 0; i < instruments.size(); i++) instruments[i]->onTap.add(this, [this, i] { give(static_cast<int>(i)); });
    run(playTune());
    SoundManager::instance->stopMusic();
}

Routine MusicBandGame::playTune() {
    co_await seconds(5);
    for (;;) {
        // With seven members a round takes 7 * 0.5 seconds and a rest of 0.5, four seconds in all.
        for (auto& member : members) {
            member->playNote();
            co_await seconds(0.5f);
        }
        for (auto& one : audience) one->play("happy");
        co_await seconds(0.5f);
    }
}

void MusicBandGame::give(int instrument) {
    play(newInstrument);
    chosen->setPosition(instruments.at(instrument)->position());
    punchScale(chosen, {0.15f, 0.15f}, 0.4f);
    for (auto& member : members) member->take(instrument);
}

void MusicBandGame::switchLight() {
    // Each is turned over by itself, so whatever starts out hidden appears when the others vanish.
    for (auto& one : lit) one->setShown(!one->isShown());
}

}  // namespace music_band
