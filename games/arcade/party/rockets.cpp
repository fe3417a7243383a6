#include "games/arcade/party/rockets.h"

#include "core/sound_manager/sound_manager.h"

void Rocket::pressed() {
    if (!isComputers) explode();
}

void Rocket::explode() {
    auto& launcher = *object().getAbove<RocketLauncher>();
    play(randomOf(launcher.burstSounds), {.overlaps = true});
    flare();
    onBurst(this);
}

void Rocket::flare() {
    burst = copyAt(burstTemplate, position(), &object().getAbove<RocketLauncher>()->object());
    if (!isSpecial)
        for (auto& sparks : burst->allBelow<Particles>()) sparks->tints = {colour};
    hide();
}

Ref<Rocket> RocketLauncher::launch(int colours, Vec2 start, Vec2 end) {
    play(randomOf(launchSounds), {.overlaps = true});
    auto holder = copyAt(rocketTemplate, start, this);
    holder->setTurn((end - start).angle() - 90);

    auto rocket = holder->child(0)->get<Rocket>();
    rocket->side = colours;
    paint(*rocket, colours * kinds + randomInt(0, kinds));
    constexpr int most = 500;  // the water and all that stands in it lie in front
    shiftOrder(holder, order);
    order = order % most + 1;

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
        rocket.burstTemplate = specialBurst;
        trail->tints = gradient;
    } else {
        rocket.colour = trailColours.at(kind);
        rocket.burstTemplate = randomOf(fireworks);
        trail->tints = {rocket.colour};
    }
}
