#pragma once
#include "engine/animator.h"

/// An answer to a touch: afterwards the figure or thing goes on with what it was doing. A figure that is on its way somewhere
/// just goes on.
void playInBetween(Component& caller, Ref<Animator> animator, const std::string& answer);
