#include "core/drag/belonging.h"

bool ThingWithPlace::isInPlay() const {
    auto collider = get<Collider>();
    return !isDropped && (isDragged || (collider && collider->isWorking()));
}
