#pragma once
#include <string>

/// What the app does until its first picture is there, and then a second of play. Prints when the scene began to load and
/// when it was seen.
void playScene(const std::string& scene);
