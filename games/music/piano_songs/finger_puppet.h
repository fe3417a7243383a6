#pragma once
#include "engine/animator.h"
#include "engine/sprite.h"

namespace piano_songs {

/// What all eight puppets wear at a time. A data asset: a template that carries this component.
class FingerPuppet : public Component {
public:
    /// A set leaves out the parts that its animal does not have.
    struct ChacterWiseIamge {
        Picture body, Ear, henHood, cowHorn, frogEye, normalExpression, selectedImage;
        std::vector<Picture> allExpression, allButtomBow, allHeadBow;  ///< one for each key
        Vec2 leftEarPos, rightEarPos;
        RECORD(ChacterWiseIamge, body, Ear, henHood, cowHorn, frogEye, normalExpression, selectedImage, allExpression,
               allButtomBow, allHeadBow, leftEarPos, rightEarPos)
    };
    COMPONENT(FingerPuppet, Component, images)
    ChacterWiseIamge images;
};

/// The puppet of one key. It sings when the key sounds.
class FingerPuppetFinger : public Component {
public:
    COMPONENT(FingerPuppetFinger, Component, body, leftEar, rightEar, henHood, leftcowHorn, rigtCowhorn, frogLeftEye,
              frogRightEye, buttomBow, headBow, selected, normalExpression, tapExpression, eyeTrans, fingerAnim)
    Ref<Sprite> body, leftEar, rightEar, henHood, leftcowHorn, rigtCowhorn, frogLeftEye, frogRightEye, buttomBow, headBow,
        selected;
    Ref<Sprite> normalExpression, tapExpression;
    Ref<Object> eyeTrans;
    Ref<Animator> fingerAnim;

    void dress(const FingerPuppet::ChacterWiseIamge& images, int key, bool hasEyesOnTop);
    void OnTap() { run(TapCoroutine()); }
    Routine TapCoroutine();
    void playIdleAnim() { fingerAnim->play("FingerPuppetIdle"); }
};

}  // namespace piano_songs
