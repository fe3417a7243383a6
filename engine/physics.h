#pragma once
// For the engine's own files: the world in which Box2D moves bodies.
#include <utility>
#include <vector>

class Collider;
class b2Body;
class b2World;
class Body;

namespace physics {
b2World& world();
/// None before the body's first step.
b2Body* realBody(const Body& body);
/// What has met in the last step, also if it has bounced off and is apart again.
const std::vector<std::pair<Collider*, Collider*>>& meetings();
/// Takes over all that has changed about joints; bodies are up to date already.
void takeJoints();
}  // namespace physics
