#pragma once
#include <functional>
#include <future>
#include <memory>

namespace background {
void add(std::function<void()> work);
}

/// Does work on another thread while the game goes on, in the order asked for. It must not touch objects or scenes. Work that has
/// not begun when the app ends is left out: what is to be kept goes through `writeFileSoon`. What the work holds is let go when
/// it is done, however long its result is kept.
template <class Function>
auto inBackground(Function work) {
    auto once = [work = std::move(work)]() mutable {
        Function own = std::move(work);
        return own();
    };
    auto task = std::make_shared<std::packaged_task<std::invoke_result_t<Function>()>>(std::move(once));
    auto result = task->get_future();
    background::add([task] { (*task)(); });
    return result;
}
