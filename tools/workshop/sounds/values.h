#pragma once
#include <string>
#include <vector>

#include "tools/workshop/sounds/signal.h"

/// The values in recipes: `440`, `C#5`, `440~5` for anything within five percent, `300>900` for a glide, `C5,E5` for one
/// in each repetition, `300..900` from the first repetition to the last.

/// Throws std::invalid_argument for a text that is more than a number, or none.
double plainNumber(const std::string& text);

/// The points that a value glides through in repetition `i` of `count`.
std::vector<double> points(const std::string& text, int i, int count, Chance& chance);

/// `count` values that pass through the points; by equal factors where all are positive.
Signal curve(const std::vector<double>& points, size_t count);
