#include "engine/ref.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <vector>

#include "engine/tree.h"

namespace {

/// Counters are never given back, so a handle can always ask.
struct Counters {
    std::vector<std::unique_ptr<uint32_t[]>> blocks;
    std::vector<uint32_t*> free;

    uint32_t* take() {
        if (free.empty()) {
            constexpr size_t size = 1024;
            blocks.push_back(std::make_unique<uint32_t[]>(size));
            for (size_t i = size; i > 0; i--) free.push_back(&blocks.back()[i - 1]);
        }
        uint32_t* turn = free.back();
        free.pop_back();
        return turn;
    }
};
Counters& counters() {
    static auto* all = new Counters;  // outlives every static handle
    return *all;
}

std::string readable(const char* name) {
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> text(abi::__cxa_demangle(name, nullptr, nullptr, &status), std::free);
    return status == 0 ? text.get() : name;
}

}  // namespace

GoneError::GoneError(const std::type_info& type)
    : std::runtime_error("used something that is not there: " + readable(type.name()) +
                         (type == typeid(Object) && !Tree::soughtInVain.empty() ? ", perhaps " + Tree::soughtInVain : "")) {}

Thing::Thing() : turn(counters().take()) {}

Thing::~Thing() {
    ++*turn;
    counters().free.push_back(turn);
}
