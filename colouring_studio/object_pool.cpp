/*
 * Copies each given thing once and lends the copies out, the longest waiting first, calling a
 * handler whenever one leaves or returns.
 */
#include "colouring_studio/object_pool.h"

namespace colouring_studio {

ObjectPool::ObjectPool(const std::vector<Ref<Object>>& things, Handler onAdd, Handler onRemove, Ref<Object> holder)
    : onAdd(std::move(onAdd)), onRemove(std::move(onRemove)) {
    constexpr Vec2 outOfSight{1000, 1000};
    constexpr float size = 0.6f;
    for (auto& one : things) {
        auto made = copyAt(one, outOfSight, holder);
        made->setLocalScale(size);
        waiting.push_back(made);
    }
}

Ref<Object> ObjectPool::take() {
    // Null is a normal answer here, and onAdd is not called for it.
    if (waiting.empty()) return nullptr;
    auto item = waiting.front();
    waiting.pop_front();
    onAdd(item);
    return item;
}

void ObjectPool::release(Ref<Object> item) {
    onRemove(item);
    waiting.push_back(item);
}

}  // namespace colouring_studio
