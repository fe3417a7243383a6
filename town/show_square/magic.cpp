#include "town/show_square/magic.h"

#include "world/creature.h"
#include "world/world.h"

namespace show_square {

// ---- The hat

void MagicHat::released() {
    if (!isTap()) return;
    punchScale(object().parent(), {-0.1f, 0.15f}, 0.4f);
    if (!giveBack()) World::soundFrom("boing-low", position());
}

void MagicHat::callRabbit() {
    if (!isBusy()) trick = run(showRabbit());
}

Routine MagicHat::showRabbit() {
    Vec2 down = rabbit->localPosition();
    rabbit->show();
    World::soundFrom("slide-whistle-up", position());
    co_await moveLocal(rabbit, down + Vec2{0, 1.5f}, 0.5f).ease(Ease::backOut);
    rabbit->get<Animator>()->play("happy");
    co_await seconds(1.6f);
    co_await moveLocal(rabbit, down, 0.5f);
    rabbit->hide();
}

void MagicWand::answer() {
    get<Animator>()->play("WAND");
    World::soundFrom("wand", position());
    after(1.5f, [this] { magicHat->callRabbit(); });
}

// ---- The magic room

void MagicRoom::came(Movable& person) {
    if (!World::instance->isQuiet()) spell = run(resize(&person));
}

void MagicRoom::left(Movable&) {
    if (first()) return;
    spell.stop();
    curtain->keepShut(false);
    light->hide();
}

Routine MagicRoom::resize(Ref<Movable> person) {
    float full = objectTemplate("world/person")->localScale().x, small = full * 0.8f;
    co_await seconds(0.5f);
    curtain->keepShut(true);
    co_await seconds(0.5f);
    light->show();
    World::soundFrom("sparkle", position());
    person->setOwnSize(person->ownSize() < full ? full : small);
    co_await seconds(1.1f);
    light->hide();
    curtain->keepShut(false);
    curtain->setOpen(true);
    if (auto creature = person->get<Creature>()) {
        creature->does("excited");
        creature->say("surprised");
    }
}

}  // namespace show_square
