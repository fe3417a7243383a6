#include "games/music/piano_songs/piano_songs.h"

#include "core/analytics/analytics_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"

namespace piano_songs {

void PianoSongsGame::created() {
    topMenuPanel->hide();
    allSongTextOnOff(GameManager::instance->gameData.language == 0);
}

void PianoSongsGame::allSongTextOnOff(bool active) {
    for (auto& text : allSongText) text->setShown(active);
}

void PianoSongsGame::started() {
    teacher = get<SongTeacher>();
    run(begin());
}

Routine PianoSongsGame::begin() {
    changeCharacter();
    SoundManager::instance->stopMusic();
    co_await seconds(0.2f);
    GameManager::instance->worldLock = songMenuPanel->isShown();
    AnalyticsManager::instance->logEventSceneName();
    run(autoScrollSongMenu());
}

// ---- The menu

/// Shows the whole list once, unless the child already pushes it.
Routine PianoSongsGame::autoScrollSongMenu() {
    co_await seconds(0.5f);
    float first = songContainer->place();
    co_await scrollTo(first - 25.5f, 2);
    co_await scrollTo(first, 0.5f);
}

Tween PianoSongsGame::scrollTo(float place, float seconds) {
    return number(songContainer->place(), place, seconds, [this](float at) {
        isListTouched |= songContainer->isHeld();
        if (!isListTouched) songContainer->setPlace(at);
    });
}

void PianoSongsGame::selectSong(int songNo) {
    SoundManager::instance->playButtonSound();
    songNumber = songNo;
    teacher->startSong();
    hideSongMenu();
}

void PianoSongsGame::showSongText(std::string card) {
    songText->text = songContainer->content->child(card)->getBelow<Text>(true)->text;
}

void PianoSongsGame::hideSongMenu() {
    playOn = false;
    GameManager::instance->worldLock = false;
    playPauseButton->picture = playPausePictures.at(0);
    songMenuPanel->hide();
    topMenuPanel->show();
}

void PianoSongsGame::showSongMenu() {
    SoundManager::instance->playButtonSound();
    GameManager::instance->worldLock = true;
    songMenuPanel->show();
    topMenuPanel->hide();
    teacher->reset();
}

// ---- The song

void PianoSongsGame::playSong() {
    SoundManager::instance->playButtonSound();
    playOn = !playOn;
    playPauseButton->picture = playPausePictures.at(playOn);
    GameManager::instance->worldLock = playOn;
    if (playOn)
        teacher->playSong();
    else
        teacher->stopSong();
}

void PianoSongsGame::songFinish() {
    playOn = false;
    playPauseButton->picture = playPausePictures.at(0);
    run(finishingSong());
    songText->text.clear();
}

Routine PianoSongsGame::finishingSong() {
    topMenuPanel->hide();
    co_await seconds(0.5f);
    copy(celebrateParticle);
    for (auto& puppet : fingerPuppetFingers) puppet->onTap();
    play(celebrateSound);
    co_await seconds(2);
    showSongMenu();
}

void PianoSongsGame::makeNote(Vec2 notePosition, float scale, Ref<Object> noteParent, int index) {
    auto note = copyAt(noteTemplate, notePosition + Vec2{0, 15})->get<FallingNote>();
    move(note, notePosition, 1.5f);
    note->setScale(scale);
    fingerPuppetFingers.at(index)->onTap();
    note->object().setParent(noteParent);
    note->destroyAfter(1.9f);
}

// ---- The keys

void PianoSongsGame::sound(int key, float pitch) {
    auto source = pianoKeys.at(key)->allBelow<AudioSource>().at(soundId);
    source->pitch = pitch;
    SoundManager::instance->playOn(source);
}

// ---- The puppets

void PianoSongsGame::changeCharacter() {
    SoundManager::instance->playButtonSound();
    soundId = characterCount;
    voices->select(soundId);
    auto& images = fingerPuppetsData.at(characterCount)->images;
    for (size_t key = 0; key < fingerPuppetFingers.size(); key++)
        fingerPuppetFingers[key]->dress(images, static_cast<int>(key), characterCount == 4);
    characterCount = (characterCount + 1) % static_cast<int>(fingerPuppetsData.size());
    characterIcon->picture = characterIconPictures.at(characterCount);
}

}  // namespace piano_songs
