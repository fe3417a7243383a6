#include "core/drag/tool.h"

#include "core/sound_manager/sparing.h"

void Tool::dragged() {
    Drag::dragged();
    if (isDragged) work();
}

void Tool::released() {
    isAnyHeld = false;
    if (!std::exchange(isDragged, false)) return;
    rest();
    playUnlessAnswered("drop");
    glideHome();
}
