#include "games/arcade/party/rockets.h"

#include "core/sound_manager/sound_manager.h"

void Rocket::pressed() { isComputer ? onRefused(this) : fireWorkBlast(); }

void Rocket::fireWorkBlast() {
    auto& launcher = *object().getAbove<RocketLauncher>();
    play(randomOf(launcher.rocketBlast), {.overlaps = true});
    flare();
    onBlast(this);
}

void Rocket::flare() {
    burst = copyAt(blastTemplate, position(), &object().getAbove<RocketLauncher>()->object());
    if (!isSpecial)
        for (auto& sparks : burst->allBelow<Particles>()) sparks->tints = {blastColour};
    hide();
}

Ref<Rocket> RocketLauncher::rocketSpawn(int colours, Vec2 start, Vec2 end) {
    play(randomOf(rocketLaunch), {.overlaps = true});
    auto holder = copyAt(rocketTemplate, start, this);
    holder->setTurn((end - start).angle() - 90);

    auto rocket = holder->child(0)->get<Rocket>();
    rocket->rocketId = colours;
    paint(*rocket, colours * kinds + randomInt(0, kinds));
    shiftOrder(holder, layerOrder++);

    auto mover = rocket->get<MoveObject>();
    mover->newPosition = end;
    mover->speed = randomFloat(0.9f, 2.4f);
    mover->startAgain();
    return rocket;
}

void RocketLauncher::paint(Rocket& rocket, int kind) {
    auto trail = rocket.object().child("Trail")->get<Particles>();
    rocket.get<Sprite>()->picture = rocketPictures.at(kind);
    rocket.isSpecial = kind % kinds == kinds - 1;
    if (rocket.isSpecial) {
        rocket.object().setLocalScale(1.35f);
        rocket.blastTemplate = specialBlast;
        trail->tints = gradient;
    } else {
        rocket.blastColour = trailColours.at(kind);
        rocket.blastTemplate = randomOf(fireworks);
        trail->tints = {rocket.blastColour};
    }
}
