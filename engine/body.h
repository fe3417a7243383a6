#pragma once
#include <optional>

#include "engine/game.h"

struct BodyState;

enum class BodyKind {
    free,   ///< falls, rolls and is pushed
    moved,  ///< only code and its own speed move it; free ones give way
    still,
};

/// Falls, rolls or swings. Few things need one: free bodies meet all colliders that are no triggers, with or without a
/// body. The colliders on its object and below, up to the next body, are its shape. Code can set its place at any time.
class Body : public Component {
public:
    COMPONENT(Body, Component, kind, speed, spin, gravity, mass, hasFixedTurn, meetsBodies)
    BodyKind kind = BodyKind::free;
    Vec2 speed;         ///< units a second
    float spin = 0;     ///< degrees a second
    float gravity = 1;  ///< how much of the world's gravity it feels
    float mass = 1;
    bool hasFixedTurn = false;
    bool meetsBodies = true;     ///< else only what has no body, such as the ground
    std::optional<Vec2> centre;  ///< of its mass, on its object; else that of its shape

    /// For one frame; call it in each frame that the force lasts.
    void push(Vec2 force) { kick(force * frameSeconds()); }
    void kick(Vec2 impulse);

    Body();
    ~Body() override;

private:
    friend struct BodyState;
    std::unique_ptr<BodyState> state;
};

constexpr Vec2 usualGravity{0, -9.81f};
/// Until the scene ends.
void setGravity(Vec2 gravity);
