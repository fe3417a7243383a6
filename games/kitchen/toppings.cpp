#include "games/kitchen/toppings.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/game.h"
#include "engine/touch.h"
#include "engine/visual.h"

constexpr int heldInFront = 400;

// ---- A topping

void Topping::follow(Vec2 finger) { setPosition(finger); }

void Topping::letGo() {
    for (auto& collider : collidersInBox(position(), object().localScale()))
        if (collider->get<ToppingGround>()) {
            SoundManager::instance->PlayButtonSound(1);
            isDropped = true;
            object().setParent(collider->object().parent());
            object().setLocalScale(stuckSize);
            shiftOrder(this, -heldInFront);
            punchScale(this, {0.2f, 0.2f}, 0.3f);
            return;
        }
    SoundManager::instance->PlayButtonSound(2);
    if (auto collider = get<Collider>()) collider->setOn(false);
    moveBy(this, {0, 1}, 0.1f).then([this] { moveBy(this, {0, -10}, 1.5f).ease(Ease::quadIn).then([this] { destroy(); }); });
}

void Topping::pressed() {
    if (!std::exchange(isDropped, false)) return;
    object().setParent(nullptr);
    shiftOrder(this, heldInFront);
}

void Topping::dragged() {
    if (!isDropped) follow(touchingFinger().position());
}

void Topping::released() {
    if (!isDropped) letGo();
}

// ---- The panel

void ToppingMaker::pressed() {
    SoundManager::instance->PlayButtonSound();
    taken = copyAt(item, touchingFinger().position())->get<Topping>();
}

void ToppingMaker::dragged() {
    if (taken) taken->follow(touchingFinger().position());
}

void ToppingMaker::released() {
    if (taken) taken->letGo();
    taken = nullptr;
}
