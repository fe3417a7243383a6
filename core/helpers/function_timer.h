#pragma once
#include <functional>

#include "engine/game.h"

/// A countdown for hints. Whoever owns it steps it once a frame, and only while it should run; it calls back once and then
/// stands until it is started anew, later than in that call.
class FunctionTimer {
public:
    std::function<void()> action;
    float timer;  ///< seconds left
    bool isStopped = false;

    FunctionTimer(std::function<void()> action, float timer) : action(std::move(action)), timer(timer) {}
    void start(std::function<void()> newAction, float seconds) { *this = FunctionTimer(std::move(newAction), seconds); }
    void stop() { isStopped = true; }
    void step();
};
