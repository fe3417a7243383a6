#include "games/colouring/printables/printables.h"

namespace printables {

void SceneManagerPrintables::started() {
    SceneManagerColoringPad::started();
    newSheet->hide();
}

void SceneManagerPrintables::TurnPage(bool isleft) {
    auto& pad = *PadController::instance;
    auto open = std::ranges::find(allSprite, pad.openPage(), &ColouringPage::name);
    size_t count = allSprite.size(), next = (open - allSprite.begin() + (isleft ? count - 1 : 1)) % count;
    pad.turnTo(allSprite[next], isleft);
}

}  // namespace printables
