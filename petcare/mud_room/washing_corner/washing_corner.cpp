/*
 * Runs the shower, the soap, the toilet and the arrow that leads to them. Wheels and the shower's
 * own switch all go through `WallShower::turn`, which sets `runs`; `frame` compares that with
 * where the pets stand and keeps the list `wet`. Each pet that joins the list gets a `wash`
 * routine, which goes on until the pet is off the list again. Foam from the soap counts there as
 * something to wash off, just like mud.
 */
#include "petcare/mud_room/washing_corner/washing_corner.h"

#include "core/helpers/draw.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/touch.h"
#include "world/world.h"

namespace washing_corner {

using mud_room::MudPet;

// ---- The shower

void WallShower::turn(Water to) {
    // Only the hot wheel's turn clears this again, which is enough because both wheels take one
    // second.
    if (std::exchange(isTurning, true)) return;
    // The same water twice means off: hot while it runs hot gives off, cold while it runs hot
    // gives cold. `toggle` uses this by passing what runs already.
    runs = runs == to ? Water::off : to;
    turnTo(hotWheel, runs == Water::hot ? -150 : 0, 1).ease(Ease::quadOut).then([this] { isTurning = false; });
    turnTo(coldWheel, runs == Water::cold ? 150 : 0, 1).ease(Ease::quadOut);
    bool isOn = runs != Water::off;
    for (auto& one : jet) isOn ? one->play() : one->stop();
    for (auto& one : steam) runs == Water::hot ? one->play() : one->stop();
    World::endLoop("water", object());
    if (isOn) World::loop("water", object());
    if (runs == Water::hot) {
        fog->hide();
        fog->show();
    }
}

bool WallShower::isBelow(const MudPet& pet) const {
    Vec2 way = pet.position() - position();
    // With a width of 3.2 a pet counts up to 1.6 to either side.
    return std::abs(way.x) < width / 2 && way.y < 0 && !pet.isFalling();
}

void WallShower::frame() {
    bool isOn = runs != Water::off;
    // The list is emptied and built again from those who still stand in the water. The others end
    // their reaction here, and pets that no longer exist drop out.
    for (auto& pet : std::exchange(wet, {})) {
        if (pet && isOn && isBelow(*pet)) {
            wet.push_back(pet);
            if (pet->isFree()) pet->beginReaction("wash");
        } else if (pet) {
            pet->endReaction("wash");
        }
    }
    if (isOn)
        for (auto& pet : findAll<MudPet>())
            if (isBelow(*pet) && std::ranges::find(wet, pet) == wet.end()) {
                // On the list first, since `wash` stops as soon as its pet is not there. The
                // reaction begins with the next frame, in the loop above.
                wet.push_back(pet);
                run(wash(pet));
            }
    bool isSplashing = spray->isPlaying();
    if (wet.empty()) return spray->stop();
    spray->object().setPosition(wet.front()->position() + Vec2{0, 2.5f});
    if (!isSplashing) spray->play();
}

/// All is off after two seconds, and what the soap leaves on it meanwhile after two more.
Routine WallShower::wash(Ref<MudPet> pet) {
    auto isWet = [this, pet] { return std::ranges::find(wet, pet) != wet.end(); };
    while (pet && isWet()) {
        // Asked before the washing starts, so that a pet that was clean all along gets no sparkle
        // every two seconds.
        bool wasDirty = pet->isDirty() || pet->isFoamy();
        pet->wash(2);
        co_await seconds(2);
        // During the wait the pet may have gone or stepped out, so all is asked again; `continue`
        // leads back to the loop's condition, which then ends the routine.
        if (!pet || !isWet() || !wasDirty || pet->isDirty()) continue;
        World::soundFrom("sparkle", position());
        World::effectAt(objectTemplate("core/effects/success"), pet->position() + Vec2{0, 1.4f});
        pet->say("happy");
    }
}

/// Also while the wheels still turn.
void ShowerWheel::answer() {
    World::soundFrom("squeak", position());
    punchScale(this, {0.12f, 0.12f}, 0.3f);
    shower->turn(isHot ? WallShower::Water::hot : WallShower::Water::cold);
}

// ---- Soap

void Soap::started() { bar->colour = colours.at(0); }

void Soap::released() {
    PetTool::released();
    // Drawn at release, so the foam of one rub has one colour, and the bar already shows the next
    // one.
    next = drawOther(int(colours.size()), {int(next)});
    bar->colour = colours[next];
    punchScale(bar, {0.2f, 0.2f}, 0.4f);
}

void Soap::touches(Object& thing) {
    constexpr float reach = 0.55f;
    if (auto pet = thing.get<MudPet>()) pet->lather(get<Movable>()->middle(), reach, bar->colour);
    PetTool::touches(thing);
}

// ---- The toilet

Toilet::Toilet() {
    takes = "Person";
    pose = Pose::sit;
}

void Toilet::came(Movable& thing) {
    if (World::instance->isQuiet()) return;
    if (auto pet = thing.get<MudPet>()) pet->react("potty");
    after(1.6f, [this] {
        // Whoever sat down may have got up in these 1.6 seconds.
        if (first()) World::soundFrom("little-toot", position());
    });
}

void Toilet::flush() {
    World::soundFrom("toilet-flush", position());
    swirl->play();
    if (auto who = first() ? first()->get<MudPet>() : nullptr) {
        who->react("giggle");
        who->say("surprised");
    }
}

// ---- The way here

void Invitation::started() { home = arrow->position(); }

void Invitation::frame() {
    // The frame in which a pet arrives still runs to its end and hides the arrow; after that
    // nothing here shows it again.
    if (isAccepted) return;
    auto held = draggedObject();
    wasTouched |= held && held->get<MudPet>();
    for (auto& pet : findAll<MudPet>()) isAccepted |= std::abs(pet->position().x - position().x) < range;
    constexpr float margin = 0.5f, overHeads = 2.1f;
    Rect view = mainCamera()->view();
    bool isLeft = home.x < view.min.x + margin;
    bool isRight = home.x > view.max.x - margin;
    bool isSeen = !isLeft && !isRight;
    arrow->setShown(wasTouched && !isAccepted);
    // With a view from 0 to 10 and a home at -3, the arrow stands at 0.5, at the height of
    // `overHeads`, and is turned by -90. `home` is kept apart because this moves the arrow itself.
    arrow->setPosition({isSeen ? home.x : isLeft ? view.min.x + margin : view.max.x - margin, isSeen ? home.y : overHeads});
    arrow->setTurn(isSeen ? 0 : isLeft ? -90 : 90);
}

}  // namespace washing_corner
