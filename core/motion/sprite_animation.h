#pragma once
#include "engine/sprite.h"

/// Shows pictures one after another, or grows and shrinks, for ever.
class SpriteAnimation : public Component {
public:
    enum Kind { SpriteSwap, Scale };
    enum Sequence { Forward, Reverse };
    COMPONENT(SpriteAnimation, Component, changeInterval, inBetweenDelay, startScaleValue, endScaleValue, pictures, animationType,
              animationSequence, isPlaySound)
    float changeInterval = 0.1f;  ///< seconds for one picture, or for growing
    float inBetweenDelay = 0;
    float startScaleValue = 1, endScaleValue = 1.2f;
    std::vector<Picture> pictures;
    Kind animationType = SpriteSwap;
    Sequence animationSequence = Forward;  ///< reversed, it turns round each time it is shown
    bool isPlaySound = false;              ///< sounds like the hand that appears

    void enabled() override;

private:
    Routine pulse();
    Routine swap();
};

/// Lets the elements of a panel glide or grow into their places when it is shown.
class PanelEntrance : public Component {
public:
    enum Kind { Position, Scale, PositionAndScale };
    enum Side { Left, Right, Top, Bottom, TopLeft, TopRight, BottomLeft, BottomRight };
    struct Element {
        Kind animationType = Position;
        Side from = Left;  ///< where it comes from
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
