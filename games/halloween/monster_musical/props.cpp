#include "games/halloween/monster_musical/props.h"

#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"

namespace monster_musical {

namespace {
const MonsterMusicalGame& street() { return *MonsterMusicalGame::instance; }
}  // namespace

bool StreetThing::canAnswer() const { return street().isOpen(); }

AudioClip StreetThing::voice() const {
    if (audioClip) return audioClip;
    return randomOf(hasLongSounds ? street().monsterSoundsLong : street().monsterSounds);
}

void WindowTap::stir() {
    object().child(0)->show();
    StreetThing::stir();
}

void CarpetDancer::stir() {
    animator->play(randomOf(dances));
    floor->play(floorLights);
}

void FaceBalloon::started() {
    StreetThing::started();
    auto& looks = street().balloonPictures;
    face = static_cast<int>(std::ranges::find(looks, body->picture) - looks.begin());
}

void FaceBalloon::stir() {
    auto& looks = street().balloonPictures;
    face = drawOther(static_cast<int>(looks.size()), {face});
    body->picture = looks.at(face);
    StreetThing::stir();
}

// ---- The crocodile's door

void CrocodileDoor::started() { crocodile->get<Collider>()->setOn(false); }

void CrocodileDoor::pressed() {
    if (!street().isOpen() || !crocodile->isAtHome()) return;
    play(audioClip);
    setTouchable(false);
    isOpen = !isOpen;
    run(isOpen ? letOut() : letIn());
}

Routine CrocodileDoor::letOut() {
    animator->play("open");
    co_await seconds(1);
    co_await walk(outside);
    crocodile->homePlace = crocodile->position();
    animator->play("closed");
    crocodile->animator->play("peek");
    play(hello);
    setTouchable(true);
}

Routine CrocodileDoor::letIn() {
    crocodile->stopSong();
    crocodile->stopMusic();
    crocodile->animator->play("idle");
    animator->play("open");
    co_await seconds(1);
    co_await walk(inside);
    crocodile->animator->play("idle");
    animator->play("closed");
    play(audioClip);
    get<Collider>()->setOn(true);
}

Routine CrocodileDoor::walk(Ref<Object> to) {
    crocodile->animator->play("walk");
    scaleTo(crocodile, to->localScale(), 1).ease(Ease::linear);
    co_await move(crocodile, to->position(), 1).ease(Ease::linear);
}

void CrocodileDoor::setTouchable(bool isTouchable) {
    get<Collider>()->setOn(isTouchable);
    crocodile->get<Collider>()->setOn(isTouchable);
}

// ---- The ghost behind the pumpkin

void GhostPumpkin::pressed() {
    if (!street().isOpen()) return;
    pumpkin->pressed();
    run(flyAway());
}

Routine GhostPumpkin::flyAway() {
    get<Collider>()->setOn(false);
    Vec2 home = ghost->position(), size = ghost->localScale();
    play(audioClip);
    scaleTo(ghost, size * 2, 3).ease(Ease::linear);
    co_await move(ghost, exit->position(), 1).ease(Ease::linear);
    Vec2 away(static_cast<float>(randomInt(17, 27)), 10);
    co_await move(ghost, away, 2).ease(Ease::linear);
    ghost->setPosition(home);
    ghost->setLocalScale(size);
    get<Collider>()->setOn(true);
}

// ---- The hole in the street

void Manhole::pressed() {
    get<Collider>()->setOn(false);
    run(wasOut ? glow() : comeOut());
}

Routine Manhole::comeOut() {
    wasOut = true;
    play(firstTapSound, {.overlaps = true});
    hole->play("again");
    co_await seconds(2.3f);
    hole->play("idle");
    get<Collider>()->setOn(true);
}

Routine Manhole::glow() {
    hole->play("glow");
    play(nextTapSound, {.overlaps = true});
    co_await seconds(12);
    wasOut = false;
    get<Collider>()->setOn(true);
}

}  // namespace monster_musical
