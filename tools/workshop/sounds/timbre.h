#pragma once
#include <string>

#include "tools/workshop/sounds/signal.h"

/// Whether there is a struck or blown thing of this name: `sine`, `bar`, `skin`.
bool isThing(const std::string& name);
/// A thing at a pitch that may change with each sample. When struck, its higher partials fade sooner; those above
/// `bright` are weak.
Signal tone(const std::string& thing, const Signal& pitch, bool isStruck, const Signal& bright);

/// Noise in a band of some octaves around a pitch. When closed, it goes round without a seam.
Signal air(const Signal& pitch, double octaves, Chance& chance, bool isClosed);

/// Throws std::invalid_argument for a letter that no mouth can say.
Signal mouth(const std::string& letters, const Signal& pitch, double size, double breath, Chance& chance);

/// Lets a sound ring on in a small soft room. In a loop what rings over the end goes on at the start.
Signal inRoom(const Signal& dry, double seconds, double db, bool isLoop, Chance& chance);
