/*
 * Runs a band scene in which the members play in turn without end, and passes the child's choice
 * of instrument to all of them. The buttons change the members directly, so the playing routine
 * need not know of it. Beside it stands a figure that changes its clothes at a tap.
 */
#include "games/music/music_band/scene_manager_music_game.h"

#include "core/sound_manager/sound_manager.h"

namespace music_band {

void SceneManager_MusicGame::started() {
    lightButton->onTap.add(this, [this] { BgOnOff(); });
    // The index becomes the enum value, so the buttons must be in the order of `Instument`.
    for (size_t i = 0; i < instumentsButtons.size(); i++)
        instumentsButtons[i]->onTap.add(this, [this, i] { InstumentChangeValuePass(static_cast<Instument>(i)); });
    run(GamePlayStart());
    SoundManager::instance->StopBgMusic();
}

Routine SceneManager_MusicGame::GamePlayStart() {
    co_await seconds(5);
    isFirstTime = true;
    for (;;) {
        for (auto& member : charcter) {
            member->PlaySound();
            co_await seconds(0.5f);
        }
        co_await seconds(0.5f);
    }
}

void SceneManager_MusicGame::InstumentChangeValuePass(Instument assined) {
    play(tap2);
    CharacterInstumentChange(static_cast<int>(assined));
}

void SceneManager_MusicGame::CharacterInstumentChange(int index) {
    for (auto& member : charcter) member->ChangeMusic(index);
}

void SceneManager_MusicGame::BgOnOff() {
    lightOn = !lightOn;
    lightSprit.at(1)->setShown(lightOn);
    bgObject.at(1)->setShown(lightOn);
}

void TapIt_MusicGame::started() {
    col = get<Collider>();
    run(tap());
}

Routine TapIt_MusicGame::tap() {
    // With three costumes the count goes 1, 2, 0.
    count = (count + 1) % static_cast<int>(cloths.size());
    dress(spr, cloths[count].ChangeSprit);
    play(SceneManager_MusicGame::instance->tap);
    col->setOn(false);
    co_await seconds(0.3f);
    col->setOn(true);
}

}  // namespace music_band
