#include "games/kitchen/passing_food.h"

#include "core/helpers/small_hands.h"
#include "core/hint_hand/sliding_hand.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/sprite.h"

constexpr float belowTheView = -7;

void PassingFood::rideTo(float x, float time) {
    ride = moveLocal(this, {x, object().localPosition().y}, time).ease(Ease::linear).then([this] { destroy(); });
}

void PassingFood::pressed() {
    Drag::pressed();
    if (!isDragged) return;
    ride.pause();
    taken = object().localPosition();
}

void PassingFood::released() {
    if (!isDragged) return endHold();
    if (isOnlyTapped()) return hopOn();
    ride.stop();
    bool isTaken = isLetGo() && offer();
    endHold();
    if (!isTaken) tumbleAway();
}

void PassingFood::hopOn() {
    endHold();
    play(AudioClip("boing-small"), {.overlaps = true});
    moveLocal(this, taken + Vec2{0, 0.5f}, 0.15f).then([this] {
        moveLocal(this, taken, 0.2f).ease(Ease::quadIn).then([this] {
            arrivedHome();
            ride.goOn();
        });
    });
}

void PassingFood::showWay(Ref<SlidingHand> hand, Ref<Object> to) {
    auto sprites = object().allBelow<Sprite>();
    sprites.push_back(get<Sprite>());
    auto masked = sprites.back()->masked;
    for (auto& sprite : sprites) sprite->masked = Masked::always;  // the hand carries a copy beyond all masks
    hand->showWay(this, to);
    for (auto& sprite : sprites) sprite->masked = masked;
    hand->after(hand->animationDelay + hand->animationTime, [hand] { hand->object().hide(); });
}

void PassingFood::tumbleAway(float hop, float time) {
    SoundManager::instance->playButtonSound(2);
    onRefused(this);
    move(this, position() + Vec2{0, hop}, time).ease(Ease::linear).then([this] {
        turnTo(this, -45, 0.2f);
        move(this, {position().x, belowTheView}, 2).ease(Ease::linear).then([this] { destroy(); });
    });
}

void PassingFoodGame::frame() {
    constexpr float patience = 5;
    bool isStill = standstill.count() >= patience;
    if ((isTutorialComplete && !isStill) || hand->object().isShown()) return;
    if (auto [food, eater] = wantedFood(); food) food->get<PassingFood>()->showWay(hand, eater);
}
