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

/// The tree bakes a cake of all the fruit. Its worm cannot resist, falls in, and eats more than all the others.
Routine AppleBaskets::bakeCake() {
    std::vector<Ref<Object>> baskets, thief(1, worm), rest(1, cake);
    for (auto& basket : findAll<Basket>()) baskets.push_back(basket);
    co_await touchEach->go(baskets, [this](Ref<Object> basket) { run(bakeLayer(basket)); });
    co_await until([this] { return baked == layers.size(); });
    co_await touchEach->go(thief, [](Ref<Object>) {});
    co_await jump(worm, icing->position(), 1.5f, 1, 0.5f);
    play(crunch);
    worm->hide();
    icing->show();
    for (auto& one : friends) one->show();
    scaleTo(cake, 1.5f, 0.6f);
    co_await jump(cake, {0, -4.2f}, 2, 1, 0.6f);
    JoinsIn::call();
    co_await seconds(0.8f);
    co_await cake->feed(friends);
    co_await touchEach->go(rest, [](Ref<Object>) {});
    copyAt(objectTemplate("core/effects/puff"), cake->position() + Vec2{0, 1});
    cake->hide();
    worm->setPosition(cake->position() + Vec2{-0.5f, 0.4f});
    worm->show();
    scaleTo(worm, 3.4f, 0.5f).ease(Ease::backOut);
    JoinsIn::goOn();
    co_await seconds(1);
    gameOver();
}

/// The fruit flies up into the leaves, and a layer of its colour falls out. The first one lies at the bottom.
Routine AppleBaskets::bakeLayer(Ref<Object> basket) {
    Vec2 leaves = tree->position() + Vec2{0, 5};
    auto layer = layers[touched++];
    play(crunch, {.overlaps = true});
    for (auto fruit : basket->children()) jump(fruit, leaves, 2, 1, 0.6f);
    co_await seconds(0.6f);
    basket->hide();
    copyAt(objectTemplate("core/effects/puff"), leaves);
    co_await shake(tree, {0.15f, 0}, 0.4f);
    Vec2 place = layer->position();
    layer->colour = basket->get<Basket>()->colour;
    layer->setPosition(leaves);
    layer->object().show();
    co_await move(layer, place, 0.5f).ease(Ease::bounceOut);
    play(crunch, {.overlaps = true});
    baked++;
}

}  // namespace apple_baskets
