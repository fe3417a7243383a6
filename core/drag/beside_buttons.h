#pragma once
#include "engine/collider.h"

/// For things that stay where they are let go: how far one has to glide so that no button of the interface lies over its
/// middle, where the next finger will look for it. Nowhere, where none does.
Vec2 wayFromButtons(const Collider& thing);
/// The same where no finger can push the view along: its middle comes back into view, too.
Vec2 wayIntoReach(const Collider& thing);
