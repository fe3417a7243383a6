#include "petcare/panel_arrow.h"

#include "core/sound_manager/sound_manager.h"

void PanelArrow::tapped() {
    if (row->isMoving()) return;
    SoundManager::instance->playButtonSound();
    row->goOn(way);
}
