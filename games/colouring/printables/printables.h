#pragma once
#include "core/pictures/gallery.h"
#include "games/colouring/pads/page_menu.h"
#include "games/colouring/pads/paint_box_pad.h"

namespace printables {

/// A picture book to colour. Two arrows turn its pages, round and round, and each is found as it was left.
class Printables : public PageMenu {
public:
    MANAGER(Printables, PageMenu, newSheet)
    OPERATIONS(Printables, turnPage)
    Ref<Object> newSheet;  ///< a button of all pads; in a book there is none

    void started() override;
    void turnPage(bool isLeft);
};

}  // namespace printables
