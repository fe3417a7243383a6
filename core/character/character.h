#pragma once
#include "engine/animator.h"
#include "engine/sprite.h"

/// What scenes need to know of a figure that plays along.
class Character : public Component {
public:
    COMPONENT(Character, Component, colouredObjects, bodyParts, animator, mouth, setLayer)
    std::vector<Ref<Visual>> colouredObjects;  ///< parts that games recolour
    std::vector<Ref<Visual>> bodyParts;        ///< the body, which games tint as a whole
    Ref<Animator> animator;
    Ref<Object> mouth;  ///< where food goes
    bool setLayer = true;

    void started() override { applyLayer(); }
    void applyLayer() {
        if (setLayer) moveToLayer(this, Layer("Character"));
    }
};
