#pragma once
#include "petcare/dress/dress.h"

/// The dresses to copy, one after another. Pets with an odd number have others than those with an even one.
namespace dress_levels {

const std::vector<DressData>& of(int pet);
/// Which one comes next; kept in the player's record.
int& number(int pet);
const DressData& next(int pet);
/// It was copied.
void advance(int pet);

}  // namespace dress_levels
