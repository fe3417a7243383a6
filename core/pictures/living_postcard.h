#pragma once
#include "engine/sprite.h"

/// Whoever is in a picture like `postcard:beach` begins to move, in its place, and giggles when tapped.
Ref<Object> bringToLife(const Ref<Sprite>& postcard);
