/*
 * Answers a tap with a click and moves its row by `way`.
 */
#include "petcare/panel_arrow.h"

#include "core/sound_manager/sound_manager.h"

void PanelArrow::tapped() {
    playClick();
    row->goOn(way);
}
