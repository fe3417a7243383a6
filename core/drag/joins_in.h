#pragma once
#include "engine/object.h"

/// A friend beside the game who comes to what the child has made when it is finished, and uses it. It needs a figure, or one
/// below it.
class JoinsIn : public Component {
public:
    COMPONENT(JoinsIn, Component, place, size, state, front)
    Vec2 place;  ///< where it hops to, as `at` says it
    float size = 1;
    std::string state = "dance";  ///< what it does there
    int front = 0;                ///< so many orders nearer than at home

    void join();
    void goHome();
    /// False if it is at home itself.
    bool movesHome(Vec2 by, float growth);
    std::string mistakeInScene() const override;

    /// All that are shown, one shortly after the other.
    static void call();
    static void sendHome();
    /// Those who are there do again what they came for, after something else has made them stop.
    static void goOn();

private:
    void hop(Vec2 to, float scale, const std::string& then);
    Vec2 home;
    float sizeAtHome = 1;
    bool isAway = false, isThere = false;
};
