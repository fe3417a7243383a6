#include "games/kitchen/passing_food.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"

constexpr float belowTheView = -7;

void PassingFood::rideTo(float x, float time) {
    moveLocal(this, {x, object().localPosition().y}, time).ease(Ease::linear).then([this] { destroy(); });
}

void PassingFood::pressed() {
    Drag::pressed();
    if (isDragged) motion::stopAll(this);
}

void PassingFood::released() {
    GameManager::instance->isDragged = false;
    if (!isDragged) return;
    bool isTaken = isLetGo() && offer();
    isDragged = false;
    if (!isTaken) tumbleAway();
}

void PassingFood::tumbleAway(float hop, float time) {
    SoundManager::instance->PlayButtonSound(2);
    move(this, position() + Vec2{0, hop}, time).ease(Ease::linear).then([this] {
        turnTo(this, -45, 0.2f);
        move(this, {position().x, belowTheView}, 2).ease(Ease::linear).then([this] { destroy(); });
    });
}
