#include "petcare/closet/closet.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/game.h"

const Closet& Closet::get() { return *objectTemplate("petcare/closet/closet")->get<Closet>(); }

void Closet::putOn(Ref<Baby> pet, int costume) { pet->wear(Outfit{get().costumes.at(costume).garments, costume}); }

// ---- In a cupboard

void Hanger::hang(const Garment& garment) {
    auto found = std::ranges::find(cloths, garment.layer, &Cloth::layer);
    bool isCloth = found != cloths.end();
    cloth->picture = isCloth ? found->picture : Picture();
    cloth->colour = garment.colour;
    motif->picture = garment.motif;
    if (isCloth) {
        motif->object().setLocalPosition(found->motifAt);
        motif->object().setLocalScale(found->motifSize);
    }
    hat->picture = garment.picture;
    if (isCloth || !garment.picture) return;
    constexpr float widest = 1.5f;
    Rect box = garment.picture.box();
    float size = std::min(1.f, widest / std::max(box.size().x, box.size().y));
    hat->object().setLocalScale(size);
    hat->object().setLocalPosition(box.middle() * -size);
}

void Hanger::hang(const Closet::Costume& costume) {
    for (auto& garment : costume.garments)
        if (garment.layer == "dress") hang(garment);
    hat->picture = costume.garments.at(5).picture;
    hat->object().setLocalScale(0.5f);
    back->picture = costume.garments.at(6).picture;
}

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
