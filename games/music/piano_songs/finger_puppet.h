#pragma once
#include "engine/animator.h"
#include "engine/sprite.h"

namespace piano_songs {

/// What all eight puppets wear at a time. A data asset: a template that carries this component.
class PuppetCostume : public Component {
public:
    /// A set leaves out the parts that its animal does not have.
    struct PictureSet {
        Picture body, Ear, henHood, cowHorn, frogEye, normalExpression, selectedImage;
        std::vector<Picture> allExpression, allButtomBow, allHeadBow;  ///< one for each key
        Vec2 leftEarPos, rightEarPos;
        RECORD(PictureSet, body, Ear, henHood, cowHorn, frogEye, normalExpression, selectedImage, allExpression, allButtomBow,
               allHeadBow, leftEarPos, rightEarPos)
    };
    COMPONENT(PuppetCostume, Component, images)
    PictureSet images;
};

/// The puppet of one key. It sings when the key sounds.
class KeyPuppet : public Component {
public:
    COMPONENT(KeyPuppet, Component, body, leftEar, rightEar, henHood, leftCowHorn, rightCowHorn, frogLeftEye, frogRightEye,
              bottomBow, headBow, selected, normalExpression, tapExpression, eyeTrans, finger)
    Ref<Sprite> body, leftEar, rightEar, henHood, leftCowHorn, rightCowHorn, frogLeftEye, frogRightEye, bottomBow, headBow,
        selected;
    Ref<Sprite> normalExpression, tapExpression;
    Ref<Object> eyeTrans;
    Ref<Animator> finger;

    void dress(const PuppetCostume::PictureSet& images, int key, bool hasEyesOnTop);
    void onTap() { run(tapCoroutine()); }
    Routine tapCoroutine();
    void playIdleAnim() { finger->play("FingerPuppetIdle"); }
};

}  // namespace piano_songs
