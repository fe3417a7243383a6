#pragma once
#include "engine/event.h"
#include "engine/touch.h"

// For scenes in which each finger holds an object of its own.

/// What moves along with that finger; none while it holds nothing, or only what is tapped.
Ref<Object> draggedBy(const Finger& finger);
/// A finger has come down on what another one drags. It does not pull at it, too, but can be handed to something that lies there.
inline Event<Ref<Object>> onHeldPressed;
