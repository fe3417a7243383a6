#include "petcare/closet/closet.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/game.h"

const Closet& Closet::get() { return *objectTemplate("petcare/closet/closet")->get<Closet>(); }

void Closet::putOn(Ref<Baby> pet, int costume) { pet->wear(Outfit{get().costumes.at(costume).garments, costume}); }

// ---- Companions

void Companion::visit(Ref<Baby> pet) {
    run(come(pet));
    if (!allSpawnObjects.empty()) run(grow());
}

Routine Companion::come(Ref<Baby> pet) {
    Vec2 place = position();
    setPosition(place + Vec2{place.x < pet->position().x ? -6.f : 6.f, 3});
    auto figure = object().getBelow<Figure>();
    if (figure) figure->lookAt(pet);
    co_await jump(this, place, 1.2f, 2, 1.4f);
    play(voice, {.overlaps = true});
    copyAt(objectTemplate("core/effects/hearts"), place + Vec2{0, 1});
    if (figure) figure->object().get<Animator>()->play("happy");
}

Routine Companion::grow() {
    for (auto& one : allSpawnObjects) one->setLocalScale(0);
    for (auto& one : allSpawnObjects) {
        co_await seconds(0.2f);
        play(objSpawnSound, {.overlaps = true});
        scaleTo(one, 1, 0.5f).ease(Ease::backOut);
    }
    co_await seconds(2.5f);
    for (auto& one : allSpawnObjects) scaleTo(one, 0, 0.5f);
}

void Companion::leave() {
    stopRoutines();
    moveBy(this, {position().x < 0 ? -8.f : 8.f, 4}, 0.9f).then([this] { destroy(); });
}
