#include "core/helpers/function_timer.h"

void FunctionTimer::step() {
    if (isStopped) return;
    timer -= frameSeconds();
    if (timer >= 0) return;
    auto call = action;  // which may start the timer with another one
    call();
    isStopped = true;
}
