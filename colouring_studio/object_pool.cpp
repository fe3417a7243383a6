#include "colouring_studio/object_pool.h"

namespace colouring_studio {

ObjectPool::ObjectPool(const std::vector<Ref<Object>>& objectsToPool, Handler onAdd, Handler onRemove, Ref<Object> objectsHolder)
    : onAdd(std::move(onAdd)), onRemove(std::move(onRemove)) {
    constexpr Vec2 outOfSight{1000, 1000};
    constexpr float size = 0.6f;
    for (auto& one : objectsToPool) {
        auto made = copyAt(one, outOfSight, objectsHolder);
        made->setLocalScale(size);
        objectQueue.push_back(made);
    }
}

Ref<Object> ObjectPool::getFirstObject() {
    if (objectQueue.empty()) return nullptr;
    auto item = objectQueue.front();
    objectQueue.pop_front();
    onAdd(item);
    return item;
}

void ObjectPool::release(Ref<Object> item) {
    onRemove(item);
    objectQueue.push_back(item);
}

}  // namespace colouring_studio
