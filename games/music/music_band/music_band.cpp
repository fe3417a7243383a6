#include "games/music/music_band/music_band.h"

#include "core/sound_manager/sound_manager.h"

namespace music_band {

void MusicBandGame::started() {
    lightButton->onTap.add(this, [this] { bgOnOff(); });
    for (size_t i = 0; i < instrumentsButtons.size(); i++)
        instrumentsButtons[i]->onTap.add(this, [this, i] { instrumentChangeValuePass(static_cast<Instrument>(i)); });
    run(gamePlayStart());
    SoundManager::instance->stopMusic();
}

Routine MusicBandGame::gamePlayStart() {
    co_await seconds(5);
    hasBegun = true;
    for (;;) {
        for (auto& member : character) {
            member->playSound();
            co_await seconds(0.5f);
        }
        for (auto& one : audience) one->play("happy");
        co_await seconds(0.5f);
    }
}

void MusicBandGame::instrumentChangeValuePass(Instrument assigned) {
    play(tap2);
    characterInstrumentChange(static_cast<int>(assigned));
}

void MusicBandGame::characterInstrumentChange(int index) {
    for (auto& member : character) member->changeMusic(index);
}

void MusicBandGame::bgOnOff() {
    lightOn = !lightOn;
    lightSprite.at(1)->setShown(lightOn);
    bgObject.at(1)->setShown(lightOn);
}

void ClothesChanger::started() {
    col = get<Collider>();
    run(tap());
}

Routine ClothesChanger::tap() {
    count = (count + 1) % static_cast<int>(clothes.size());
    dress(sprite, clothes[count].ChangeSprit);
    play(MusicBandGame::instance->tap);
    col->setOn(false);
    co_await seconds(0.3f);
    col->setOn(true);
}

}  // namespace music_band
