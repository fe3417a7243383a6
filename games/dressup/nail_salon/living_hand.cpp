#include "games/dressup/nail_salon/living_hand.h"

#include <cmath>
#include <numbers>

namespace nail_salon {

constexpr float bending = 0.34f;  // seconds

Routine LivingHand::wiggle(Ref<Sprite> skin, Ref<Sprite> marks, std::vector<Ref<Object>> nails, float apart) {
    if (object().isShown()) co_return;
    for (auto& piece : object().children()) {
        auto pictures = piece->allBelow<Sprite>(true);
        pictures.at(0)->picture = skin->picture;
        pictures.at(1)->picture = marks->picture;
        for (auto& one : piece->children()) one->setLocalPosition(-piece->localPosition());
    }
    show();
    skin->setOn(false);
    marks->setOn(false);
    for (size_t i = 0; i < nails.size(); i++) {
        bend(static_cast<int>(i), nails[i]);
        co_await seconds(apart);
    }
    co_await seconds(bending);
    skin->setOn(true);
    marks->setOn(true);
    hide();
}

void LivingHand::bend(int finger, Ref<Object> nail) {
    constexpr float degrees = 9;
    Ref<Object> piece = object().child(finger + 1);
    Vec2 place = nail->localPosition() - piece->localPosition();
    float turn = nail->localTurn();
    number(0, 1, bending, [=](float progress) {
        float bent = std::sin(progress * std::numbers::pi_v<float>) * degrees;
        piece->setLocalTurn(bent);
        nail->setLocalPosition(piece->localPosition() + turned(place, bent));
        nail->setLocalTurn(turn + bent);
    });
}

}  // namespace nail_salon
