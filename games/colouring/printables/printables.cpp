/*
 * Sets the sheet to keep its pages once the menu has started, and puts the drawer away before each
 * turn.
 */
#include "games/colouring/printables/printables.h"

namespace printables {

void Printables::started() {
    PageMenu::started();
    ColouringPad::instance->sheet->keepsPages = true;
    newSheet->hide();
}

void Printables::turnPage(bool isLeft) {
    auto& pad = *PaintBoxPad::instance;
    pad.box->disappearDrawer();
    pad.turnPage(pad.sheet->beside(pages, isLeft), isLeft);
}

}  // namespace printables
