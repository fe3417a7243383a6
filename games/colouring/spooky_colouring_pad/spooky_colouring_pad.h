#pragma once
#include "core/pictures/gallery.h"
#include "games/colouring/pads/page_downloader.h"
#include "games/colouring/pads/page_menu.h"
#include "games/colouring/pads/paint_box_pad.h"

/// A pad with monsters at home. Only its scene text is its own.
namespace spooky_colouring_pad {}  // namespace spooky_colouring_pad
