/*
 * Grows plants in beds from seeds that are sown and watered. A bag held over a bed pours onto it,
 * which gives the bed's seed a fruit and shows its first stage. Each drink moves the shoot one
 * stage on, and the drink after the last stage hides it and lets the bed grow, which fetches the
 * fruit through next.
 */
#include "farm/planting.h"

#include "engine/original.h"
#include "world/world.h"

namespace farm {

// ---- Beds

Ref<Bed> Bed::below(Vec2 place) {
    Ref<Bed> highest;
    for (auto& bed : findAll<Bed>()) {
        Vec2 at = bed->position(), way = place - at;
        // Where beds overlap in height the upper one wins: a place at height 1 is within reach of
        // beds at 0 and at -1.5, and the one at 0 is taken.
        if (std::abs(way.x) < 0.75f && way.y > -0.3f && way.y < 3.2f && (!highest || at.y > highest->position().y)) highest = bed;
    }
    return highest;
}

void Bed::started() {
    Grower::started();
    wriggle();
}

bool Bed::isBusy() const {
    auto seed = get<Seed>();
    return seed && seed->isGrowing();
}

Ref<Object> Bed::next() {
    // The sown fruit is handed out once and goes before the bed's own choice, which is used only
    // when nothing was sown.
    auto fruit = get<Seed>()->takeFruit();
    return fruit || grows.empty() ? fruit : Grower::next();
}

void Bed::wriggle() {
    if (auto ripe = first()) shakeTurn(ripe, 9, 0.9f);
    after(randomFloat(1.8f, 2.8f), &Bed::wriggle);
}

void Bed::left(Movable& vegetable) {
    Grower::left(vegetable);
    if (World::instance->isQuiet()) return;
    World::effectAt(objectTemplate("farm/crumbs"), position() + Vec2{0, 0.2f});
    World::soundFrom("pop", position());
}

bool Bed::feed() {
    auto food = first();
    auto original = food && food->get<Food>() ? originalOf(food->object()) : nullptr;
    if (!original) return false;
    float usual = std::abs(original->localScale().x), large = usual * 1.2f;
    // The size alone is not enough, as it has barely changed when the growing begins. Remembering
    // the food stops a second feeding in that time.
    if (food == fed || food->ownSize() > usual * 1.01f) return false;
    fed = food;
    number(usual, large, 1, [food](float size) {
        if (food) food->setOwnSize(size);
    }).ease(Ease::backOut);
    World::soundFrom("inflate", position());
    return true;
}

// ---- Seeds

void Seed::sow(Ref<Object> newFruit, size_t stage) {
    fruit = newFruit;
    isRipe = false;
    show(stage);
}

void Seed::drink() {
    World::soundFrom(reached == 0 ? "pop" : "appear", position());
    // With three stages the first two drinks show stages 1 and 2, and the third makes it ripe.
    if (reached + 1 < stages.size()) return show(reached + 1);
    isRipe = true;
    shoot->object().hide();
    World::effectAt(objectTemplate("core/effects/success"), position() + Vec2{0, 0.6f});
    get<Bed>()->grow();
}

void Seed::show(size_t stage) {
    reached = stage;
    shoot->picture = stages[stage];
    shoot->object().show();
    // A scaling still under way has to end first, or its halfway size would be read as the full
    // one.
    motion::finishAll(&shoot->object());
    Vec2 full = shoot->object().localScale();
    shoot->object().setLocalScale(full * Vec2{0.8f, 0.4f});
    scaleTo(shoot, full, 0.5f).ease(Ease::backOut);
}

Ref<Object> Seed::takeFruit() {
    isRipe = false;
    return std::exchange(fruit, nullptr);
}

void Sown::started() {
    // Leaves as many drinks as there are sips: of three stages, two sips start at stage 1. Sips
    // must lie between 1 and the number of stages.
    auto seed = object().getBelow<Seed>();
    seed->sow(fruit, seed->stages.size() - static_cast<size_t>(sips));
}

// ---- Bags

void Bag::dragged() {
    auto self = get<Movable>();
    if (!self->isCarried() || self->height() > 1) return;
    auto bed = poured < beds ? Bed::below(self->middle()) : nullptr;
    if (bed && pourOnto(*bed)) {
        poured++;
        upAgainAt = gameSeconds() + 0.9;
        if (grains) grains->play();
        World::soundFrom("rattle", position());
    }
    // Stays at 110 degrees for 0.9 seconds after pouring, then leans at 40 over a bed while the
    // bag has some left.
    tip(gameSeconds() < upAgainAt ? 110 : bed ? 40 : 0, 0.2f);
}

void Bag::tip(float degrees, float seconds) {
    if (degrees == tipped) return;
    tipped = degrees;
    turnTo(&object(), degrees, seconds);
}

void Bag::released() {
    tipped = 0;
    if (poured < beds) return;
    auto self = get<Movable>();
    after(0.4f, [self] {
        if (self->hasFinger()) return;  // it has been taken up once more
        World::effectAt(objectTemplate("core/effects/puff"), self->middle());
        self->destroy();
    });
}

bool SeedPacket::pourOnto(Bed& bed) {
    if (!bed.isFree()) return false;
    bool isRare = !rarely.empty() && randomInt(0, 10) == 5;
    bed.get<Seed>()->sow(randomOf(isRare ? rarely : grows));
    return true;
}

}  // namespace farm
