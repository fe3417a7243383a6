#include "petcare/mud_room/dressing_corner/dressing_corner.h"

#include "engine/animator.h"
#include "engine/touch.h"
#include "engine/while.h"
#include "petcare/closet/closet.h"
#include "petcare/mud_room/mud_pet.h"
#include "world/world.h"

namespace dressing_corner {

using mud_room::MudPet;

// ---- Curtains

Tween PullCurtain::pull(bool open, float seconds) {
    isHeld = false;
    World::soundFrom("whoosh", position());
    return scaleTo(this, Vec2{1, open ? rolledUp : 1}, seconds).ease(Ease::sineInOut);
}

void PullCurtain::pressed() {
    if (isSecret || motion::isAnyRunning(&object())) return;  // a cord moves it
    isHeld = true;
    World::soundFrom("click", position());
    grip = position().y - share() * length - touchingFinger().position().y;
}

void PullCurtain::dragged() {
    if (!isHeld) return;
    float hem = touchingFinger().position().y + grip;
    object().setLocalScale({1, std::clamp((position().y - hem) / length, rolledUp, 1.f)});
}

void PullCurtain::released() {
    if (std::exchange(isHeld, false)) World::soundFrom("click", position());
}

// ---- The booth

void DressingBooth::pull() {
    if (!isOpen) return;
    curtain->hangsOpen() ? void(run(change())) : void(curtain->pull(true, 0.8f));
}

/// Right before the curtain it would look as if it were the one who changes.
void DressingBooth::refused(Movable& thing) {
    if (isFor(thing)) thing.throwOut({3, 3});
}

/// Only the feet are seen, and they have a lot to do.
Routine DressingBooth::change() {
    While secret(curtain->isSecret);
    open(false);
    co_await curtain->pull(false, 0.8f);
    auto who = first() ? first()->get<MudPet>() : nullptr;
    if (who) {
        who->beginReaction("changing");
        World::soundFrom("bag-rustles", position());
        co_await seconds(2);
        World::soundFrom("new-costume", position());
        glitter->play();
        who->endReaction("changing");
        int costumes = static_cast<int>(Closet::get().costumes.size());
        who->dressUp(next++ % costumes);
    } else {
        World::soundFrom("hmm", position());
        co_await seconds(0.6f);
    }
    co_await curtain->pull(true, 0.7f);
    open(true);
    if (who) who->strikePose();
}

// ---- Zaz

void HidingZaz::pull() {
    bool opens = !curtain->hangsOpen();
    curtain->pull(opens, 0.5f);
    if (opens && randomInt(0, 4) == 0) run(greet());
}

Routine HidingZaz::greet() {
    co_await seconds(0.6f);
    if (isHidden) co_return;
    zaz->get<Animator>()->play("wave");
    World::soundFrom("zaz-hello", position());
}

void HidingZaz::beTickled() {
    auto animator = zaz->get<Animator>();
    if (isHidden || animator->state() == "giggle") return;
    animator->play("giggle");
    World::soundFrom("zaz-laugh", position());
}

void HidingZaz::answer() {
    if (!isHidden) run(hide());
}

Routine HidingZaz::hide() {
    While hidden(isHidden);
    Vec2 home = zaz->localPosition();
    World::soundFrom("peekaboo", position());
    zaz->get<Animator>()->play("scared");
    co_await move(zaz, zaz->position() - Vec2{0, 1.7f}, 0.25f).ease(Ease::backIn);
    co_await seconds(1.2f);
    co_await move(zaz, zaz->position() + Vec2{0, 0.75f}, 0.5f);
    co_await seconds(0.8f);
    World::soundFrom("zaz-laugh", position());
    zaz->get<Animator>()->play("giggle");
    co_await move(zaz, zaz->position() + Vec2{0, 0.95f}, 0.3f).ease(Ease::backOut);
    zaz->setLocalPosition(home);
}

}  // namespace dressing_corner
