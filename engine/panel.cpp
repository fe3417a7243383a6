/*
 * Keeps objects in step with the main camera. Each ViewBound enters itself in one list when
 * enabled and takes its place at once; followView then calls follow on those that take part, late
 * in each frame.
 */
#include "engine/panel.h"

#include "engine/draw_list.h"

namespace {

std::vector<ViewBound*> bound;

const bool isFollowing = (game::at(game::Phase::late, followView), true);

}  // namespace

void followView() {
    // Goes by index, since an iterator would not survive a new entry made on the way.
    for (size_t i = 0; i < bound.size(); i++)
        if (takesPart(bound[i]->object())) bound[i]->follow();
}

void ViewBound::enabled() {
    bound.push_back(this);
    follow();
}
void ViewBound::disabled() { std::erase(bound, this); }

void Panel::enabled() {
    ViewBound::enabled();
    DrawList::all().panels.push_back(this);
    DrawList::all().regroup();
}
void Panel::disabled() {
    ViewBound::disabled();
    std::erase(DrawList::all().panels, this);
    DrawList::all().regroup();
}

void Panel::frame() {
    constexpr float share = 0.2f, close = 0.005f;
    // Goes a fifth of the remaining way each frame, from 0 towards 2 by way of 0.4 and 0.72, and
    // snaps to the end when close.
    raised = std::abs(raise - raised) < close ? raise : mix(raised, raise, share);
}

void Panel::follow() {
    auto camera = mainCamera();
    if (!camera) return;
    object().setPosition(camera->position() + Vec2{0, raised * camera->reach() / 5});
    object().setTurn(camera->object().turn());
    auto above = object().parent();  // may be a panel itself
    Vec2 around = above ? above->scale() : Vec2{1, 1};
    float size = camera->reach() / 5;
    object().setLocalScale({around.x == 0 ? size : size / around.x, around.y == 0 ? size : size / around.y});
}

void Anchor::follow() {
    float half = viewWidth() / 2;
    if (half == std::exchange(screen, half)) return;
    float outwards = side == Side::left ? -1.f : 1.f;
    bool hasComeCloser = edge != 0 && outwards * object().localPosition().x < nearest - 0.01f;
    if (nearest && hasComeCloser) return;  // the game has called it to the middle
    // With x 2 on the left and half 8, the object goes to -6 and edge to -8. If nearest is 5.4 and
    // half 7, now becomes 7.4 and x -5.4.
    float inset = outwards * (edge - object().localPosition().x);
    float now = half;
    if (nearest && nearest + inset > half) {
        constexpr float leastRoom = 0.6f;  // with less the edge would cut it in half, and it stays outside
        bool hasRoom = half - nearest > leastRoom;
        now = std::max(nearest + inset, hasRoom ? half : half + 2 * inset);
    }
    now *= outwards;
    object().setLocalPosition(object().localPosition() + Vec2{now - edge, 0});
    edge = now;
}

void Drift::follow() {
    auto camera = mainCamera();
    // With share 0.25 and the camera at 4, carried is 3. Just the difference is added, so the
    // object's own movement is kept.
    Vec2 now = camera ? camera->position() * (1 - share) : carried;
    if (now == carried) return;
    object().setLocalPosition(object().localPosition() + now - carried);
    carried = now;
}
