#include "farm/bunny_shop/bunny_shop.h"

#include "engine/touch.h"
#include "world/world.h"

namespace bunny_shop {

void NosePane::frame() {
    auto held = draggedObject();
    bool isServed = wish->isThinking() && held && held->get<Food>();
    bool isOpenMouthed = keeper->state() == "open";
    if (isServed != isOpenMouthed) keeper->play(isServed ? "open" : "idle");
    bool goesDown = !wish->isThinking() || keeper->state() != "idle";
    if (goesDown == isDown) return;
    isDown = goesDown;
    nose->setShown(!isDown);
    scaleTo(pane, {1, isDown ? 0.04f : 1.f}, 0.2f);
}

// ---- The goods

void ShopWindow::shut() {
    if (!isOpen) return;
    setOpen(false);
    wish->forget();
    auto keeper = wish->object().parent();
    jump(keeper, keeper->position(), 0.35f, 1, 0.5f);
}

/// It stays shut; the wish shows what it takes.
void ShopWindow::answer() {
    World::soundFrom("click", position());
    punchScale(wish->bubble, {0.2f, 0.2f}, 0.5f);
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
    if (!wish->wished()) after(2, [this] { grow(); });
    return wish->wished();
}

}  // namespace bunny_shop
