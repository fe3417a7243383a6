#include "town/space_centre/alien_ship.h"

#include "world/creature.h"
#include "world/world.h"

namespace space_centre {

void AlienStage::refused(Movable& thing) {
    if (auto who = thing.get<Creature>()) who->say("no");
    pushOut(thing);
}

void AlienShipButton::answer() {
    punchScale(&object(), {-0.12f, -0.12f}, 0.3f);
    if (!isBusy()) visit = run(visitStage());
}

void AlienShipButton::heard(const AudioClip& clip) const { World::soundFrom(clip, position()); }

Routine AlienShipButton::visitStage() {
    stage->open(false);
    punch(stage->object().parent(), {0, 0.25f}, 0.6f);
    heard("click");
    heard("saucer-comes");
    auto animator = ship->get<Animator>();
    Vec2 home = ship->localPosition();
    co_await moveLocal(ship, home - Vec2{0, down}, 2);
    animator->play("rock");
    heard("ufo-arrives");
    beam->show();
    co_await seconds(2.5f);

    auto brought = hold->first(), taken = stage->first();
    float each = brought && taken ? 1 : 2;
    if (taken) {
        move(taken, hold->position(), each).ease(Ease::sineIn);
        co_await scaleTo(taken, 0, each);
        if (taken) taken->putInto(*hold);
    } else if (!brought)
        brought = copyAt(randomOf(presents), hold->position())->get<Movable>();
    if (brought) {
        Vec2 from = hold->position();
        brought->putInto(*stage);
        Vec2 full = brought->object().localScale();
        brought->setPosition(from);
        brought->object().setLocalScale(0);
        scaleTo(brought, full, each);
        co_await moveLocal(brought, {}, each).ease(Ease::sineOut);
    }

    beam->hide();
    animator->play("settle");
    heard("ufo-leaves");
    co_await seconds(1);
    stage->open(true);
    co_await moveLocal(ship, home, 2);
}

}  // namespace space_centre
