#include "games/kitchen/passing_food.h"

#include "core/helpers/small_hands.h"
#include "core/hint_hand/sliding_hand.h"
#include "core/sound_manager/sound_manager.h"

constexpr float belowTheView = -7;

void PassingFood::rideTo(float x, float time) {
    end = x;
    pace = (x - object().localPosition().x) / time;
    ride = moveLocal(this, {x, object().localPosition().y}, time).ease(Ease::linear).then([this] { destroy(); });
}

void PassingFood::pressed() {
    float height = liftOf(object()) ? taken.y : object().localPosition().y;  // it may still hop
    Drag::pressed();
    if (!isDragged) return;
    ride.stop();
    taken = {object().localPosition().x, height};
    takenAt = gameSeconds();
}

void PassingFood::released() {
    constexpr double longestTap = 2;
    if (!isDragged) return endHold();
    bool isTapped = isOnlyTapped() && gameSeconds() - takenAt < longestTap;
    if (isTapped || isTouchLost()) return hopOn();
    bool isTaken = isLetGo() && offer();
    endHold();
    if (!isTaken) return tumbleAway();
    findFirst<PassingFoodGame>()->getOn();
}

/// Back to its place in the row, which has gone on without it.
void PassingFood::hopOn() {
    constexpr float height = 0.5f, time = 0.35f;
    endHold();
    play(AudioClip("boing-small"), {.overlaps = true});
    float x = taken.x + pace * (static_cast<float>(gameSeconds() - takenAt) + time);
    bool isOver = pace > 0 ? x >= end : x <= end;
    Vec2 way = Vec2{x, taken.y} - object().localPosition();
    setCollider(true);
    hopping = jump(this, position() + way, height, 1, time).then([this, x, isOver] {
        if (isOver) return destroy();
        arrivedHome();
        rideTo(end, (end - x) / pace);
    });
}

void PassingFood::tumbleAway(float hop, float time) {
    playWrong();
    onRefused(this);
    move(this, position() + Vec2{0, hop}, time).ease(Ease::linear).then([this] {
        turnTo(this, -45, 0.2f);
        move(this, {position().x, belowTheView}, 2).ease(Ease::linear).then([this] { destroy(); });
    });
}

void PassingFoodGame::frame() {
    constexpr float patience = 5, inVain = 15;
    bool isStill = standstill.count() >= patience;
    withoutRight += frameSeconds();
    if (isFingerAtWork()) return hideHint();
    if ((isTutorialComplete && !isStill && withoutRight < inVain) || hand->object().isShown()) return;
    if (auto [food, eater] = wantedFood(); food) {
        hand->showWay(food, eater);
        endOfHint.stop();
        endOfHint = after(hand->animationDelay + hand->animationTime, [this] { hideHint(); });
        withoutRight = 0;
    }
}
