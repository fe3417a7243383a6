#pragma once
#include <functional>
#include <utility>

namespace until_closed {
/// `begin` is called whenever the app begins anew: in tests, where one process plays many visits.
void add(std::function<void()> begin);
void beginAnew();
}  // namespace until_closed

/// What is remembered from scene to scene, until the app is closed: `static inline UntilClosed<int> rounds;`
template <class T>
class UntilClosed {
public:
    UntilClosed() : UntilClosed(T()) {}
    explicit UntilClosed(T first) : value(first) {
        until_closed::add([this, first] { value = first; });
    }
    UntilClosed(const UntilClosed&) = delete;
    UntilClosed& operator=(const UntilClosed&) = delete;
    UntilClosed& operator=(T to) {
        value = std::move(to);
        return *this;
    }
    operator T&() { return value; }
    operator const T&() const { return value; }
    T& operator*() { return value; }
    T* operator->() { return &value; }

private:
    T value;
};
