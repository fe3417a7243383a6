#include "core/example/apple_baskets/apple_baskets.h"

#include "core/drag/joins_in.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"

namespace apple_baskets {

void Basket::take(Ref<Object> fruit) {
    Vec2 place{static_cast<float>(fruits % 3 - 1) * 0.6f, 1.5f + static_cast<float>(fruits / 3) * 0.3f};
    fruits++;
    motion::stopAll(fruit);  // it may still be falling
    fruit->setParent(&object());
    scaleTo(fruit, 0.6f * fruit->localScale(), 0.2f);
    moveLocal(fruit, place, 0.2f).then([] { AppleBaskets::instance->fruitLanded(); });
}

void Apple::released() {
    if (isLetGo())
        if (auto basket = firstUnder<Basket>([&](auto& one) { return one.colour == colour; })) {
            accept();
            basket->take(&object());
            remove();  // it is no longer to be carried, but still seen
        }
    Drag::released();
}

void AppleBaskets::started() { beginGame(); }

/// What the hand shows a child that stands still.
HelpingHand::Move AppleBaskets::nextMove() {
    if (!touchEach->waiting().empty()) return {touchEach->waiting().front()};
    for (auto& apple : findAll<Apple>())
        for (auto& basket : findAll<Basket>())
            if (!apple->isDropped && apple->colour == basket->colour) return {apple, basket};
    return lemonBasket->nextMove();
}

void AppleBaskets::fruitLanded() {
    play(crunch, {.overlaps = true});
    if (!countDrop(roundCount < 2 ? 6 : 3)) return;
    Journey::getAllOn(static_cast<float>(roundCount) / 3);  // the sun goes down
    appleBaskets->setShown(roundCount != 1);
    if (roundCount < 3) rounds[roundCount]->show();
    if (roundCount == 1) run(shakeTree());
    if (roundCount == 3) run(bakeCake());
}

/// The lemons hang too high: the child shakes them off and catches them. The worm comes down, too, and hops back.
Routine AppleBaskets::shakeTree() {
    std::vector<Ref<Object>> shaken(1, tree), falling(rounds[1]->children().begin(), rounds[1]->children().end());
    falling.insert(falling.end() - 1, worm);
    lemonBasket->object().show();
    co_await touchEach->go(shaken, [](Ref<Object>) {});
    Vec2 branch = worm->position();
    auto caught = [this, branch](Ref<Object> one) {
        if (one != worm) return lemonBasket->get<Basket>()->take(one);
        jump(worm, branch, 2, 1, 0.8f);
        fruitLanded();
    };
    auto catching = run(lemonBasket->catchAll(falling, caught));
    for (auto& one : falling) {
        shake(tree, {0.2f, 0}, 0.5f);
        jump(one, {2 * one->position().x, -3.8f}, 1, 1, 1.8f);
        co_await seconds(0.9f);
    }
    co_await catching;
    co_await move(lemonBasket, {0, -4.4f}, 0.8f);
    const Vec2 hops[]{{-3, -0.5f}, {3, -0.5f}, branch};  // the worm has mixed up the baskets
    for (Vec2 place : hops) co_await jump(worm, place, 2, 1, 0.6f);
}

/// The tree bakes a cake of all the fruit. Its worm cannot resist, falls in, and eats more than all the others.
Routine AppleBaskets::bakeCake() {
    std::vector<Ref<Object>> baskets, thief(1, worm), rest(1, cake);
    for (auto& basket : findAll<Basket>()) baskets.push_back(basket);
    cake->object().show();
    co_await touchEach->go(baskets, [this](Ref<Object> basket) { run(bakeLayer(basket)); });
    co_await until([this] { return baked == layers.size(); });
    co_await touchEach->go(thief, [](Ref<Object>) {});
    co_await jump(worm, icing->position(), 1.5f, 1, 0.5f);
    play(crunch);
    worm->hide();
    icing->show();
    for (auto& one : friends) one->show();
    scaleTo(cake, 1.5f, 0.6f);
    co_await jump(cake, {0, -3.5f}, 1, 1, 0.6f);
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
