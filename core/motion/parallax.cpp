/*
 * Keeps a moving row of pieces endless by carrying them from the end they leave to the other one.
 * frame() carries one at a time, fillView() as many as a new view needs. Both sort again after
 * each carry, because they take front() for the leftmost piece and back() for the rightmost.
 */
#include "core/motion/parallax.h"

#include "core/scene_components/screen.h"
#include "engine/camera.h"

namespace {

bool isSeen(const Visual& visual) {
    auto cameras = findAll<Camera>();
    return std::any_of(cameras.begin(), cameras.end(), [&](auto& camera) { return camera->view().meets(visual.bounds()); });
}

}  // namespace

void Parallax::started() {
    for (Object* child : object().children())
        if (auto visual = child->get<Visual>()) pieces.push_back(visual);
    sortPieces();
    if (pieces.empty()) return;
    auto steps = static_cast<float>(pieces.size() - 1);
    // The last piece's own width is missing from the span, so one more gap is added: pieces at 0,
    // 10 and 20 give 20 * 3 / 2 = 30.
    length = steps > 0 ? (pieces.back()->position().x - pieces.front()->position().x) * (steps + 1) / steps
                       : pieces[0]->bounds().size().x;
    onNewShape.listen(this, &Parallax::fillView);
}

/// A wider screen shows where the row ended behind it: what has gone on to the other end comes back.
void Parallax::fillView() {
    Rect view = mainCamera()->view();
    bool isGoingLeft = direction.x < 0;
    // Ends after one carry less than there are pieces, even if the view is wider than the whole
    // row.
    for (size_t tries = pieces.size(); tries > 1; tries--) {
        Rect nearest = (isGoingLeft ? pieces.front() : pieces.back())->bounds();
        if (isGoingLeft ? nearest.min.x <= view.min.x : nearest.max.x >= view.max.x) return;
        auto farthest = isGoingLeft ? pieces.back() : pieces.front();
        farthest->object().setPosition(farthest->position() + Vec2{isGoingLeft ? -length : length, 0});
        sortPieces();
    }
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
    // A piece can also be unseen because it is still to come, so it must have passed the camera's
    // middle as well.
    if (isSeen(*watched) || (watched->position().x < middle) != isGoingLeft) return;
    auto left = isGoingLeft ? pieces.front() : pieces.back();
    left->object().setPosition(left->position() + Vec2{isGoingLeft ? length : -length, 0});
    sortPieces();
}
