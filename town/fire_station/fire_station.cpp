#include "town/fire_station/fire_station.h"

#include "engine/touch.h"
#include "world/world.h"

namespace fire_station {

// ---- The mailbox

bool MailBox::wants(const Movable& thing) const { return gameSeconds() >= swallowsUntil && Gulp::wants(thing); }

void MailBox::swallowed(Movable&) {
    swallowsUntil = gameSeconds() + 1.5;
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
        letter->throwOut(World::speedOf({-12, 14}));
    });
}

}  // namespace fire_station
