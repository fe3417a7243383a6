#include "games/arcade/bubble_vehicles/bubble_vehicles.h"

#include "core/hint_hand/tap_invitation.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/sprite.h"
#include "engine/touch.h"

namespace bubble_vehicles {

// ---- Bubbles

void BubbleTouch::started() {
    bubbleAudio = object().allBelow<AudioSource>();
    if (auto invitation = get<TapInvitation>()) invitation->hand = BubbleVehiclesGame::instance->hand;
}

void BubbleTouch::pressed() { scaleTo(this, {1.12f, 0.9f}, 0.08f); }

void BubbleTouch::released() {
    if (isTouchLost() || !get<Collider>()->holds(touchingFinger().position())) {
        scaleTo(this, 1, 0.3f).ease(Ease::backOut);
        return;
    }
    TapInvitation::endAll();
    if (vehicleIndex >= 0) showVehicle();
    removeBubble();
    bubbleBlast();
}

void BubbleTouch::showVehicle() {
    Colour& colour = correspondingVehicle->get<Visual>()->colour;
    float alpha = colour.a + 0.33f;
    if (alpha >= 0.9f)
        wakeVehicle();
    else
        colour.a = alpha;
}

void BubbleTouch::wakeVehicle() {
    auto look = correspondingVehicle->get<Visual>();
    if (look->colour != Colour()) {
        auto blast = copyAt(unlockedTemplate, correspondingVehicle->position(), correspondingVehicle);
        after(1.5f, [blast] {
            if (blast) blast->destroy();
        });
    }
    if (auto dream = correspondingVehicle->parent()->child("Dream")) fade(dream->get<Visual>(), 0, 0.3f);
    correspondingVehicle->get<Animator>()->raise("isVehicleActive");
    look->colour = Colour();
}

void BubbleTouch::bubbleBlast() {
    copyAt(blastTemplate, position(), &object());
    after(0.2f, [this] { SoundManager::instance->playOn(bubbleAudio.at(0)); });
}

void BubbleTouch::removeBubble() {
    if (!object().children().empty()) object().child(0)->hide();
    get<Sprite>()->setOn(false);
    get<Collider>()->setOn(false);
    if (otherTemplate) copyAt(otherTemplate, position(), object().parent());
}

// ---- The street

void BubbleStop::started() { bringNext(); }

void BubbleStop::bringNext() {
    if (waiting) waiting->destroy();
    waiting = copyAt(next.at(turn), position(), &object());
    for (auto& bubble : waiting->allBelow<BubbleTouch>()) bubble->correspondingVehicle = waiting->child("Vehicle");
    turn = (turn + 1) % next.size();
}

void BubbleVehiclesGame::started() {
    beginGame();
    letEachFingerHold();
}

}  // namespace bubble_vehicles
