/*
 * Runs functions on a few threads that are started at the first call. They share one queue under a
 * mutex: add() puts work at its end and wakes a thread, and work() takes from its front.
 */
#include "engine/background.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace {

class Workers {
public:
    Workers() {
        // One fewer than the cores, from 1 to 4: eight cores give 4, and an unknown number,
        // reported as 0, gives 1.
        unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 5u) - 1;
        for (unsigned i = 0; i < count; i++) threads.emplace_back([this] { work(); });
    }
    ~Workers() {
        {
            // Without the lock a thread between its check and its sleep could miss the call, and
            // join() would wait for good.
            std::lock_guard guard(mutex);
            isEnding = true;
        }
        changed.notify_all();
        for (auto& thread : threads) thread.join();
    }
    void add(std::function<void()> one) {
        {
            std::lock_guard guard(mutex);
            waiting.push_back(std::move(one));
        }
        changed.notify_one();
    }

private:
    void work() {
        while (true) {
            std::unique_lock lock(mutex);
            changed.wait(lock, [&] { return isEnding || !waiting.empty(); });
            if (isEnding) return;
            auto one = std::move(waiting.front());
            waiting.pop_front();
            // Others can add and take work while this runs.
            lock.unlock();
            one();
        }
    }

    std::mutex mutex;
    std::condition_variable changed;
    std::deque<std::function<void()>> waiting;
    bool isEnding = false;
    std::vector<std::thread> threads;
};

}  // namespace

void background::add(std::function<void()> work) {
    static Workers workers;
    workers.add(std::move(work));
}
