#include "games/arcade/bubble_vehicles/bubble_vehicles.h"

#include "core/hint_hand/tap_invitation.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/interface/tappable.h"
#include "engine/sprite.h"
#include "engine/touch.h"

namespace bubble_vehicles {

// ---- Bubbles

void ToyBubble::started() {
    if (auto invitation = get<TapInvitation>()) invitation->hand = BubbleVehiclesGame::instance->hand;
}

void ToyBubble::pressed() { scaleTo(this, {1.12f, 0.9f}, 0.08f); }

void ToyBubble::released() {
    if (!get<Collider>()->isOn()) return;  // another finger has popped it
    if (isTouchLost() || !isUnderFinger(object())) {
        scaleTo(this, 1, 0.3f).ease(Ease::backOut);
        return;
    }
    TapInvitation::endAll();
    if (vehicle) showVehicle();
    letGo();
    burstOpen();
}

void ToyBubble::showVehicle() {
    Colour& colour = vehicle->get<Visual>()->colour;
    colour.a += 0.33f;
    if (colour.a < 0.9f) return;
    colour = Colour();
    copyAt(awake, vehicle->position(), vehicle);
    fade(vehicle->parent()->child("Dream")->get<Visual>(), 0, 0.3f);
    vehicle->get<Animator>()->raise("isVehicleActive");
}

void ToyBubble::burstOpen() {
    copyAt(burst, position(), &object());
    after(0.2f, [this] { SoundManager::instance->playOn(get<AudioSource>()); });
}

void ToyBubble::letGo() {
    if (!object().children().empty()) object().child(0)->hide();
    get<Sprite>()->setOn(false);
    get<Collider>()->setOn(false);
    if (freed) copyAt(freed, position(), object().parent());
}

// ---- The street

void BubbleStop::started() { bringNext(); }

void BubbleStop::bringNext() {
    if (waiting) waiting->destroy();
    waiting = copyAt(next.at(turn), position(), &object());
    for (auto& bubble : waiting->allBelow<ToyBubble>()) bubble->vehicle = waiting->child("Vehicle");
    turn = (turn + 1) % next.size();
}

void BubbleVehiclesGame::started() {
    beginGame();
    letEachFingerHold();
}

}  // namespace bubble_vehicles
