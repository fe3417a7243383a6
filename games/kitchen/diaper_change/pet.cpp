#include "games/kitchen/diaper_change/pet.h"

#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "games/kitchen/diaper_change/diaper_change.h"

namespace diaper_change {

// ---- The dirty diaper

void DiaperFlap::tapped() {
    get<Collider>()->setOn(false);
    get<Sprite>()->setOn(false);
    play(stripSound);
    opened->show();
    punchScale(opened, {0.3f, 0.3f}, 0.4f);
    auto worn = object().getAbove<WornDiaper>();
    worn->diaperOpenCount++;
    worn->colliderOnSequenceOpen();
}

void WornDiaper::colliderOnSequenceOpen() {
    arrow->setShown(!isOpen());
    if (isOpen()) return cloud->show();
    auto& next = flaps.at(diaperOpenCount);
    next->get<Collider>()->setOn(true);
    arrow->setPosition(next->get<Collider>()->bounds().middle());
}

void RolledDiaper::pressed() {
    SceneManagerDiaperDesign::instance->dustBin->holdBreath(true);
    Drag::pressed();
}

void RolledDiaper::released() {
    auto& game = *SceneManagerDiaperDesign::instance;
    if (auto bin = isLetGo() ? firstUnder<DustBin>([](auto&) { return true; }) : nullptr) {
        accept();
        Vec2 mouth = bin->position() + Vec2{0, 2.2f};
        scaleTo(this, 0.4f, 0.6f);
        jump(this, mouth, 1.6f, 1, 0.6f).then([this, &game] {
            game.isThrown = true;
            destroy();
        });
    } else {
        game.dustBin->holdBreath(false);
    }
    Drag::released();
}

void DustBin::holdBreath(bool isHolding) {
    face->setShown(!isHolding);
    breathless->setShown(isHolding);
}

// ---- A pet

void DiaperPet::wear(const Picture& picture) {
    for (auto& figure : {get<Figure>(), portrait, waiting}) figure->cover("chest", picture);
}

void NextPet::pressed() { SceneManagerDiaperDesign::instance->call(index); }

void DiaperPet::answer() {
    if (SceneManagerDiaperDesign::instance->isAirborne) return fly();
    isHiding = false;
    play("giggle");
    ::play(SceneManagerDiaperDesign::instance->happy);
}

/// Once round, and down again where it was.
void DiaperPet::fly() {
    constexpr float seconds = 1.6f;
    if (std::exchange(isFlying, true)) return;
    hasFlown = true;
    play("happy");
    ::play(AudioClip("little-toot"), {.overlaps = true});
    copyAt(objectTemplate("core/effects/puff"), bottom());
    copyAt(objectTemplate("core/effects/hearts"), bottom());
    somersault(position(), 2.6f, seconds).then([this] {
        isFlying = false;
        play("dance");
    });
}

Tween DiaperPet::somersault(Vec2 goal, float height, float seconds) {
    auto fly = [this, goal, height, from = position(), round = randomInt(0, 2) ? 360.f : -360.f](float share) {
        constexpr Vec2 belly{0, 2.2f};  // about which it turns
        object().setTurn(round * share);
        object().setPosition(from + share * (goal - from) + Vec2{0, 4 * height * share * (1 - share)} + belly -
                             turned(belly, round * share));
    };
    return number(0, 1, seconds, fly).ease(Ease::sineInOut);
}

// ---- Powder

void PowderCloud::frame() {
    constexpr float reach = 1.9f;
    for (auto& finger : fingers())
        if (distance(finger.position(), position()) < reach) return blowAway();
}

void PowderCloud::blowAway() {
    setOn(false);
    playApart(AudioClip("pop"), 0.1f);
    fade(get<Sprite>(), 0, 0.4f);
    scaleTo(this, 1.5f, 0.4f).then([this] { object().destroy(); });
}

}  // namespace diaper_change
