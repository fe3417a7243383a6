/*
 * Lets a copied note float up while two timers run, one for appearing and one for fading; `show`
 * takes the smaller share, so neither undoes the other.
 */
#include "core/character/rising_note.h"

#include "core/motion/move_object.h"
#include "core/motion/turn_about.h"

void RisingNote::rise(Ref<Object> noteTemplate, Vec2 from, float scale, Ref<Object> parent) {
    auto note = copyAt(noteTemplate, from)->get<RisingNote>();
    note->setScale(scale);
    note->object().setParent(parent);
    // Comes after scale and parent are set, as the goal is reckoned from where the mover is at
    // that moment. With `fadingSeconds` at 1 the note is invisible after 1.2 seconds, before it is
    // destroyed at 1.9.
    note->moveNote(2.5f, 0.2f);
    note->destroyAfter(1.9f);
}

void RisingNote::started() {
    object().getBelow<Sprite>()->picture = randomOf(musicalNotePictures);
    if (randomInt(0, 2) == 0) turnAbout(object());
    // `appeared` is still 0, so the note does not flash up before the timer's first step.
    show();
    number(0, 1, 0.5f, [this](float share) {
        appeared = share;
        show();
    }).ease(Ease::linear);
}

void RisingNote::moveNote(float distance, float startAfterSec) {
    auto mover = object().getBelow<MoveObject>();
    mover->newPosition = mover->position() + Vec2{0, distance};
    mover->setOn(true);
    number(1, 0, fadingSeconds,
           [this](float share) {
               remaining = share;
               show();
           })
        .ease(Ease::linear)
        .after(startAfterSec);
}

/// It may fade away while it is still appearing.
void RisingNote::show() { object().getBelow<Sprite>()->colour = Colour{}.faded(std::min(appeared, remaining)); }

void RisingNote::destroyAfter(float destroyTime) {
    after(destroyTime, [this] { destroy(); });
}
