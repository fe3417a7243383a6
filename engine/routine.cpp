#include "engine/routine.h"

#include "engine/tree.h"

/// A started routine. `top` is what goes on next: the routine itself, or the innermost one that it waits for.
struct Routine::Run {
    Ref<Component> owner;
    std::coroutine_handle<promise_type> root;
    std::coroutine_handle<> top;
    Waiting waiting{Waiting::frames, 0};
    uint64_t since = 0;
    bool isRunning = false, isStopped = false;

    ~Run() { end(); }
    /// What it keeps goes with it, while all that this refers to is still there.
    void end() {
        if (root) std::exchange(root, {}).destroy();
    }
    void stop() {
        isStopped = true;
        if (!isRunning) end();
    }
};

class Routines {
public:
    static inline std::vector<std::shared_ptr<Routine::Run>> all;

    static RoutineHandle start(Component* owner, Routine routine) {
        auto run = std::make_shared<Routine::Run>();
        run->owner = owner;
        run->root = std::exchange(routine.handle, {});
        run->root.promise().run = run.get();
        run->top = run->root;
        all.push_back(run);
        resume(run);
        return RoutineHandle(run);
    }

    static void resume(const std::shared_ptr<Routine::Run>& run) {
        run->isRunning = true;
        run->top.resume();
        run->isRunning = false;
        auto failure = run->root.done() ? run->root.promise().failure : nullptr;
        if (run->isStopped || run->root.done()) run->stop();
        if (failure) guarded(run->owner.get(), [&] { std::rethrow_exception(failure); });
    }

    static bool isDue(Routine::Run& run) {
        switch (run.waiting.kind) {
            case Waiting::frames:
                if (isTimeStopped()) return false;
                [[fallthrough]];
            case Waiting::realFrames:
                return --run.waiting.count <= 0;
            case Waiting::condition: {
                bool isMet = false, hasFailed = true;
                run.isRunning = true;  // what it asks about stays there meanwhile
                guarded(run.owner.get(), [&] {
                    isMet = run.waiting.isMet();
                    hasFailed = false;
                });
                run.isRunning = false;
                if (hasFailed || run.isStopped) run.stop();
                return isMet && !run.isStopped;
            }
            case Waiting::endOfFrame:
                return false;
        }
        return false;
    }

    static void step(bool endOfFrame) {
        for (size_t i = 0, count = all.size(); i < count; i++) {
            auto run = all[i];
            if (run->isStopped || !run->owner || !Tree::isHeard(*run->owner)) continue;
            if (endOfFrame ? run->waiting.kind != Waiting::endOfFrame : run->since == frameCount() || !isDue(*run)) continue;
            resume(run);
        }
        clear();
    }

    static void clear() {
        std::erase_if(all, [](auto& run) { return !run->isRunning && (run->isStopped || !run->owner); });
    }

    static void stopOf(const Component* owner) {
        for (size_t i = 0; i < all.size(); i++)
            if (auto run = all[i]; run->owner == owner) run->stop();
    }
};

std::coroutine_handle<> Routine::promise_type::Back::await_suspend(std::coroutine_handle<promise_type> ended) noexcept {
    auto caller = ended.promise().caller;
    if (!caller) return std::noop_coroutine();
    ended.promise().run->top = caller;
    return caller;
}

std::coroutine_handle<> Routine::await_suspend(std::coroutine_handle<promise_type> from) {
    handle.promise().run = from.promise().run;
    handle.promise().caller = from;
    from.promise().run->top = handle;
    return handle;
}

void Waiting::await_suspend(std::coroutine_handle<Routine::promise_type> handle) {
    Routine::Run* run = handle.promise().run;
    run->waiting = std::move(*this);
    run->since = frameCount();
    run->top = handle;
}

Waiting::Waiting(const Tween& tween) : Waiting(condition, 0, [tween] { return !tween.isRunning(); }) {}
Waiting::Waiting(const RoutineHandle& routine) : Waiting(condition, 0, [routine] { return !routine.isRunning(); }) {}

Waiting seconds(float time) { return {Waiting::frames, std::max(1, static_cast<int>(std::lround(time * 60)))}; }
Waiting realSeconds(float time) { return {Waiting::realFrames, std::max(1, static_cast<int>(std::lround(time * 60)))}; }

void RoutineHandle::stop() {
    if (auto running = run.lock()) running->stop();
}
bool RoutineHandle::isRunning() const {
    auto running = run.lock();
    return running && !running->isStopped && running->owner;
}

RoutineHandle Component::run(Routine routine) {
    hasRun = true;
    return Routines::start(this, std::move(routine));
}
void Component::stopRoutines() {
    if (std::exchange(hasRun, false)) Routines::stopOf(this);
}

void steps::routines() { Routines::step(false); }
void steps::endOfFrameRoutines() { Routines::step(true); }
