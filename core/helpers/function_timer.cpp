#include "core/helpers/function_timer.h"

void FunctionTimer::step() {
    if (isStopped) return;
    timer -= frameSeconds();
    if (timer >= 0) return;
    auto call = action;  // which may put another one in its place
    call();
    isStopped = true;
}
