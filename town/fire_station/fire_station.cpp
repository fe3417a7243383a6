#include "town/fire_station/fire_station.h"

#include "core/scene_components/taps.h"
#include "world/world.h"

namespace fire_station {

// ---- The mailbox

bool MailBox::wants(const Movable& thing) const { return gameSeconds() >= swallowsUntil && Gulp::wants(thing); }

void MailBox::swallowed(Movable& letter) {
    swallowsUntil = gameSeconds() + 1.5;
    letter.setPosition(letterImage->position());
    get<Animator>()->play("mailbox");
    World::soundFrom("gulp", position());
}

void MailBox::released() {
    if (!isTap() || gameSeconds() < throwsUntil) return;
    throwsUntil = gameSeconds() + 2;
    get<Animator>()->play("mailboxout");
    auto next = randomOf(letterList);
    letterImage->picture = next->get<Sprite>()->picture;
    after(0.5f, [this, next] {
        World::soundFrom("pop", position());
        auto letter = copyAt(next, position() + Vec2{-0.2f, 1.2f})->get<Movable>();
        letters.add(letter);
        letter->throwOut(World::speedOf({-randomFloat(4, 16), 14}), Aim::thatSide);
    });
}

}  // namespace fire_station
