#pragma once
// For the sources of `play.h`: what all children in tests have in common, and who watches them.
#include <optional>

#include "engine/play.h"

namespace playing {

void begin();
void end();
void open(const std::string& scene, Play::Here here);
void frames(int count);
/// The place on the screen where a thing can be touched; else `problem` says why not.
std::optional<Vec2> touchable(Object& thing, std::string& problem);

/// With `FILM=folder` in the environment it keeps a picture of every half second, in which one sees where fingers were.
void film();

/// With `FACES=folder` in the environment it keeps a picture of everybody whose face is covered or cut off, or who is cut by a
/// side of the screen, as long as it is no passing moment. Many are meant to be so: who drinks, hides or looks over a fence.
void watchFaces();

/// With `TOUCH=folder` in the environment it keeps a picture of each thing that can be touched, but not on a larger part of what
/// is seen of it, as long as it is no passing moment.
void watchTouches();

/// With `EAR=file` in the environment it writes down what is heard: `file.wav` has the words on its left and all else on its
/// right, `file.txt` a line for each sound and touch, which `workshop listen` reads.
void beginListening();
void endListening();
void noteForEar(const std::string& what, const std::string& more);

}  // namespace playing
