/*
 * Dresses pets from one shared list of costumes and brings the companion that goes with what a pet
 * wears. CompanionPlace::callFor() sends the former companion off, updates the mirror and copies
 * the new one, whose visit() runs its entrance and its plants side by side. A costume is known by
 * its index in the list; a negative one means none.
 */
#include "petcare/closet/closet.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/game.h"

const Closet& Closet::get() { return *objectTemplate("petcare/closet/closet")->get<Closet>(); }

void Closet::putOn(Ref<Pet> pet, int costume) { pet->wear(Outfit{get().costumes.at(costume).garments, costume}); }

// ---- Companions

void Companion::visit(Ref<Pet> pet) {
    run(come(pet));
    if (plant) run(grow(pet->position()));
}

Routine Companion::come(Ref<Pet> pet) {
    Vec2 place = position();
    // It starts on the side away from the pet, so a place left of the pet is reached from 6
    // further left.
    setPosition(place + Vec2{place.x < pet->position().x ? -6.f : 6.f, 3});
    auto figure = object().getBelow<Figure>();
    if (figure) figure->lookAt(pet);
    co_await jump(this, place, 1.2f, 2, 1.4f);
    play(voice, {.overlaps = true});
    copyAt(objectTemplate("core/effects/hearts"), place + Vec2{0, 1});
    if (figure) figure->object().get<Animator>()->play("happy");
}

Routine Companion::grow(Vec2 ground) {
    constexpr Vec2 places[] = {{-1.5f, 0}, {1.4f, -0.1f}, {-0.75f, -0.4f}, {0.8f, -0.45f}, {0, -0.6f}};
    for (Vec2 place : places) {
        co_await seconds(0.2f);
        auto one = copyAt(plant, ground + place);
        plants.push_back(one);
        play(AudioClip("sparkle"), {.overlaps = true});
        one->setLocalScale(0.01f);
        scaleTo(one, 1, 0.5f).ease(Ease::backOut);
    }
    co_await seconds(2.5f);
    wither();
}

void Companion::wither() {
    // The list is emptied first, so a second call, as from leave() after grow() has ended,
    // destroys nothing twice.
    for (auto& one : std::exchange(plants, {})) motion::scaleTo(one, 0.01f, 0.5f).then([one] { one->destroy(); });
}

void Companion::leave() {
    // Has to come before wither(), or a running grow() could add plants to the emptied list.
    stopRoutines();
    wither();
    moveBy(this, {position().x < 0 ? -8.f : 8.f, 4}, 0.9f).then([this] { destroy(); });
}

void CompanionPlace::reflect(Ref<Pet> pet) {
    reflection->get<Figure>()->become(pet->get<Figure>()->figureName());
    reflection->dress();
}

void CompanionPlace::callFor(Ref<Pet> pet) {
    if (companion) companion->leave();
    companion = nullptr;
    reflect(pet);
    int costume = pet->outfit().costume;
    if (costume < 0) return;
    constexpr int beforePet = 300;
    companion = copyAt(Closet::get().costumes.at(costume).companion, position(), this)->get<Companion>();
    moveToLayer(companion, Layer("Objects"));
    shiftOrder(companion, beforePet);
    companion->visit(pet);
}
