#include "core/example/apple_baskets/apple_baskets.h"

#include "core/drag/joins_in.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"

namespace apple_baskets {

void Apple::created() {
    Drag::created();
    home = object().localPosition();
}

/// A row that moves takes its place along.
void Apple::frame() {
    defaultPosition = object().parent()->world()(home);
    Drag::frame();
}

void Apple::released() {
    if (isLetGo())
        if (auto basket = firstUnder<Basket>([&](auto& one) { return one.colour == colour; })) {
            accept();
            run(landIn(basket));
        }
    Drag::released();
}

Routine Apple::landIn(Ref<Basket> basket) {
    int number = basket->apples++;
    Vec2 place{static_cast<float>(number % 3 - 1) * 0.7f, 1.9f + static_cast<float>(number / 3) * 0.6f};
    scaleTo(this, 0.7f * object().localScale(), 0.3f);
    co_await jump(this, basket->position() + place, 1, 1, 0.3f);
    object().setParent(basket);
    AppleBaskets::instance->appleLanded();
    remove();  // it is no longer to be carried, but still seen
}

void AppleBaskets::started() {
    beginGame();
    showHint(findObject("Apple"), findObject("RedBasket"));
}

/// What the hand shows a child that stands still.
HelpingHand::Move AppleBaskets::nextMove() {
    for (auto& apple : findAll<Apple>())
        for (auto& basket : findAll<Basket>())
            if (!apple->isDropped && apple->colour == basket->colour) return {apple, basket};
    return {};
}

void AppleBaskets::appleLanded() {
    play(crunch, {.overlaps = true});
    if (!countDrop(roundCount < 2 ? 6 : 3)) return;
    Journey::getAllOn(static_cast<float>(roundCount) / 3);  // the sun goes down
    scaleTo(worm, 2 + 0.4f * static_cast<float>(roundCount), 0.6f);
    if (roundCount < 3)
        rounds[roundCount]->show();
    else
        run(eatPie());
}

/// What the child has made is used: with each touch all bite.
Routine AppleBaskets::eatPie() {
    co_await seconds(0.5f);
    for (auto& basket : findAll<Basket>()) jump(basket, pie->position(), 1.5f, 1, 0.5f).then([basket] { basket->hide(); });
    co_await seconds(0.5f);
    copyAt(objectTemplate("core/effects/puff"), pie->position());
    pie->show();
    JoinsIn::call();
    co_await seconds(0.8f);
    co_await pie->feed(friends);
    gameOver();
}

}  // namespace apple_baskets
