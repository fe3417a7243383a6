/*
 * Fits a picture to the camera's view, picks a scroll list, and holds a car at the camera's x.
 */
#include "core/unused/screens.h"

void AutoStretchSprite::started() {
    Vec2 seen = mainCamera()->view().size(), size = get<Sprite>()->box().size();
    Vec2 scale = object().localScale(), place = object().localPosition();
    // A view 20 wide and a picture 5 wide give a scale of 4.
    if (stretchWidth) scale.x = seen.x / size.x, place.x = 0;
    if (stretchHeight) scale.y = seen.y / size.y, place.y = 0;
    object().setLocalScale(scale);
    object().setLocalPosition(place);
}

void PlatformList::enabled() {
    androidScrollView->show();
    iosScrollView->hide();
}

void CentredCar::frame() { myCar->setPosition({cam->position().x, myCar->position().y}); }
