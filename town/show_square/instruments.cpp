#include "town/show_square/instruments.h"

#include "core/character/rising_note.h"
#include "core/helpers/draw.h"
#include "world/props.h"
#include "world/world.h"

namespace show_square {

namespace {
void raiseNote(Vec2 from) { RisingNote::rise(objectTemplate("core/character/note"), from); }
}  // namespace

// ---- Drums

void Drum::pressed() {
    if (!isPlaying) raiseNote(position() + Vec2{0, 1.2f});
    if (band) return setPlaying(!isPlaying);
    get<Animator>()->play("tap");
    World::effectAt(objectTemplate("core/effects/pop"), position() + Vec2{0, 1});
    World::soundFrom(audioClip, position());
}

void Drum::setPlaying(bool plays) {
    isPlaying = plays;
    stopCalls();
    if (!plays) {
        band->leave(audioClip);
        return get<Animator>()->reset();
    }
    band->join(audioClip);
    band->lead(get<Animator>(), "beat");
    every(0.5f, 0.5f, &Drum::listen);
}

/// Nobody drums for a child that has gone away.
void Drum::listen() {
    if (World::loudness(position()) <= 0) setPlaying(false);
}

// ---- The guitar

void Guitar::playKey(Key key) {
    World::soundFrom(key->get<GuitarString>()->sound, key->position());
    swing(key, 0.06f);
    raiseNote(touchedPlace(key));
}

// ---- The piano

void PianoKey::pressed() {
    World::soundFrom(sound, position());
    tapHint->show();
    raiseNote(position() + Vec2{0, 0.6f});
}

void PianoKey::released() { tapHint->hide(); }

// ---- The organ

void OrganPipe::answer() {
    changeHeight();
    World::soundFrom(sounds.at(height - minScale), position());
    raiseNote(top->position() + Vec2{0, 0.6f});
}

void OrganPipe::changeHeight() {
    height = minScale + drawOther(maxScale - minScale, {height - minScale});
    float withHead = static_cast<float>(height) + 1;
    get<Box>()->size = Vec2{1.5f, withHead};
    get<Box>()->offset = Vec2{0, withHead / 2};
    motion::stopAll(pipe);
    motion::stopAll(top);
    scaleTo(pipe, Vec2{1, static_cast<float>(height)}, 0.5f).ease(Ease::backOut);
    moveLocal(top, {0, static_cast<float>(height)}, 0.5f).ease(Ease::backOut);
}

void RainbowPillar::answer() {
    motion::finishAll(&object());
    punchScale(&object(), {0, 0.3f}, 0.5f);
    World::soundFrom(soundOnTap, position());
}

// ---- The microphone

void StageMicrophone::answer() {
    if (std::exchange(isSinging, true)) return showBusy(*this);
    get<Animator>()->play("sing");
    auto& song = randomOf(audioClips);
    World::instance->playTune(song, &object());
    every(0.5f, 1.6f, [this] { raiseNote(position() + Vec2{randomFloat(-0.5f, 0.5f), 1.6f}); });
    constexpr float end = 0.1f;  // before which it stops, or it would begin anew
    after(song.length() - end, [this] {
        stopCalls();
        isSinging = false;
        get<Animator>()->reset();
        World::instance->endTune(object());
    });
}

}  // namespace show_square
