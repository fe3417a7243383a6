#pragma once
#include "core/pictures/gallery.h"
#include "games/colouring/pads/page_menu.h"
#include "games/colouring/pads/paint_box_pad.h"

namespace printables {

/// A picture book to colour. Its corners turn the pages, round and round.
class SceneManagerPrintables : public SceneManagerColouringPad {
public:
    MANAGER(SceneManagerPrintables, SceneManagerColouringPad, newSheet)
    OPERATIONS(SceneManagerPrintables, turnPage)
    Ref<Object> newSheet;  ///< a button of all pads; here a page stays

    void turnPage(bool isLeft);
    void started() override;
};

}  // namespace printables
