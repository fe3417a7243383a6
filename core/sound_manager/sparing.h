#pragma once
#include "engine/audio.h"

/// For what a wiping finger sets off many times a second: left out if the last one began less than so many seconds ago.
void playApart(const AudioClip& clip, float seconds);
/// Left out if another sound has begun in this frame: what all things do, unless a game has its own answer.
void playUnlessAnswered(const AudioClip& clip);
