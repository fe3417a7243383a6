#pragma once
#include "engine/animator.h"

namespace car_dash {

enum class Expression {
    hello,
    idle,
    idleYawning,
    idleWhistling,
    lookingBack,
    laughing,
    starsOnHead,
    heightFearGoingUp,
    heightFearGoingDown,
    crossingBumps,
    cakeFaceRemoving,
    ferrisWheelStunned,
    sneeze,
    stop,
};

/// What the driver shows and says of the drive, one thing at a time. It stands beside the driver's animator.
class DriverMood : public Component {
public:
    COMPONENT(DriverMood, Component)
    Expression currentExpression = Expression::idle;
    std::string voice;  ///< whose it is: `dara` says `dara-hello`

    /// Takes the place of what it shows now, and is played so many times. Asking for the same again changes nothing.
    void playExpression(Expression expression, int loops = 1);
    /// Halts what it shows, until it is set back to 1 or the driver shows something else.
    void setPace(float speed) { animator->speed = speed; }

    void created() override { animator = get<Animator>(); }
    void frame() override;
    void disabled() override { hush(); }

private:
    void enter();
    void hush() const;
    std::string sound() const;

    Ref<Animator> animator;
    int currentLoop = 0, totalLoops = 1;
    std::string state;  ///< of the animator, as long as the expression lasts
};

}  // namespace car_dash
