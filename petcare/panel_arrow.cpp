#include "petcare/panel_arrow.h"

#include "core/sound_manager/sound_manager.h"

void PanelArrow::tapped() {
    if (row->isMoving()) return;
    playClick();
    row->goOn(way);
}
