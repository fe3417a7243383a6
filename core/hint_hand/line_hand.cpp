#include "core/hint_hand/line_hand.h"

#include "engine/game.h"

void LineHand::followLine(std::vector<Vec2> points) {
    if (points.empty()) return;
    show();
    pass(points);
}

/// It rests a moment where the line ends; a single point is pointed at.
void LineHand::pass(const std::vector<Vec2>& points) {
    constexpr float rest = 0.5f;
    motion::stopAll(handObject);
    handObject->setPosition(points[0]);
    handObject->hide();
    handObject->show();  // its trail begins anew
    follow(handObject, points, animSpeed, false).then([this, points] {
        move(handObject, points.back(), rest).then([this, points] {
            if (object().isShown()) pass(points);
        });
    });
}
