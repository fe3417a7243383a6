#include "core/scene_components/lifetime.h"

void MadeWhenShown::make() {
    made = copy(objectTemplate(prefabPath), this);
    made->setIndex(0);
}

void MadeWhenShown::letGo() {
    if (made) made->destroy();
    made = {};
}

void MadeWhenShown::frame() {
    if (!made->isShown()) hide();
}
