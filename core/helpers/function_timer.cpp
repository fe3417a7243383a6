#include "core/helpers/function_timer.h"

void FunctionTimer::timeUpdater() {
    if (isStopTimer) return;
    timer -= frameSeconds();
    if (timer >= 0) return;
    auto call = action;  // which may start the timer with another one
    call();
    isStopTimer = true;
}
