#include "core/packs/device_full.h"

#include "engine/game.h"

void sayDeviceIsFull() {
    static Ref<Object> page;
    if (!page) page = copy(objectTemplate("core/packs/device_full"));
    page->show();
}
