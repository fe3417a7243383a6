#include "farm/bunny_shop/bunny_shop.h"

#include "core/world/world.h"
#include "engine/animator.h"
#include "engine/original.h"

namespace bunny_shop {

// ---- The keeper

ShopKeeper::ShopKeeper() {
    takes = "Food";
    room = 1;
}

std::string ShopKeeper::mistakeInScene() const {
    auto mistake = mistakeInTemplates(object(), {&wishes});
    return mistake.empty() ? Gulp::mistakeInScene() : mistake;
}

void ShopKeeper::started() {
    Gulp::started();
    bubbleSize = bubble->localScale();
    bubble->hide();
    after(2, &ShopKeeper::think);
}

/// Until it gets what it wants it wants the same.
void ShopKeeper::think() {
    wished = last;
    while (!wished) {
        auto& one = randomOf(wishes);
        if (food->picture != one->get<Sprite>()->picture) wished = one;
    }
    last = wished;
    food->picture = wished->get<Sprite>()->picture;
    bubble->show();
    bubble->setLocalScale(0);
    scaleTo(bubble, bubbleSize, 0.4f).ease(Ease::backOut);
    World::soundFrom("pop", position());
    onWish();
}

void ShopKeeper::greet() {
    figure->get<Animator>()->play("wave");
    World::soundFrom("pet-hello", position());
    if (wished) punchScale(bubble, bubbleSize * 0.2f, 0.6f);
}

void ShopKeeper::frame() {
    bool isServed = !wished || std::ranges::any_of(findAll<Food>(), [](auto& one) {
        auto thing = one->template get<Movable>();
        return thing && thing->isCarried();
    });
    if (isServed == isPaneDown) return;
    isPaneDown = isServed;
    pressed->setShown(!isServed);
    figure->get<Animator>()->play(isServed && wished ? "open" : "idle");
    scaleTo(pane, {1, isServed ? 0.04f : 1.f}, 0.2f);
}

void ShopKeeper::swallowed(Movable& thing) {
    bool isRight = originalOf(thing.object()) == wished;
    wished = nullptr;
    if (isRight) last = nullptr;
    run(eat(isRight));
}

Routine ShopKeeper::eat(bool isWished) {
    auto animator = figure->get<Animator>();
    scaleTo(bubble, 0, 0.2f);
    animator->play("eat");
    World::soundFrom("munch", position());
    co_await ::seconds(1.4f);
    animator->play("eat");
    World::soundFrom("munch", position());
    co_await ::seconds(1.6f);
    animator->play(isWished ? "happy" : "no");
    World::soundFrom(isWished ? "pet-happy" : "pet-sad", position());
    co_await ::seconds(1);
    if (isWished) {
        World::effectAt(objectTemplate("core/effects/success"), window->position() - Vec2{0, 1});
        co_return window->setOpen(true);
    }
    after(2, &ShopKeeper::think);
}

void ShopKeeper::comeBack() {
    figure->get<Animator>()->play("wave");
    World::soundFrom("pet-hello", position());
    after(2, &ShopKeeper::think);
}

// ---- The goods

void ShopWindow::shut() {
    if (!isOpen) return;
    setOpen(false);
    keeper->comeBack();
}

/// It stays shut; the keeper shows what it wants.
void ShopWindow::answer() {
    World::soundFrom("click", position());
    keeper->greet();
}

void Mannequin::step(int by) {
    int count = static_cast<int>(gives.size());
    index = static_cast<size_t>((static_cast<int>(index) + by + count) % count);
    auto dress = gives[index]->get<Costume>();
    front->picture = dress->front;
    neck->picture = dress->neck;
    hat->picture = dress->hat;
    if (by != 0) punchScale(look, Vec2{0.14f, -0.1f}, 0.4f);
}

void Mannequin::gave(Movable&) {
    look->hide();
    after(0.5f, [this] { look->show(); });
    onGiven();
}

}  // namespace bunny_shop
