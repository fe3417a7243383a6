/*
 * Turns an object's placement into JSON and back, with links to other objects kept as ids that
 * `ObjectFinder` resolves.
 */
#include "core/unused/saveable_object.h"

Json SaveableObject::captureState() const {
    Placement stats;
    stats.parentObject.linkTo(object().parent());
    for (Object* child : object().children()) stats.children.emplace_back().linkTo(child);
    stats.playerPosition = position();
    stats.playerEulerRotation = {object().flip().x, object().flip().y, object().localTurn()};
    return stats;
}

void SaveableObject::restoreState(const Json& state) {
    auto stats = state.get<Placement>();
    auto& angles = stats.playerEulerRotation;
    // The parent comes before the local turn, which is measured against it. An unknown id leaves
    // the present parent.
    if (auto parent = ObjectFinder::instance().objectWith(stats.parentObject.instanceID)) object().setParent(parent);
    setPosition(stats.playerPosition);
    object().setFlip(angles.x, angles.y);
    object().setLocalTurn(angles.z);
}
