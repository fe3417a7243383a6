#pragma once
#include "core/pictures/gallery.h"
#include "games/colouring/pads/page_menu.h"
#include "games/colouring/pads/paint_box_pad.h"

namespace printables {

/// A picture book to colour. Its corners turn the pages, round and round.
class Printables : public PageMenu {
public:
    MANAGER(Printables, PageMenu)
    OPERATIONS(Printables, turnPage)
    void turnPage(bool isLeft);
};

}  // namespace printables
