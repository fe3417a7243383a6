#pragma once
#include <string>

/// Throws if the objects of a scene or template, with all that `from` brings along, lie in one another without end, or so deep or
/// in such numbers that a device gives up.
void checkNesting(const std::string& file);
