#include "games/music/piano_songs/finger_puppet.h"

namespace piano_songs {

void KeyPuppet::dress(const PuppetCostume::PictureSet& images, int key, bool hasEyesOnTop) {
    body->picture = images.body;
    leftEar->picture = rightEar->picture = images.Ear;
    leftEar->object().setLocalPosition(images.leftEarPos);
    rightEar->object().setLocalPosition(images.rightEarPos);
    henHood->picture = images.henHood;
    leftCowHorn->picture = rightCowHorn->picture = images.cowHorn;
    frogLeftEye->picture = frogRightEye->picture = images.frogEye;
    normalExpression->picture = images.normalExpression;
    tapExpression->picture = images.allExpression.at(key);
    headBow->picture = images.allHeadBow.at(key);
    bottomBow->picture = images.allButtomBow.at(key);
    selected->picture = images.selectedImage;
    eyeTrans->setLocalPosition({0, hasEyesOnTop ? 0.8f : 0.1f});
    headBow->object().setLocalPosition({0.63f, hasEyesOnTop ? 2.048f : 2.301f});
}

Routine KeyPuppet::tapCoroutine() {
    finger->play("FingerPuppetTap");
    normalExpression->hide();
    tapExpression->show();
    co_await seconds(0.5f);
    normalExpression->show();
    tapExpression->hide();
}

}  // namespace piano_songs
