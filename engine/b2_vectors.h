/*
 * Carries vectors between the engine's type and Box2D's, unchanged.
 */
#pragma once
#include <box2d/b2_math.h>

#include "engine/geometry.h"

inline b2Vec2 toB2(Vec2 v) { return {v.x, v.y}; }
inline Vec2 from(const b2Vec2& v) { return {v.x, v.y}; }
