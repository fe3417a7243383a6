#include "games/dressup/nail_salon/design/real_hand.h"

#include "core/pictures/picture_folder.h"
#include "core/sound_manager/sound_manager.h"
#include "games/dressup/nail_salon/free_design.h"

namespace nail_salon {

namespace {
constexpr Vec2 photoRoom{8.6f, 6.5f};
constexpr float smallestNail = 0.2f, largestNail = 0.6f;  // nails
constexpr float widestTurn = 90;
// How the drawn hand lies on the photograph. The camera shows it, pale, and the child lays its own hand there.
constexpr float pale = 0.9f;
constexpr Vec2 wrist{0, -4.25f};
}  // namespace

bool RealHand::open() {
    return dialog->open([this](const Texture& photo) { lay(photo); }, [] { FreeDesign::instance->comeIn(); });
}

RealHand* RealHand::beingFitted() { return instance && instance->isUsed && !instance->areNailsLaid ? instance.get() : nullptr; }

void RealHand::flip() {
    playClick();
    isFlipped = !isFlipped;
    outline->setLocalScale(outline->localScale() * Vec2{-1, 1});
}

void RealHand::lay(const Texture& photo) {
    isUsed = true;
    ownHand->picture = closeUp->picture = fittedInto(photoRoom, photo);
    paper->stretch = ownHand->picture.size() - Vec2{2.4f, 2.4f};
    paper->object().show();
    for (auto& one : drawn) one->hide();
    auto& salon = *FreeDesign::instance;
    float side = isFlipped ? -1 : 1;
    for (auto& place : salon.places) {
        place->setLocalPosition(ownHand->object().localPosition() + wrist + place->localPosition() * Vec2{side, 1} * pale);
        place->setLocalTurn(place->localTurn() * side);
        place->setLocalScale(place->localScale().x * pale);
    }
    salon.photoPanel->handCamera->size = 6.2f;  // sees all of it
    salon.comeIn();
    salon.showHandPanel(false);
    placing->show();
    choose(*salon.nails.at(0), {});
}

// ---- Five nails find their fingers

void RealHand::choose(const Nail& nail, Vec2 finger) {
    chosen = nail.object().parent();
    offset = chosen->position() - finger;
    sizeSlider->value = (chosen->localScale().x - smallestNail) / (largestNail - smallestNail);
    turnSlider->value = 0.5f - chosen->localTurn() / (2 * widestTurn);
}

/// No nail leaves the photograph.
void RealHand::follow(Vec2 finger) {
    chosen->setPosition(finger + offset);
    Vec2 middle = ownHand->object().localPosition(), place = chosen->localPosition() - middle;
    Vec2 edge = photoRoom * 0.45f;
    chosen->setLocalPosition(middle + Vec2{std::clamp(place.x, -edge.x, edge.x), std::clamp(place.y, -edge.y, edge.y)});
}

void RealHand::resizeNail() { chosen->setLocalScale(mix(smallestNail, largestNail, sizeSlider->value)); }
void RealHand::turnNail() { chosen->setLocalTurn((0.5f - turnSlider->value) * 2 * widestTurn); }

void RealHand::finishLaying() {
    playClick();
    areNailsLaid = true;
    placing->hide();
    FreeDesign::instance->showHandPanel(true);
}

/// The photograph lies under the large nail as it does under the small one.
void RealHand::comeClose(const Object& place) {
    if (!isUsed) return;
    float larger = 1 / place.localScale().x;
    auto& photo = closeUp->object();
    photo.setLocalPosition(turned(ownHand->object().localPosition() - place.localPosition(), -place.localTurn()) * larger);
    photo.setLocalTurn(-place.localTurn());
    photo.setLocalScale(larger);
    photo.show();
}

}  // namespace nail_salon
