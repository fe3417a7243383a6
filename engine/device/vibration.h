#pragma once
#include <functional>

/// Shakes the device in the child's hands for a moment; `strength` goes up to 1. Devices that cannot do it stay still.
extern std::function<void(float seconds, float strength)> vibrate;
