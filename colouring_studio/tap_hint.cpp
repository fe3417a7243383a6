#include "colouring_studio/tap_hint.h"

#include <algorithm>

#include "colouring_studio/host/studio_game_manager.h"
#include "core/hint_hand/standstill.h"
#include "engine/touch.h"

namespace colouring_studio {

void TapHint::created() {
    StudioGameManager::onEndGameRequested.listen(this, [this] {
        hand->hide();
        remove();
    });
}

void TapHint::frame() {
    // Who has to hold on lies still, too, and a tap counts wherever it is.
    bool isTapped = std::ranges::any_of(fingers(), &Finger::isNew);
    bool isTouched = touch > 0 ? isPointerDown() : isTapped || isFingerAtWork();
    touched = isTouched ? touched + frameLength : 0;
    waited = touched > touch ? 0 : waited + frameLength;
    if (isTouched)
        hand->hide();
    else if (waited > patience)
        hand->show();
}

}  // namespace colouring_studio
