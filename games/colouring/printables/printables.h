#pragma once
#include "core/pictures/gallery.h"
#include "games/colouring/pads/page_menu.h"
#include "games/colouring/pads/paint_box_pad.h"

namespace printables {

/// A picture book to colour. Its corners turn the pages, round and round.
class SceneManagerPrintables : public SceneManagerColouringPad {
public:
    MANAGER(SceneManagerPrintables, SceneManagerColouringPad)
    OPERATIONS(SceneManagerPrintables, turnPage)
    void turnPage(bool isLeft);
};

}  // namespace printables
