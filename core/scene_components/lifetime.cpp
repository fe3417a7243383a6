#include "core/scene_components/lifetime.h"

void MadeWhenShown::created() {
    made = copy(objectTemplate(prefabPath), this);
    made->setIndex(0);
}

void MadeWhenShown::frame() {
    if (!made->isShown()) hide();
}
