#pragma once
#include "core/pictures/gallery.h"
#include "games/colouring/pads/coloring_activity_controller_normal.h"
#include "games/colouring/pads/page_menu.h"

namespace printables {

using ColoringActivityControllerPrintable = ColoringActivityControllerNormal;
using PaintManagerNormalPrintable = PaintSurface;
using GalleryNormalPrintable = GalleryNormal;
using SelectGalleryImageNormalPrintable = SelectGalleryImageNormal;
using MoveStickerNormalPrintable = MoveStickerNormal;
using Printables_LevelButton = OnMenuButtonClick;

/// A picture book to colour. Its corners turn the pages, round and round.
class SceneManagerPrintables : public SceneManagerColoringPad {
public:
    MANAGER(SceneManagerPrintables, SceneManagerColoringPad, newSheet)
    OPERATIONS(SceneManagerPrintables, TurnPage)
    Ref<Object> newSheet;  ///< a button of all pads; here a page stays

    void TurnPage(bool isleft);
    void started() override;
};

}  // namespace printables
