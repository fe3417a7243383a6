#pragma once
#include "core/motion/steered.h"

/// The first of the row is steered, and the others fly on its left, all in view. Remove it when they have arrived.
Ref<Steered> steerRow(const std::vector<Ref<Object>>& row, float apart);
