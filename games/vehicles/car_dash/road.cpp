/*
 * Lays a road piece by piece as the camera comes near and hides pieces it has left behind. Each
 * piece is copied once, dressed in this road's pictures, given friends at its posts and things
 * buried below, and afterwards only shown or hidden.
 */
#include "games/vehicles/car_dash/road.h"

#include <array>

#include "engine/camera.h"
#include "engine/sprite.h"
#include "games/vehicles/car_dash/road_side.h"

namespace car_dash {

namespace {
constexpr float pieceLength = 12;

std::string_view shapeOf(const Picture& picture) { return std::string_view(picture.name()).substr(0, picture.name().find(' ')); }
}  // namespace

void Road::frame() {
    constexpr float near = 32;
    laid.resize(pieces.size());
    for (size_t i = 0; i < pieces.size(); i++) {
        // On a road at 0, piece 2 has its middle at 30 and is there while the camera is between -2
        // and 62.
        float middle = position().x + pieceLength * (static_cast<float>(i) + 0.5f);
        bool isNear = std::abs(middle - mainCamera()->position().x) < near;
        if (laid[i])
            laid[i]->setShown(isNear);
        else if (isNear)
            laid[i] = lay(i);
    }
}

Ref<Object> Road::lay(size_t number) {
    auto piece = copyAt(pieces[number], position() + Vec2{pieceLength * static_cast<float>(number), 0}, this);
    auto look = piece->get<Sprite>();
    for (auto& one : ground)
        if (shapeOf(one) == shapeOf(look->picture)) look->picture = one;
    for (auto& thing : piece->allBelow<LooseThing>()) thing->get<Sprite>()->picture = loose;
    for (Ref<Object> post : piece->children())
        if (post->name == "Post") copyAt(friends.at(guests++ % friends.size()), post->position(), post);
    bury(piece, number);
    return piece;
}

void Road::bury(Ref<Object> piece, size_t number) const {
    constexpr std::array places{0.3f, 6.3f};
    constexpr float depth = 2.05f;
    if (buried.empty()) return;
    for (size_t i = 0; i < places.size(); i++) {
        float valley = 0;
        // The last point not beyond the place counts, and only if it lies below 0; hills do not
        // lift what is buried.
        for (Vec2 point : *piece->get<Edge>()->points)
            if (point.x <= places[i]) valley = std::min(0.f, point.y);
        copyAt(buried[(number * places.size() + i) % buried.size()], piece->position() + Vec2{places[i], valley - depth}, piece);
    }
}

}  // namespace car_dash
