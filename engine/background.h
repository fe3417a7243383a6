#pragma once
#include <functional>
#include <future>
#include <memory>

namespace background {
void add(std::function<void()> work);
}

/// Does work on another thread while the game goes on, in the order asked for. It must not touch objects or scenes. Work that has
/// not begun when the app ends is left out: what is to be kept goes through `writeFileSoon`.
template <class Function>
auto inBackground(Function work) {
    auto task = std::make_shared<std::packaged_task<std::invoke_result_t<Function>()>>(std::move(work));
    auto result = task->get_future();
    background::add([task] { (*task)(); });
    return result;
}
