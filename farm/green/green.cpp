/*
 * Plays the music of the green and makes creatures dance to it. The stage picks a song and a dance
 * tune for whoever arrives, and letSing, called by the microphone, switches between them. The
 * radio sounds from pressed to released, and frame keeps its list of dancers up to date in
 * between. Both hand their own object to playTune and endTune, so that a tune is ended in the name
 * it was started in. The turntable scratches as it is turned.
 */
#include "farm/green/green.h"

#include "world/places.h"
#include "world/world.h"

namespace green {

// ---- The stage

DjStage::DjStage() {
    takes = "Creature";
    does = "dance";
}

void DjStage::came(Movable& who) {
    song = randomOf(songs);
    dance = randomOf(dances);
    sings = false;
    does = "dance";
    Ref<DjStage> stage = this;
    Ref<Movable> singer = &who;
    who.get<Figure>()->talkWhile([stage, singer] { return stage && singer && singer->spot() == stage && stage->sings; });
    // Drops the repeating call of the visitor before, or two of them would run side by side.
    stopCalls();
    if (!World::instance->isQuiet()) play();
    every(1, 2, &DjStage::playWhenHeard);
}

void DjStage::left(Movable&) {
    // Somebody else already stands here, and the tune and the repeating call are now his.
    if (first()) return;
    sings = false;
    stopCalls();
    World::instance->endTune(object());
}

void DjStage::letSing(bool now) {
    auto who = first();
    if (!who || sings == now) return;
    sings = now;
    does = sings ? "singing1" : "dance";  // also after a meal
    who->get<Creature>()->does(does);
    play();
}

void DjStage::play() { World::instance->playTune(sings ? song : dance, &object()); }

/// As soon as somebody comes by, and no other music is there.
void DjStage::playWhenHeard() {
    if (World::loudness(position()) > 0 && !World::instance->isTuneHeard()) play();
}

// ---- The radio

void Radio::pressed() {
    if (!get<Movable>()->hasFinger()) return;  // something was taken off it, and nobody would turn it off
    isPlaying = true;
    World::instance->playTune(randomOf(songs), &object());
    body->play("dance");
    notes->play();
}

bool Radio::joinsIn(const Creature& who) const {
    if (distance(who.position(), position()) > range || who.isCarried() || who.isFalling() || who.isEating()) return false;
    auto spot = who.spot();
    return !spot || (spot->does.empty() && !spot->get<Trampoline>());
}

void Radio::frame() {
    if (!isPlaying) return;
    std::erase_if(dancers, [&](auto& one) {
        if (one && joinsIn(*one)) return false;
        if (one) rest(*one);
        return true;
    });
    for (auto& one : findAll<Creature>()) {
        if (!joinsIn(*one) || std::ranges::count(dancers, one)) continue;
        one->does("dance");
        dancers.push_back(one);
    }
}

/// Who has begun something else goes on with it.
void Radio::rest(Creature& who) {
    if (who.get<Animator>()->state().find("dance") != std::string::npos) who.does("idle");
}

void Radio::released() {
    // Nothing to undo if pressed has turned the touch down.
    if (!std::exchange(isPlaying, false)) return;
    World::instance->endTune(object());
    body->reset();
    notes->stop();
    for (auto& one : dancers)
        if (one) {
            rest(*one);
            one->get<Figure>()->lookAt(&object());
        }
    // Emptying the member here lets a new press within these 2.5 seconds gather its dancers
    // afresh.
    after(2.5f, [all = std::exchange(dancers, {})] {
        for (auto& one : all)
            if (one) one->get<Figure>()->lookAround();
    });
}

// ---- The desk

void Turntable::stepped(float degrees) {
    // Turns either way add up: 20, -20 and 15 degrees make 55, enough for one sound, and the count
    // starts again from zero.
    sinceSound += std::abs(degrees);
    if (!isHeld || sinceSound < 50) return;
    sinceSound = 0;
    World::soundFrom("scratch", position());
}

void Turntable::tapped() {
    Crank::tapped();
    World::soundFrom("scratch", position());
}

}  // namespace green
