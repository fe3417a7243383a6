#include "core/mini_game/pop/balloon.h"

#include "core/motion/move_object.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/sprite.h"

void CountsAsPopped::started() {
    after(destroyTime, [this] { destroy(); });
}

/// Its string may still be seen.
void CountsAsPopped::frame() {
    constexpr float viewTop = 5;
    if (auto body = get<Collider>(); body && body->bounds().min.y > viewTop) count();
}

void CountsAsPopped::destroyed() { count(); }

void CountsAsPopped::count() {
    if (!std::exchange(isCounted, true) && ++gone == all) onAllGone();
}

/// They do not rise side by side.
void Balloon::created() {
    if (auto mover = get<MoveObject>()) mover->speed *= randomFloat(0.75f, 1.45f);
}

void Balloon::pressed() {
    play(sound, {.overlaps = true});
    playNote();
    pushOthers();
    auto left = copyAt(burst, get<Collider>()->bounds().middle());
    left->setLocalScale(object().scale());
    moveToLayer(left, Layer("Character"));  // in front of all balloons
    if (auto inside = left->child("Inside")) inside->get<Sprite>()->picture = object().child(0)->get<Sprite>()->picture;
    onPop(position());
    destroy();
}

void Balloon::playNote() const {
    constexpr int tune[] = {60, 64, 67, 64, 67, 72, 67, 72, 76, 72, 76, 79, 76, 79, 84};
    AudioClip note("piano-" + std::to_string(tune[popped++ % std::size(tune)]));
    play(note, {.overlaps = true});
}

void Balloon::pushOthers() const {
    constexpr float reach = 2.4f, strength = 0.4f;
    for (auto& collider : collidersInCircle(position(), reach))
        if (auto other = collider->get<Balloon>(); other && other != this) {
            Vec2 away = other->position() - position();
            other->punch(other, away.direction() * strength, 0.7f);
            other->punchTurn(other, away.x > 0 ? -12 : 12, 0.9f);
        }
}

void Fan::created() {
    Balloon::onPop.listen(this, &Fan::watch);
    CountsAsPopped::onAllGone.listen(this, &Fan::cheer);
}

void Fan::watch(Vec2 pop) {
    get<Figure>()->lookAt(pop);
    if (randomInt(0, 4) == 0) cheer();
}

void Fan::cheer() {
    get<Animator>()->playAnew("happy");
    play(laugh);
}
