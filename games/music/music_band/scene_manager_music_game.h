#pragma once
#include "engine/interface/button.h"
#include "games/music/music_band/character_play_music_game.h"

namespace music_band {

/// A band that plays the same few notes over and over. The child changes the tune, the instruments and the light.
class SceneManager_MusicGame : public Manager {
public:
    MANAGER(SceneManager_MusicGame, Manager, instumentsButtons, lightButton, lightSprit, bgObject, charcter, tap, tap2)

    std::vector<Ref<Button>> instumentsButtons;  ///< in the order of `Instument`
    Ref<Button> lightButton;
    std::vector<Ref<Object>> lightSprit, bgObject;  ///< the second one is there while the light is on
    bool lightOn = true;
    std::vector<Ref<CharacterPlay_MusicGame>> charcter;  ///< in the order in which they play
    AudioClip tap, tap2;
    bool isFirstTime = false;  ///< the band has begun

    void started() override;
    void BgOnOff();
    void InstumentChangeValuePass(Instument assined);

private:
    Routine GamePlayStart();
    void CharacterInstumentChange(int index);
};

/// Something that changes its clothes at a tap.
class TapIt_MusicGame : public Component {
public:
    COMPONENT(TapIt_MusicGame, Component, cloths, spr)
    std::vector<CharacterParts> cloths;
    std::vector<Ref<DressedPart>> spr;
    Ref<Collider> col;
    int count = 0;  ///< what it wears

    void started() override;
    void pressed() override { run(tap()); }

private:
    Routine tap();
};

}  // namespace music_band
