/*
 * Props that answer the child: one plays an animation and a sound on a tap, the other moves leaves
 * between a shut and an open pose and opens or shuts its spots with them. The shut pose is
 * measured in started(), so the leaves must stand shut in the scene, and setOpen() needs that
 * measure.
 */
#include "core/world/props.h"

#include "core/sound_manager/sound_manager.h"
#include "core/world/world.h"
#include "engine/animator.h"

void TapProp::created() {
    if (!get<Animator>()) object().add<Animator>();
}

/// Deaf while it plays.
void TapProp::answer() {
    auto animator = get<Animator>();
    // A toggle is not deaf while playing, so a second tap can reset it midway.
    bool isBusy = animator->state() == does && !animator->hasEnded() && way != Way::toggle;
    if (isBusy || (way == Way::once && isActive)) return;
    isActive = way == Way::toggle ? !isActive : true;
    if (way == Way::toggle && !isActive)
        animator->reset();
    else
        animator->play(does);
    play(sound, {.overlaps = true});
    onTap();
}

void Shutter::started() {
    for (auto& leaf : leaves) shut.push_back({leaf.part->localPosition(), leaf.part->localScale(), leaf.part->localTurn()});
    for (auto& spot : opens) spot->open(isOpen);
    if (isOpen) move(0);
}

void Shutter::setOpen(bool open) {
    if (isOpen == open) return;
    isOpen = open;
    for (auto& spot : opens) spot->open(isOpen);
    if (auto world = World::instance.get()) world->sound(sound);
    move(seconds);
    onTurned();
}

void Shutter::move(float over) {
    for (size_t i = 0; i < leaves.size(); i++) {
        auto& leaf = leaves[i];
        auto& from = shut[i];
        motion::stopAll(leaf.part);
        // Each target is reckoned from the shut pose, not from where the leaf is now, so turning
        // back halfway adds up no error.
        moveLocal(leaf.part, from.place + (isOpen ? leaf.moves : Vec2{}), over);
        scaleTo(leaf.part, isOpen ? from.scale * leaf.scale : from.scale, over);
        turnTo(leaf.part, from.turn + (isOpen ? leaf.turns : 0), over);
    }
}
