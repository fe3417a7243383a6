#pragma once
#include "engine/animator.h"

namespace car_dash {

enum class EExpressions {
    HELLO,
    IDLE,
    IDLE_YAWNING,
    IDLE_WISTLING,
    LOOKING_BACK,
    LAUGHING,
    STARS_ON_HEAD,
    HEIGHT_FEAR_GOING_UP,
    HEIGHT_FEAR_GOING_DOWN,
    CROSSING_BUMPS,
    CAKE_FACE_REMOVING,
    FERRY_WHEEL_STUNNED,
    SNEEZE,
    STOP,
};

/// What the driver shows and says of the drive, one thing at a time. It stands beside the driver's animator.
class ExpressionHandler : public Component {
public:
    COMPONENT(ExpressionHandler, Component)
    EExpressions CurrentExpression = EExpressions::IDLE;
    std::string voice;  ///< whose it is: `dara` says `dara-hello`

    /// Takes the place of what it shows now, and is played so many times. Asking for the same again changes nothing.
    void PlayExpression(EExpressions expression, int loops = 1);
    /// Halts what it shows, until it is set back to 1 or the driver shows something else.
    void SetAnimatorSpeed(float speed) { animator->speed = speed; }

    void created() override { animator = get<Animator>(); }
    void frame() override;
    void disabled() override { hush(); }

private:
    void enter();
    void hush() const;
    std::string sound() const;

    Ref<Animator> animator;
    int currLoop = 0, totalLoops = 1;
};

}  // namespace car_dash
