#include "colouring_studio/fixed_object_pooling.h"

namespace colouring_studio {

FixedObjectPooling::FixedObjectPooling(const std::vector<Ref<Object>>& objectsToPool, Handler onAdd, Handler onRemove,
                                       Ref<Object> objectsHolder)
    : OnAdd(std::move(onAdd)), OnRemove(std::move(onRemove)) {
    constexpr Vec2 outOfSight{1000, 1000};
    constexpr float size = 0.6f;
    for (auto& one : objectsToPool) {
        auto made = copyAt(one, outOfSight, objectsHolder);
        made->setLocalScale(size);
        objectQueue.push_back(made);
    }
}

Ref<Object> FixedObjectPooling::GetFirstObject() {
    if (objectQueue.empty()) return nullptr;
    auto item = objectQueue.front();
    objectQueue.pop_front();
    OnAdd(item);
    return item;
}

void FixedObjectPooling::Release(Ref<Object> item) {
    OnRemove(item);
    objectQueue.push_back(item);
}

}  // namespace colouring_studio
