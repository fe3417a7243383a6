#pragma once
#include "engine/animator.h"

/// An answer to a touch: afterwards the figure or thing goes on with what it was doing.
void playInBetween(Component& caller, Ref<Animator> animator, const std::string& answer);
