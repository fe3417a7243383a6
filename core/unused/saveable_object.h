/*
 * Declares the record in which an object's placement is saved, and the component that fills and
 * applies it. The JSON keys are the field names, so renaming a field cuts it off from states
 * already saved.
 */
#pragma once
#include <nlohmann/json.hpp>

#include "core/scene_state/saveable.h"

/// Keeps where an object is: its place, its turn and what it hangs on.
class SaveableObject : public Component, public Saveable {
public:
    COMPONENT(SaveableObject, Component)
    struct Angles {
        // x and y carry the flips, z the local turn.
        float x = 0, y = 0, z = 0;
        NLOHMANN_DEFINE_TYPE_INTRUSIVE_WITH_DEFAULT(Angles, x, y, z)
    };
    struct Placement {
        SaveableEntity::ObjectLink parentObject;
        std::vector<SaveableEntity::ObjectLink> children;
        Vec2 playerPosition;
        Angles playerEulerRotation;
        // A key that the JSON lacks takes its default instead of throwing.
        NLOHMANN_DEFINE_TYPE_INTRUSIVE_WITH_DEFAULT(Placement, parentObject, children, playerPosition, playerEulerRotation)
    };
    std::string stateName() const override { return "ZB.SaveSystem.Demo.SaveableObject"; }
    Json captureState() const override;
    void restoreState(const Json& state) override;
};
