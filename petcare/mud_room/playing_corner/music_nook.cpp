#include "petcare/mud_room/playing_corner/music_nook.h"

#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/while.h"
#include "world/world.h"

namespace playing_corner {

using mud_room::MudPet;

// ---- The microphone

Routine SongMicrophone::missing(Vec2 speed) {
    if (!std::exchange(goesHome, false)) {
        for (auto& touched : collidersAt(middle()))
            if (auto pet = touched->get<MudPet>(); pet && !pet->isSleeping()) {
                sing(*pet);
                co_return;
            }
        co_return co_await run(fall(speed));
    }
    co_await run(Tool::missing(speed));
}

void SongMicrophone::sing(MudPet& pet) {
    for (auto& spot : pet.spots())
        if (spot->get<Hand>()) {
            if (auto held = spot->first()) spot->pushOut(*held);
            putInto(*spot);
        }
    singer = &pet;
    auto& song = songs[next++ % songs.size()];
    left = song.length();
    pet.beginReaction("singing");
    World::instance->playTune(song, &object());
}

void SongMicrophone::frame() {
    if (!singer) return;
    left -= frameLength;
    if (left > 0 && singer->reaction() == "singing" && World::instance->isTuneOf(object())) return;
    end();
    goesHome = true;
    letGo();
}

void SongMicrophone::end() {
    auto pet = std::exchange(singer, nullptr);
    if (!pet) return;
    pet->endReaction("singing");
    World::instance->endTune(object());
}

void SongMicrophone::moved() {
    if (isCarried()) end();
    Tool::moved();
}

void SongMicrophone::tapped() {
    World::soundFrom("train-squeals", position());
    if (spot()) {
        punchScale(&object(), object().localScale() * 0.2f, 0.4f);
        return;
    }
    goesHome = true;
    letGo();
}

// ---- The radio

void DanceRadio::turn(bool on) {
    if (plays == on) return;
    plays = on;
    if (on) {
        World::instance->playTune(song, &object());
        body->play("dance");
        notes->play();
        return;
    }
    if (World::instance) World::instance->endTune(object());
    body->reset();
    notes->stop();
    for (auto& pet : std::exchange(dancers, {}))
        if (pet) pet->endReaction("dancing");
}

bool DanceRadio::isNear(const MudPet& pet) const {
    constexpr float reach = 3;
    return distance(pet.middle(), middle()) < reach;  // also on its head
}

void DanceRadio::frame() {
    if (!plays) return;
    if (!World::instance->isTuneOf(object())) return turn(false);
    std::erase_if(dancers, [&](auto& pet) {
        if (pet && isNear(*pet) && pet->reaction() == "dancing") return false;
        if (pet) pet->endReaction("dancing");
        return true;
    });
    for (auto& pet : findAll<MudPet>())
        if (isNear(*pet) && (pet->isFree() || (pet->spot() && !pet->isBusy()))) {
            pet->beginReaction("dancing");
            dancers.push_back(pet);
        }
}

// ---- The small window

constexpr Vec2 shown{0, 2.25f};  // of Dovar, from where he hides

ThrowWindow::ThrowWindow() {
    refuses = "Creature, Food, Tool";
    isOpen = false;
}

void ThrowWindow::started() {
    hidden = dovar->localPosition();
    Spot::started();
}

void ThrowWindow::opened() {
    if (isOpen && !isThrowing && !peeping.isRunning() && !World::instance->isQuiet()) peeping = run(peep());
}

/// Somebody out there would like to play.
Routine ThrowWindow::peep() {
    co_await seconds(0.5f);
    dovar->get<Animator>()->play("wave");
    co_await moveLocal(dovar, hidden + shown, 0.4f).ease(Ease::backOut);
    World::soundFrom("chuckle", position());
    co_await seconds(1.4f);
    co_await moveLocal(dovar, hidden, 0.4f).ease(Ease::quadIn);
    dovar->get<Animator>()->reset();
}

void ThrowWindow::refused(Movable&) {
    if (isOpen) return;
    World::soundFrom("rattle", position());
    shake(flap, {0.06f, 0}, 0.3f);
}

void ThrowWindow::came(Movable& thing) { run(throwBack(&thing)); }

Routine ThrowWindow::throwBack(Ref<Movable> thing) {
    constexpr float below = -2.6f;
    While throwing(isThrowing);
    flap->get<Collider>()->setOn(false);
    open(isOpen);
    auto figure = dovar->get<Animator>();
    peeping.stop();
    moveLocal(dovar, hidden, 0.3f);
    World::soundFrom("slide-whistle-down", position());
    co_await moveLocal(thing, {0, below}, 0.5f).ease(Ease::quadIn);
    World::soundFrom("bat-bonk", position());
    co_await seconds(0.6f);
    World::soundFrom("uh-oh", position());
    figure->play("throw");
    if (thing) moveLocal(thing, {0.45f, 0.35f}, 0.5f).ease(Ease::backOut);
    co_await moveLocal(dovar, hidden + shown, 0.5f).ease(Ease::backOut);
    co_await seconds(0.9f);
    if (thing && thing->spot() == this) {
        World::soundFrom("whoosh", position());
        thing->throwOut({3.6f, 3});
    }
    figure->play("happy");
    co_await seconds(1.2f);
    co_await moveLocal(dovar, hidden, 0.4f).ease(Ease::quadIn);
    figure->reset();
    flap->get<Collider>()->setOn(true);
}

// ---- The door

void PetDoor::frame() {
    constexpr float wait = 1.6f;
    Rect area = get<Collider>()->bounds();
    bool isNeeded = bool(first());
    for (auto& pet : findAll<MudPet>()) isNeeded |= pet->isCarried() && area.holds(pet->middle());
    if (isNeeded) door->setOpen(true);
    sinceSomebody = isNeeded || !door->isOpen ? 0 : sinceSomebody + frameLength;
    if (sinceSomebody > wait) door->setOpen(false);
}

}  // namespace playing_corner
