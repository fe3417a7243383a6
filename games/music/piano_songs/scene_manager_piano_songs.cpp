#include "core/analytics/analytics_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "games/music/piano_songs/scene_manager_piano_songs.h"

namespace piano_songs {

void SceneManagerPianoSongs::created() {
    topMenuPanel->hide();
    allSongTextOnOff(GameManager::instance->gameData.language == 0);
}

void SceneManagerPianoSongs::allSongTextOnOff(bool active) {
    for (auto& text : allSongText) text->setShown(active);
}

void SceneManagerPianoSongs::started() {
    songScript = get<SongTeacher>();
    run(begin());
}

Routine SceneManagerPianoSongs::begin() {
    changeCharacter();
    SoundManager::instance->stopBgMusic();
    co_await seconds(0.2f);
    GameManager::instance->disableClickOnScreen = songMenuPanel->isShown();
    AnalyticsManager::instance->logEventSceneName();
    run(autoScrollSongMenu());
}

// ---- The menu

/// Shows the whole list once, unless the child already pushes it.
Routine SceneManagerPianoSongs::autoScrollSongMenu() {
    co_await seconds(0.5f);
    float first = songContainer->place();
    co_await scrollTo(first - 25.5f, 2);
    co_await scrollTo(first, 0.5f);
}

Tween SceneManagerPianoSongs::scrollTo(float place, float seconds) {
    return number(songContainer->place(), place, seconds, [this](float at) {
        isListTouched |= songContainer->isHeld();
        if (!isListTouched) songContainer->setPlace(at);
    });
}

void SceneManagerPianoSongs::selectSong(int songNo) {
    SoundManager::instance->playButtonSound();
    songNumber = songNo;
    songScript->startSong();
    hideSongMenu();
}

void SceneManagerPianoSongs::showSongText(std::string card) {
    songText->text = songContainer->content->child(card)->getBelow<Text>(true)->text;
}

void SceneManagerPianoSongs::hideSongMenu() {
    playOn = false;
    GameManager::instance->disableClickOnScreen = false;
    playPauseButton->picture = playPauseImage.at(0);
    songMenuPanel->hide();
    topMenuPanel->show();
}

void SceneManagerPianoSongs::showSongMenu() {
    SoundManager::instance->playButtonSound();
    GameManager::instance->disableClickOnScreen = true;
    songMenuPanel->show();
    topMenuPanel->hide();
    songScript->reset();
}

// ---- The song

void SceneManagerPianoSongs::playSong() {
    SoundManager::instance->playButtonSound();
    playOn = !playOn;
    playPauseButton->picture = playPauseImage.at(playOn);
    GameManager::instance->disableClickOnScreen = playOn;
    if (playOn)
        songScript->playSong();
    else
        songScript->stopSong();
}

void SceneManagerPianoSongs::songFinish() {
    playOn = false;
    playPauseButton->picture = playPauseImage.at(0);
    run(finishingSong());
    songText->text.clear();
}

Routine SceneManagerPianoSongs::finishingSong() {
    topMenuPanel->hide();
    co_await seconds(0.5f);
    copy(celebrateParticle);
    for (auto& puppet : fingerPuppetFingers) puppet->onTap();
    play(celebrateSound);
    co_await seconds(2);
    showSongMenu();
}

void SceneManagerPianoSongs::generateNotePrefab(Vec2 notePosition, float scale, Ref<Object> noteParent, int index) {
    auto note = copyAt(musicNotePrefab, notePosition + Vec2{0, 15})->get<FallingNote>();
    move(note, notePosition, 1.5f);
    note->setScale(scale);
    fingerPuppetFingers.at(index)->onTap();
    note->object().setParent(noteParent);
    note->destroyAfter(1.9f);
}

// ---- The keys

void SceneManagerPianoSongs::sound(int key, float pitch) {
    auto source = pianoKeys.at(key)->allBelow<AudioSource>().at(soundId);
    source->pitch = pitch;
    SoundManager::instance->playSFX(source);
}

// ---- The puppets

void SceneManagerPianoSongs::changeCharacter() {
    SoundManager::instance->playButtonSound();
    soundId = characterCount;
    voices->select(soundId);
    auto& images = fingerPuppetsData.at(characterCount)->images;
    for (size_t key = 0; key < fingerPuppetFingers.size(); key++)
        fingerPuppetFingers[key]->dress(images, static_cast<int>(key), characterCount == 4);
    characterCount = (characterCount + 1) % static_cast<int>(fingerPuppetsData.size());
    characterIcon->picture = allCharacterIconImage.at(characterCount);
}

}  // namespace piano_songs
