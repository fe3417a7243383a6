#include "games/colouring/printables/printables.h"

namespace printables {

void Printables::turnPage(bool isLeft) {
    auto& pad = *ColouringPad::instance;
    auto open = std::ranges::find(pages, pad.openPage(), &ColouringPage::name);
    size_t count = pages.size(), next = (open - pages.begin() + (isLeft ? count - 1 : 1)) % count;
    pad.turnTo(pages[next], isLeft);
}

}  // namespace printables
