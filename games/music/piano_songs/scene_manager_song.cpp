#include "games/music/piano_songs/scene_manager_song.h"

#include "core/analytics/firebase_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"

namespace piano_songs {

void SceneManagerSong::created() {
    topMenuPanel->hide();
    AllSongTextOnOFF(GameManager::instance->gameData.language == 0);
}

void SceneManagerSong::AllSongTextOnOFF(bool active) {
    for (auto& text : allSongText) text->setShown(active);
}

void SceneManagerSong::started() {
    songScript = get<Songs>();
    run(begin());
}

Routine SceneManagerSong::begin() {
    ChangeCharacter();
    SoundManager::instance->StopBgMusic();
    co_await seconds(0.2f);
    GameManager::instance->disableClickOnScreen = songMenuPanel->isShown();
    FirebaseManager::instance->LogEventSceneName();
    run(AutoScrollSongMenu());
}

// ---- The menu

/// Shows the whole list once, unless the child already pushes it.
Routine SceneManagerSong::AutoScrollSongMenu() {
    co_await seconds(0.5f);
    float first = songContainer->place();
    co_await scrollTo(first - 25.5f, 2);
    co_await scrollTo(first, 0.5f);
}

Tween SceneManagerSong::scrollTo(float place, float seconds) {
    return number(songContainer->place(), place, seconds, [this](float at) {
        isListTouched |= songContainer->isHeld();
        if (!isListTouched) songContainer->setPlace(at);
    });
}

void SceneManagerSong::SelectSong(int songNo) {
    SoundManager::instance->PlayButtonSound();
    songNumber = songNo;
    songScript->StartSong();
    HideSongMenu();
}

void SceneManagerSong::SongText(std::string card) {
    songText->text = songContainer->content->child(card)->getBelow<Text>(true)->text;
}

void SceneManagerSong::HideSongMenu() {
    playOn = false;
    GameManager::instance->disableClickOnScreen = false;
    playPauseButton->picture = playPauseImage.at(0);
    songMenuPanel->hide();
    topMenuPanel->show();
}

void SceneManagerSong::ShowSongMenu() {
    SoundManager::instance->PlayButtonSound();
    GameManager::instance->disableClickOnScreen = true;
    songMenuPanel->show();
    topMenuPanel->hide();
    songScript->Reset();
}

// ---- The song

void SceneManagerSong::PlaySong() {
    SoundManager::instance->PlayButtonSound();
    playOn = !playOn;
    playPauseButton->picture = playPauseImage.at(playOn);
    GameManager::instance->disableClickOnScreen = playOn;
    if (playOn)
        songScript->PlaySong();
    else
        songScript->StopSong();
}

void SceneManagerSong::SongFinish() {
    playOn = false;
    playPauseButton->picture = playPauseImage.at(0);
    run(FinishingSong());
    songText->text.clear();
}

Routine SceneManagerSong::FinishingSong() {
    topMenuPanel->hide();
    co_await seconds(0.5f);
    copy(celebrateParticle);
    for (auto& puppet : fingerPuppetFingers) puppet->OnTap();
    play(celebrateSound);
    co_await seconds(2);
    ShowSongMenu();
}

void SceneManagerSong::GenerateNotePrefab(Vec2 notePosition, float scale, Ref<Object> noteParent, int index) {
    auto note = copyAt(musicNotePrefab, notePosition + Vec2{0, 15})->get<FingerPuppetMusicNote>();
    move(note, notePosition, 1.5f);
    note->Scale(scale);
    fingerPuppetFingers.at(index)->OnTap();
    note->object().setParent(noteParent);
    note->Destroy(1.9f);
}

// ---- The keys

void SceneManagerSong::sound(int key, float pitch) {
    auto source = pianoKeys.at(key)->allBelow<AudioSource>().at(soundId);
    source->pitch = pitch;
    SoundManager::instance->PlaySFX(source);
}

// ---- The puppets

void SceneManagerSong::ChangeCharacter() {
    SoundManager::instance->PlayButtonSound();
    soundId = characterCount;
    voices->select(soundId);
    auto& images = fingerPuppetsData.at(characterCount)->images;
    for (size_t key = 0; key < fingerPuppetFingers.size(); key++)
        fingerPuppetFingers[key]->dress(images, static_cast<int>(key), characterCount == 4);
    characterCount = (characterCount + 1) % static_cast<int>(fingerPuppetsData.size());
    characterIcon->picture = allCharacterIconImg.at(characterCount);
}

}  // namespace piano_songs
