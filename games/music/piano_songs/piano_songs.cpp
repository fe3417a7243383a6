#include "games/music/piano_songs/piano_songs.h"

#include "core/game_manager/game_manager.h"
#include "core/localization/localized_texts.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace piano_songs {

namespace {

/// The picture takes the room of the title, too.
void fillCard(Ref<Object> picture) {
    constexpr float larger = 1.3f, middle = 0.13f;
    Vec2 place = picture->get<Visual>()->bounds().middle() - picture->position();
    picture->setLocalScale(larger);
    picture->setLocalPosition(Vec2{0, middle} - place * larger);
}

}  // namespace

/// Titles are for those who speak English.
void PianoSongsGame::created() {
    bar->hide();
    if (GameManager::instance->gameData.language == static_cast<int>(Language::english)) return;
    title->object().hide();
    for (auto& card : songs->content->children()) {
        titleOf(card)->object().hide();
        fillCard(card->child(0));
    }
}

void PianoSongsGame::started() {
    teacher = get<SongTeacher>();
    run(begin());
}

Routine PianoSongsGame::begin() {
    changePuppets();  // the first ones come with a click, too
    SoundManager::instance->stopMusic();
    co_await seconds(0.2f);
    lockKeys(menu->isShown());
    run(showWholeList());
}

// ---- The menu

/// Once, unless the child already touches it.
Routine PianoSongsGame::showWholeList() {
    co_await seconds(0.5f);
    constexpr float wayToTheLast = 25.5f;
    float first = songs->place();
    co_await scrollTo(first - wayToTheLast, 2);
    co_await scrollTo(first, 0.5f);
}

Tween PianoSongsGame::scrollTo(float place, float seconds) {
    return number(songs->place(), place, seconds, [this](float at) {
        isListTouched |= songs->isTouched();
        if (!isListTouched) songs->setPlace(at);
    });
}

void PianoSongsGame::selectSong(int number) {
    playClick();
    title->text = titleOf(songs->content->child("Song" + std::to_string(number)))->text;
    setPlaying(false);
    lockKeys(false);
    menu->hide();
    bar->show();
    teacher->startSong(number);
}

void PianoSongsGame::showMenu() {
    passOverQuickTaps();  // the child may still be playing
    playClick();
    lockKeys(true);
    menu->show();
    bar->hide();
    teacher->reset();
}

// ---- The song

void PianoSongsGame::setPlaying(bool plays) {
    isPlaying = plays;
    playSign->picture = playPictures.at(plays);
}

void PianoSongsGame::lockKeys(bool areLocked) {
    still.reset();
    if (areLocked) still.emplace(GameManager::instance->worldLock);
}

void PianoSongsGame::playOrPause() {
    playClick();
    setPlaying(!isPlaying);
    lockKeys(isPlaying);
    isPlaying ? teacher->playSong() : teacher->stopSong();
}

void PianoSongsGame::endSong() {
    setPlaying(false);
    title->text.clear();
    run(celebrate());
}

Routine PianoSongsGame::celebrate() {
    bar->hide();
    co_await seconds(0.5f);
    copy(confetti);
    for (auto& puppet : puppets) puppet->sing();
    play(fanfare);
    co_await seconds(2);
    showMenu();
}

// ---- The keys

void PianoSongsGame::sound(int key, float pitch) {
    auto source = teacher->keys.at(key)->get<AudioSource>();
    source->pitch = pitch;
    SoundManager::instance->playOn(source, scales.at(voices->chosen).notes.at(key));
}

// ---- The puppets

void PianoSongsGame::changePuppets() {
    playClick();
    voices->select(nextCostume);
    for (size_t key = 0; key < puppets.size(); key++) puppets[key]->dress(*costumes.at(nextCostume), static_cast<int>(key));
    nextCostume = (nextCostume + 1) % static_cast<int>(costumes.size());
    nextHead->picture = costumes[nextCostume]->head;
}

}  // namespace piano_songs
