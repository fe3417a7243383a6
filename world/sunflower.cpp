#include "world/sunflower.h"

#include "engine/while.h"
#include "world/world.h"

void Sunflower::started() {
    if (petal)
        for (auto& one : petals->allBelow<Sprite>()) one->picture = petal;
}

void Sunflower::answer() {
    get<Animator>()->play(isGrowing || count() > 1 ? "pulled" : "bare");
    if (isGrowing) return World::soundFrom("tickle", position());
    World::soundFrom(pulled < sounds.size() ? sounds[pulled] : "boing-small", position());
    letFly(petals->child(pulled++));
    if (waitsForLast && count() > 0) return;
    stopRoutines();
    run(growAgain());
}

/// It sails to the side and down, and is gone before it lies there.
void Sunflower::letFly(const Ref<Object>& one) {
    auto loose = copy(one, &object());
    loose->setTurn(one->turn());
    motion::stopAll(one);  // it may still be growing
    one->setLocalScale(0);
    Vec2 from = loose->localPosition(), way = turned({0, 1}, one->localTurn());
    float side = way.x < 0 ? -1.f : 1.f;
    auto sail = number(0, 1, 2.6f, [=](float share) {
        float out = 1 - (1 - share) * (1 - share);
        loose->setLocalPosition(from + way * (0.7f * out) +
                                Vec2{side * (0.9f * out + 0.25f * std::sin(share * 12)), 0.5f * out - 2.6f * share * share});
        loose->setLocalTurn(one->localTurn() + side * -40 * std::sin(share * 12));
    });
    sail.ease(Ease::linear).then([loose] { loose->destroy(); });
    fade(loose->get<Sprite>(), 0, 0.9f).after(1.7f);
}

Routine Sunflower::growAgain() {
    if (count() > 0) co_await seconds(1);
    While growing(isGrowing);
    co_await seconds(waitsForLast ? 1.5f : 1);
    get<Animator>()->play("idle");
    for (size_t i = 0; i < pulled; i++) {
        scaleTo(petals->child(i), 1, 0.7f).ease(Ease::backOut);
        World::soundFrom("pop", position());
        co_await seconds(waitsForLast ? 1.5f : 0.2f);
    }
    pulled = 0;
}
