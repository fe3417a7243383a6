#include "colouring_studio/tap_hint.h"

#include "colouring_studio/host/studio_game_manager.h"
#include "engine/touch.h"

namespace colouring_studio {

void TapHint::created() {
    StudioGameManager::onEndGameRequested.listen(this, [this] {
        hand->hide();
        remove();
    });
}

void TapHint::frame() {
    touched = isPointerDown() ? touched + frameLength : 0;
    waited = touched > touch ? 0 : waited + frameLength;
    if (isPointerDown())
        hand->hide();
    else if (waited > patience)
        hand->show();
}

}  // namespace colouring_studio
