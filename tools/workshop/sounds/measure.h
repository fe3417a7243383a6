#pragma once
#include <string>
#include <utility>
#include <vector>

#include "tools/workshop/sounds/signal.h"

/// What tells in numbers how a sound will feel, in the order of `content/sound/README.md`.
using Measures = std::vector<std::pair<std::string, double>>;
Measures measure(const Signal& sound, bool isLoop);

/// How sharply the ends bend, beside the sharpest bend elsewhere: more than 1 is a click.
double jumpAtEnds(const Signal& sound, bool isLoop);

/// Whether there are rules for a feel of this name: `soft`, `bouncy`.
bool isFeel(const std::string& name);
/// What a sound with these measures lacks to feel as it should, each as a sentence; all are held to the rules for every
/// sound.
std::vector<std::string> faults(const Measures& measures, const std::vector<std::string>& feels);
