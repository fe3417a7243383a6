#pragma once
#include "engine/sprite.h"

/// Shows pictures one after another, or grows and shrinks, for ever.
class SpriteAnimation : public Component {
public:
    enum Kind { spriteSwap, scale };
    enum Sequence { forward, reverse };
    COMPONENT(SpriteAnimation, Component, changeInterval, inBetweenDelay, startScaleValue, endScaleValue, pictures, animationType,
              animationSequence, isPlaySound)
    float changeInterval = 0.1f;  ///< seconds for one picture, or for growing
    float inBetweenDelay = 0;
    float startScaleValue = 1, endScaleValue = 1.2f;
    std::vector<Picture> pictures;
    Kind animationType = spriteSwap;
    Sequence animationSequence = forward;  ///< reversed, it turns round each time it is shown
    bool isPlaySound = false;              ///< sounds like the hand that appears

    void enabled() override;

private:
    Routine pulse();
    Routine swap();
};

/// Lets the elements of a panel glide or grow into their places when it is shown.
class PanelEntrance : public Component {
public:
    enum class Kind { position, scale, positionAndScale };
    enum Side { left, right, top, bottom, topLeft, topRight, bottomLeft, bottomRight };
    struct Element {
        Kind animationType = Kind::position;
        Side from = left;  ///< where it comes from
        Ref<Object> element;
        Ease easeType = defaultEase;
        float animationTime = 0.5f, delayTime = 0;
        Vec2 fromScale;
        RECORD(Element, animationType, from, element, easeType, animationTime, delayTime, fromScale)
    };
    COMPONENT(PanelEntrance, Component, elements)
    std::vector<Element> elements;

    void enabled() override;
    void disabled() override;
};
