#include "core/hint_hand/line_hand.h"

#include "engine/game.h"

void LineHand::followLines(std::vector<std::vector<Vec2>> ways) {
    std::erase_if(ways, [](auto& way) { return way.empty(); });
    if (ways.empty()) return;
    lines = std::move(ways);
    show();
    pass(0);
}

/// It rests a moment where the line ends; a single point is pointed at.
void LineHand::pass(size_t line) {
    constexpr float rest = 0.5f;
    auto& points = lines[line];
    motion::stopAll(handObject);
    handObject->setPosition(points[0]);
    handObject->hide();
    handObject->show();  // its trail begins anew
    follow(handObject, points, animSpeed / static_cast<float>(lines.size()), false).then([this, line] {
        move(handObject, lines[line].back(), rest).then([this, line] {
            if (object().isShown()) pass((line + 1) % lines.size());
        });
    });
}
