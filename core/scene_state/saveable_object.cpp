#include "core/scene_state/saveable_object.h"

Json SaveableObject::CaptureState() const {
    PlayerStats stats;
    stats.parentObject.GetIDFromGameObject(object().parent());
    for (Object* child : object().children()) stats.children.emplace_back().GetIDFromGameObject(child);
    stats.playerPosition = position();
    stats.playerEulerRotation = {object().flip().x, object().flip().y, object().localTurn()};
    return stats;
}

void SaveableObject::RestoreState(const Json& state) {
    auto stats = state.get<PlayerStats>();
    auto& angles = stats.playerEulerRotation;
    if (auto parent = ObjectFinderUtils::Instance().TryGetGameObject(stats.parentObject.instanceID)) object().setParent(parent);
    setPosition(stats.playerPosition);
    object().setFlip(angles.x, angles.y);
    object().setLocalTurn(angles.z);
}
