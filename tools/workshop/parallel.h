#pragma once
#include <cstddef>
#include <functional>

/// Does `work(0)` to `work(count - 1)` on all processors at once, or on `most` of them. What one of them throws comes out at
/// the end.
void inParallel(size_t count, const std::function<void(size_t)>& work, size_t most = 999);
