#pragma once
#include <deque>
#include <functional>

#include "engine/game.h"

namespace colouring_studio {

/// Things that cross the view again and again. All are made at the beginning, and when every one is out, none comes.
class ObjectPool {
public:
    using Handler = std::function<void(Ref<Object>)>;
    ObjectPool() = default;
    ObjectPool(const std::vector<Ref<Object>>& things, Handler onAdd, Handler onRemove, Ref<Object> holder);

    /// None if all are out.
    Ref<Object> take();
    void release(Ref<Object> item);

private:
    std::deque<Ref<Object>> waiting;
    Handler onAdd, onRemove;  ///< one leaves the pool, or comes back
};

}  // namespace colouring_studio
