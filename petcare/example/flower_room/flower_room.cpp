#include "petcare/example/flower_room/flower_room.h"

#include "engine/game.h"

namespace flower_room {

void Flower::tapped() {
    auto& room = *FlowerRoom::instance;
    play(AudioClip("pop"), {.overlaps = true});
    punchScale(this, {0.2f, 0.2f}, 0.4f);
    room.baby->play("happy");
    room.earn(number);
}

void FlowerRoom::started() {
    PetRoom::started();
    help->next = [this] { return nextMove(); };
}

/// What the hand shows a child that stands still.
HelpingHand::Move FlowerRoom::nextMove() const {
    if (isCovered()) return {};
    if (isThoughtVisible) return {thought, nullptr};
    for (auto& flower : findAll<Flower>())
        if (!hasDone(flower->number)) return {flower, nullptr};
    return {};
}

}  // namespace flower_room
