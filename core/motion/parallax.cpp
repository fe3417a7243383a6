#include "core/motion/parallax.h"

#include "engine/camera.h"

namespace {

bool isSeen(const Visual& visual) {
    auto cameras = findAll<Camera>();
    return std::any_of(cameras.begin(), cameras.end(), [&](auto& camera) { return camera->view().meets(visual.bounds()); });
}
float width(const Visual& visual) { return visual.bounds().size().x; }
void moveTo(const Visual& visual, float x) { visual.object().setPosition({x, visual.position().y}); }

}  // namespace

void Parallax::started() {
    for (Object* child : object().children())
        if (auto visual = child->get<Visual>()) pieces.push_back(visual);
    sortPieces();
}

void Parallax::sortPieces() {
    std::stable_sort(pieces.begin(), pieces.end(), [](auto& a, auto& b) { return a->position().x < b->position().x; });
}

void Parallax::frame() {
    setPosition(position() + turned(speed * direction, object().turn()) * frameSeconds());
    if (pieces.empty()) return;
    bool isGoingLeft = direction.x < 0;
    auto watched = isGoingLeft ? pieces.at(checkChildNo) : pieces.back();
    float middle = mainCamera()->position().x;
    if (isSeen(*watched) || (watched->position().x < middle) != isGoingLeft) return;
    auto first = pieces.front(), last = pieces.back();
    if (isGoingLeft)
        moveTo(*first, last->position().x + width(*last));
    else
        moveTo(*last, first->position().x - width(*first));
    sortPieces();
}
