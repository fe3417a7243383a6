/*
 * Threads take indices from one shared counter until it reaches `count`. Each job has its own slot
 * for an error, so no lock is needed, and a failure stops no other job.
 */
#include "tools/workshop/parallel.h"

#include <algorithm>
#include <atomic>
#include <exception>
#include <thread>
#include <vector>

void inParallel(size_t count, const std::function<void(size_t)>& work, size_t most) {
    std::atomic<size_t> next = 0;
    std::vector<std::exception_ptr> errors(count);
    auto help = [&] {
        for (size_t i; (i = next++) < count;) try {
                work(i);
            } catch (...) {
                errors[i] = std::current_exception();
            }
    };
    {
        std::vector<std::jthread> helpers(std::min<size_t>({count, most, std::max(1u, std::thread::hardware_concurrency())}));
        for (auto& helper : helpers) helper = std::jthread(help);
    }
    // The threads were joined at the brace above; the lowest failed index wins.
    for (auto& error : errors)
        if (error) std::rethrow_exception(error);
}
