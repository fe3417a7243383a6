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
    Vec2 place{static_cast<float>(number % 3 - 1) * 0.6f, 1.5f + static_cast<float>(number / 3) * 0.3f};
    scaleTo(this, 0.6f * object().localScale(), 0.3f);
    co_await jump(this, basket->position() + place, 1, 1, 0.3f);
    object().setParent(basket);
    AppleBaskets::instance->appleLanded();
    remove();  // it is no longer to be carried, but still seen
}

void AppleBaskets::started() { beginGame(); }

/// What the hand shows a child that stands still.
HelpingHand::Move AppleBaskets::nextMove() {
    if (!touchEach->waiting().empty()) return {touchEach->waiting().front()};
    for (auto& apple : findAll<Apple>())
        for (auto& basket : findAll<Basket>())
            if (!apple->isDropped && apple->colour == basket->colour) return {apple, basket};
    return {};
}

void AppleBaskets::appleLanded() {
    play(crunch, {.overlaps = true});
    if (!countDrop(roundCount < 2 ? 6 : 3)) return;
    Journey::getAllOn(static_cast<float>(roundCount) / 3);  // the sun goes down
    if (roundCount < 3)
        rounds[roundCount]->show();
    else
        run(bakeCake());
}

/// The child fills the oven, shuts it, and shares what comes out of it.
Routine AppleBaskets::bakeCake() {
    std::vector<Ref<Object>> baskets, door(1, oven);
    for (auto& basket : findAll<Basket>()) baskets.push_back(basket);
    oven->show();
    co_await touchEach->go(baskets, [this](Ref<Object> basket) { run(pour(basket)); });
    co_await until([this] { return poured == layers.size(); });
    icing->show();
    co_await seconds(0.3f);
    co_await touchEach->go(door, [this](Ref<Object>) { oven->hide(); });
    play(crunch);
    cake->hide();
    copyAt(objectTemplate("core/effects/puff"), tree->position() + Vec2{0, 5});
    co_await shake(tree, {0.15f, 0}, 1.2f);
    oven->show();
    cake->show();
    for (auto& one : friends) one->show();
    scaleTo(cake, 1.5f, 0.6f);
    co_await jump(cake, {0, -4.2f}, 2, 1, 0.6f);
    JoinsIn::call();
    co_await seconds(0.8f);
    co_await cake->feed(friends);
    gameOver();
}

/// The basket that the child touches first gives the cake its lowest colour.
Routine AppleBaskets::pour(Ref<Object> basket) {
    play(crunch, {.overlaps = true});
    for (auto fruit : basket->children()) {
        jump(fruit, cake->position(), 2, 1, 0.6f);
        scaleTo(fruit, 0.2f, 0.6f);
    }
    co_await seconds(0.6f);
    play(crunch, {.overlaps = true});
    basket->hide();
    layers[poured]->colour = basket->get<Basket>()->colour;
    layers[poured++]->object().show();
}

}  // namespace apple_baskets
