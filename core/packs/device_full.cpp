#include "core/packs/device_full.h"

#include "engine/data_folder_claim.h"
#include "engine/files.h"
#include "engine/game.h"
#include "engine/until_closed.h"

namespace {

UntilClosed<bool> isKnown;

/// Worlds and paintings are kept again and again without a word, and so it is said once until the app is put away.
const bool isWatching = [] {
    game::at(game::Phase::end, [] {
        if (hasLostWork() && canKeepAnything() && !std::exchange(*isKnown, true)) sayDeviceIsFull();
    });
    game::at(game::Phase::paused, [] { *isKnown = false; });
    return true;
}();

}  // namespace

void sayDeviceIsFull() {
    static Ref<Object> page;
    if (!page) {
        page = copy(objectTemplate("core/packs/device_full"));
        page->makeLasting();  // the first screen is soon gone, and with it who could have read it there
    }
    page->show();
}
