#pragma once
#include <functional>

/// Screens dim and sleep when nobody touches them. While a film runs they must not.
extern std::function<void(bool isAwake)> keepScreenAwake;
