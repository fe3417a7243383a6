/*
 * Lets one animal at a time sing the keys, and changes singers and voices. enter() sets up
 * everything that depends on the current singer, and callNext() clears up after the old one before
 * calling it. Each key reaches perform(), which turns the singer's eyes and restarts the dance.
 */
#include "games/music/piano/piano.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace piano {

void PianoGame::started() {
    beginGame();
    letEachFingerHold();
    enter(randomInt(0, static_cast<int>(singers.size())));
}

void PianoGame::enter(int index) {
    current = index;
    singer()->show();
    singer()->get<Figure>()->talkWhile([this] { return isSinging(); });
    piano->picture = singer()->piano;
    for (size_t i = 0; i < keys.size(); i++) keys[i]->object().child("Mark")->get<Sprite>()->picture = singer()->marks.at(i);
    // Wraps around, so the last singer's button shows the first one's head.
    nextHead->picture = singers.at((index + 1) % singers.size())->head;
    // A new animal starts with its own voice, even if the one before had borrowed the instrument.
    // This reads singer(), so current must be set by then.
    borrowInstrument(false);
}

void PianoGame::callNext() {
    dancing.stop();
    // Resting and hiding act on singer() and must come before enter() changes who that is.
    rest();
    // A tone still sounding would make the next animal move its mouth.
    for (auto& key : keys) SoundManager::instance->stopSound(key);
    singer()->hide();
    enter((current + 1) % static_cast<int>(singers.size()));
}

void PianoGame::borrowInstrument(bool borrows) {
    isBorrowing = borrows;
    auto& clips = borrows ? instrument : singer()->voice;
    for (size_t i = 0; i < keys.size(); i++) keys[i]->clip = clips.notes.at(i);
    // The picture shows what the button offers: index 0, the instrument, while the own voice is
    // heard, and index 1, the voice, while borrowing.
    voiceSign->picture = voicePictures.at(borrows);
}

/// Its mouth moves with its own voice alone.
bool PianoGame::isSinging() const { return !isBorrowing && std::ranges::any_of(keys, &AudioSource::isPlaying); }

/// Each animal waits for its first key.
HelpingHand::Move PianoGame::nextMove() { return singer()->hasSung ? HelpingHand::Move{} : HelpingHand::Move{keys.at(2)}; }

void PianoGame::perform(Vec2 key) {
    singer()->hasSung = true;
    lookAt(key);
    // Each key starts the 1.5 seconds anew, so the dance ends only after a pause in playing.
    dancing.stop();
    dancing = run(dance());
}

void PianoGame::lookAt(Vec2 key) {
    constexpr float degree = std::numbers::pi_v<float> / 180;
    auto figure = singer()->get<Figure>();
    Vec2 eyes = figure->point("head"), way = key - eyes;
    // Keeps the gaze downwards: straight down is -90 degrees, while a key at -20 is looked at as
    // if it were at -60.
    float angle = std::clamp(std::atan2(way.y, way.x), -130 * degree, -60 * degree);
    figure->lookAt(eyes + Vec2{std::cos(angle), std::sin(angle)} * 4);
}

Routine PianoGame::dance() {
    singer()->get<Animator>()->play("default");
    for (auto& listener : listeners) listener->play("dance");
    co_await seconds(1.5f);
    rest();
}

void PianoGame::rest() {
    singer()->get<Animator>()->reset();
    singer()->get<Figure>()->lookAround();
    for (auto& listener : listeners) listener->reset();
}

}  // namespace piano
