#pragma once
#include "core/pictures/gallery.h"
#include "games/colouring/pads/coloring_activity_controller_normal.h"
#include "games/colouring/pads/page_downloader.h"
#include "games/colouring/pads/page_menu.h"

/// A pad with monsters at home. Only its scene text is its own.
namespace spooky_colouring_pad {

using ColoringActivityControllerNormalSpooky = ColoringActivityControllerNormal;
using PaintManagerNormalColoringSpooky = PaintSurface;
using GalleryNormalSpooky = GalleryNormal;
using SelectGalleryImageNormalSpooky = SelectGalleryImageNormal;
using MoveStickerNormalSpooky = MoveStickerNormal;
using ColoringGameDustbinSpooky = ColoringGameDustbin;
using DownloadDataFromServerSpookyColoring = DownloadDataFromServer;
using SceneManagerColoringPadSpooky = SceneManagerColoringPad;
using OnMenuButtonClickSpookyColoring = OnMenuButtonClick;

}  // namespace spooky_colouring_pad
