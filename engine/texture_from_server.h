#pragma once
#include "engine/texture.h"

/// A picture as a server sent it, now or in an earlier visit. None, and a line in the log, where it is damaged or has more pixels
/// than a photo: those of small files could fill the memory.
Texture decodeFromServer(std::string_view bytes);
/// The same for a card or a page that only shows it small; `room` is in units of the world.
Texture decodeFromServer(std::string_view bytes, Vec2 room);
