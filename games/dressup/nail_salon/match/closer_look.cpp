#include "games/dressup/nail_salon/match/closer_look.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/motion.h"

namespace nail_salon {

void CloserLook::created() {
    home = object().localPosition();
    homeSize = object().localScale().x;
}

void CloserLook::disabled() {
    motion::stopAll(&object());
    object().setLocalPosition(home);
    object().setLocalScale(homeSize);
    look(false);
    lift(false);
}

void CloserLook::lift(bool toFront) {
    constexpr int beforeAll = 500;
    if (std::exchange(isInFront, toFront) != toFront) shiftOrder(this, toFront ? beforeAll : -beforeAll);
}

void CloserLook::look(bool closely) {
    if (std::exchange(isClose, closely) != closely) onLook();
}

void CloserLook::tapped() {
    playClick();
    look(!isClose);
    moveLocal(this, isClose ? place : home, 0.3f);
    if (isClose) lift(true);
    scaleTo(this, isClose ? size : homeSize, 0.3f).then([this] { lift(isClose); });
}

}  // namespace nail_salon
