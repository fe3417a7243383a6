#include "rewards/ticket_playroom/toy_train/toy_train.h"

#include <span>

#include "engine/sprite.h"
#include "rewards/toys/toys.h"

namespace ticket_playroom {

// ---- The open wagon

TrainWagon::TrainWagon() {
    takes = "Throwable";
    room = 99;
    size = 0.85f;
}

void TrainWagon::arrange() {
    constexpr float seconds = 0.25f, rows = 3;
    auto toys = content();
    size_t inRow = std::max<size_t>(2, static_cast<size_t>(std::ceil(toys.size() / rows)));
    auto boxOf = [&](Ref<Movable>& toy) {
        Rect box = toy->get<Sprite>()->box();
        float scale = toy->ownSize() * size;
        return Rect{box.min * scale, box.max * scale};
    };
    float height = 0;
    for (size_t from = 0; from < toys.size(); from += inRow) {
        std::span row(&toys[from], std::min(inRow, toys.size() - from));
        float whole = 0, highest = 0;
        for (auto& toy : row) whole += boxOf(toy).size().x;
        float share = std::min(1.f, width / whole), x = -whole * share / 2;
        for (auto& toy : row) {
            Rect box = boxOf(toy);
            moveLocal(toy, {x - box.min.x * share, height - box.min.y * share}, seconds);
            scaleTo(toy, toy->ownSize() * size * share, seconds);
            x += box.size().x * share;
            highest = std::max(highest, box.size().y * share);
        }
        height += highest;
    }
}

// ---- The mirror

MirrorWagon::MirrorWagon() {
    takes = "Throwable";
    size = 0.85f;
}

bool MirrorWagon::wants(const Movable& thing) const {
    auto toy = thing.get<PlayroomToy>();
    return Spot::wants(thing) && toy && toy->kind().ridesTrain;
}

void MirrorWagon::came(Movable& toy) {
    if (image) image->destroy();
    seen = &toy;
    image = copyLooks(&toy.object(), glass);
}

/// As the toy rises its image sinks.
void MirrorWagon::lateFrame() {
    constexpr float farthest = 1.2f;
    if (!image) return;
    if (!seen || distance(seen->position(), position()) > farthest) return image->destroy();
    Vec2 away = seen->position() - position();
    image->setPosition(position() + Vec2{away.x, -away.y});
    Vec2 scale = seen->object().scale();
    image->setLocalScale({scale.x, -scale.y});
}

}  // namespace ticket_playroom
