/*
 * Sends stars across the camera's view, one every 0.8 seconds, until `end` clears `isSending` and
 * lets those under way shrink. A pressed star leaves its course, is counted at its `sender` and
 * jumps to the catcher.
 */
#include "core/effects/passing_stars.h"

#include "core/drag/onlooker.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

constexpr float onTheWay = 5;  // seconds

void PassingStars::begin() {
    if (!std::exchange(isSending, true)) run(send());
}

void PassingStars::end() {
    isSending = false;
    for (auto& star : findAll<PassingStar>()) star->leave();
}

/// They belong to the camera, which may travel itself. None passes below the back button, which a finger that hunts them would
/// hit.
Routine PassingStars::send() {
    while (isSending) {
        Vec2 half = mainCamera()->view().size() / 2;
        Vec2 from = comeFromRight ? Vec2{half.x + 1, randomFloat(-2, 2.2f)} : Vec2{randomFloat(-3.6f, 2.2f), half.y + 1};
        auto star = copyAt(objectTemplate("core/effects/passing_star"), mainCamera()->position() + from, mainCamera());
        star->get<PassingStar>()->sender = this;
        // With a half width of 8 a star from the right starts at 9, and its way of -18 takes it to
        // -9, out of view on the other side.
        star->get<PassingStar>()->pass(comeFromRight ? Vec2{-2 * from.x, 0} : Vec2{0, -2 * from.y});
        co_await seconds(0.8f);
    }
}

void PassingStar::pass(Vec2 way) {
    turnBy(this, randomFloat(-40, 40), onTheWay).ease(Ease::linear);
    moveLocal(this, object().localPosition() + way, onTheWay).ease(Ease::linear).then([this] { destroy(); });
}

void PassingStar::leave() {
    get<Collider>()->setOn(false);
    scaleTo(this, 0, 0.4f).then([this] { destroy(); });
}

void PassingStar::pressed() {
    get<Collider>()->setOn(false);
    // Ends the crossing too, which would otherwise destroy the star at its end, perhaps in the
    // middle of the jump.
    motion::stopAll(this);
    play(caught, {.overlaps = true});
    sender->caught++;
    auto catcher = sender->catcher;
    jump(this, catcher->position() + Vec2{0, 1.5f}, 1, 1, 0.5f).then([this, catcher] {
        copyAt(objectTemplate("core/effects/success"), position());
        if (auto watching = catcher->getBelow<Onlooker>()) watching->cheer();
        destroy();
    });
}
