#pragma once
#include "engine/animator.h"

/// Called in each frame, it keeps a movement to its music also where frames get lost: `heard` are the seconds since the music
/// began, `beat` those after which the movement may begin as well.
void keepInBeat(Animator& dancer, double heard, float beat);
