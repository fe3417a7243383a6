#pragma once
#include <coroutine>
#include <functional>
#include <memory>
#include <utility>

#include "engine/ref.h"

class Component;
class Tween;

/// A sequence told top to bottom: `co_await seconds(0.5f);`. Start it with `Component::run`. It goes on at most once a
/// frame. Take arguments by value; what must last over a wait is kept as a handle.
class Routine {
public:
    struct Run;  ///< one started routine with all routines that it waits for
    struct promise_type {
        Run* run = nullptr;
        std::coroutine_handle<> caller;
        std::exception_ptr failure;

        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        struct Back {
            bool await_ready() noexcept { return false; }
            std::coroutine_handle<> await_suspend(std::coroutine_handle<promise_type> ended) noexcept;
            void await_resume() noexcept {}
        };
        Back final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { failure = std::current_exception(); }
    };

    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine() {
        if (handle) handle.destroy();
    }

    // A routine can wait for another one, which then runs as a part of it.
    bool await_ready() const { return !handle || handle.done(); }
    std::coroutine_handle<> await_suspend(std::coroutine_handle<promise_type> from);
    void await_resume() const {
        if (handle && handle.promise().failure) std::rethrow_exception(handle.promise().failure);
    }

private:
    friend class Routines;
    explicit Routine(std::coroutine_handle<promise_type> handle) : handle(handle) {}
    std::coroutine_handle<promise_type> handle;
};

/// A started routine. Others can stop it or wait for it.
class RoutineHandle {
public:
    RoutineHandle() = default;
    void stop();
    bool isRunning() const;

private:
    friend class Routines;
    friend struct Waiting;
    explicit RoutineHandle(std::weak_ptr<Routine::Run> run) : run(std::move(run)) {}
    std::weak_ptr<Routine::Run> run;
};

/// What a routine waits for.
struct Waiting {
    enum Kind { frames, realFrames, endOfFrame, condition } kind;
    int count = 0;
    std::function<bool()> isMet;

    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<Routine::promise_type> handle);
    void await_resume() const {}

    Waiting(Kind kind, int count = 0, std::function<bool()> isMet = {}) : kind(kind), count(count), isMet(std::move(isMet)) {}
    /// `co_await move(fish, boat, 0.5f);`: until the tween has ended or is gone.
    Waiting(const Tween& tween);
    Waiting(const RoutineHandle& routine);
};

/// Game time, in whole frames, at least one.
Waiting seconds(float time);
/// Goes on while game time is stopped.
Waiting realSeconds(float time);
inline Waiting nextFrame() { return {Waiting::frames, 1}; }
inline Waiting endOfFrame() { return {Waiting::endOfFrame}; }
/// Asked once a frame, first in the next one. It can hold references to what the routine keeps, and handles, but nothing that
/// has to be cleaned up: some compilers do that twice for a lambda that is written behind `co_await`.
template <class Condition>
Waiting until(Condition isMet) {
    static_assert(std::is_trivially_destructible_v<Condition>, "capture by reference what the routine keeps: [&load]");
    return {Waiting::condition, 0, isMet};
}

inline Waiting operator co_await(const Tween& tween) { return Waiting(tween); }
inline Waiting operator co_await(const RoutineHandle& routine) { return Waiting(routine); }
