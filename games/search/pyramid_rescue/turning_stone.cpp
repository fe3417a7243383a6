#include "games/search/pyramid_rescue/turning_stone.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace pyramid_rescue {

constexpr float push = 0.5f;

void TurningStone::carve(const Picture& stone, std::vector<Picture> newSigns) {
    signs = std::move(newSigns);
    at = 0;
    for (auto& side : sides) side->picture = stone;
    showSide(0, 0, 1, 0);
    showSide(1, 0, 0, 0);
    rim->hide();
}

void TurningStone::turn(int sidesOn) {
    steps += sidesOn;
    if (!std::exchange(isGoing, true)) run(go());
}

int TurningStone::beside(int way) const {
    int count = static_cast<int>(signs.size());
    return (static_cast<int>(at) + way + count) % count;
}

/// A block seen from the front: one side gets narrower while the next one comes round the corner.
Routine TurningStone::go() {
    rim->hide();
    while (steps != 0) {
        int way = steps > 0 ? 1 : -1, next = beside(way);
        play(grinding, {.overlaps = true});
        co_await number(0, 90, 0.3f, [this, way, next](float degrees) {
            float angle = degrees * 0.01745329f, front = std::cos(angle) / (std::cos(angle) + std::sin(angle));
            auto to = static_cast<float>(way);
            showSide(0, static_cast<int>(at), front, to * (front - 1) / 2);
            showSide(1, next, 1 - front, to * front / 2);
        }).ease(Ease::sineInOut);
        at = static_cast<size_t>(next);
        showSide(0, next, 1, 0);
        showSide(1, next, 0, 0);
        steps -= way;
    }
    isGoing = false;
    if (onRest) onRest();
}

/// The more it turns away, the darker it is.
void TurningStone::showSide(int side, int sign, float share, float middle) {
    auto& stone = *sides.at(side);
    stone.object().setLocalScale(Vec2{std::max(share, 0.01f), 1});
    stone.object().setLocalPosition({middle * width, 0});
    float light = 0.6f + 0.4f * share;
    stone.colour = {light, light, light, share > 0.02f ? 1.f : 0.f};
    auto picture = stone.object().child(0)->get<Sprite>();
    picture->picture = signs.at(sign);
    picture->colour = stone.colour;
    picture->object().setLocalPosition(signPlace);
}

void TurningStone::pressed() {
    wasPushed = false;
    pressedAt = touchingFinger().position().x;
    if (!isTurning()) punchScale(this, {-0.05f, -0.05f}, 0.25f);
}

void TurningStone::dragged() {
    float way = touchingFinger().position().x - pressedAt;
    if (isLocked || wasPushed || std::abs(way) < push) return;
    wasPushed = true;
    turn(way < 0 ? 1 : -1);
}

void TurningStone::released() {
    if (!isLocked && !wasPushed && !isTouchLost()) turn(1);
}

}  // namespace pyramid_rescue
