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
    after(2, &ShopKeeper::think);
}

/// Until it gets what it wants it wants the same.
void ShopKeeper::think() {
    while (!wished)
        if (auto& one = randomOf(wishes); one != last) wished = last = one;
    isWaiting = true;
    thought->appear(*wished);
}

void ShopKeeper::greet() {
    figure->get<Animator>()->play("wave");
    World::soundFrom("pet-hello", position());
    if (isWaiting) thought->appear(*wished);
}

void ShopKeeper::frame() {
    bool isServed = !isWaiting || std::ranges::any_of(findAll<Food>(), [](auto& one) {
        auto thing = one->template get<Movable>();
        return thing && thing->isCarried();
    });
    if (isServed == isPaneDown) return;
    isPaneDown = isServed;
    pressed->setShown(!isServed);
    figure->get<Animator>()->play(isServed && isWaiting ? "open" : "idle");
    scaleTo(pane, {1, isServed ? 0.04f : 1.f}, 0.2f);
}

void ShopKeeper::swallowed(Movable& thing) {
    bool isRight = originalOf(thing.object()) == wished;
    isWaiting = false;
    if (isRight) wished = nullptr;
    run(eat(isRight));
}

Routine ShopKeeper::eat(bool isWished) {
    auto animator = figure->get<Animator>();
    thought->vanish();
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

Ref<Object> WishGrower::next() {
    if (!keeper->wish()) after(2, [this] { grow(); });
    return keeper->wish();
}

}  // namespace bunny_shop
