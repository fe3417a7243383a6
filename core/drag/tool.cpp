/*
 * Works while held, then ends the hold itself, since `Drag::released` is bypassed.
 */
#include "core/drag/tool.h"

#include "core/sound_manager/sparing.h"

void Tool::dragged() {
    Drag::dragged();
    if (isDragged) work();
}

void Tool::released() {
    if (!isDragged) return;
    endHold();
    rest();
    playUnlessAnswered("drop");
    glideHome();
}
