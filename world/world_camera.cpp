/*
 * Places the view when a world opens, changes its height and darkens it. The start takes the
 * corners from the running `World` and moves the camera before `ScrollCam` starts. From then on
 * `follow` says how much of a carried thing's step the view takes over.
 */
#include "world/world_camera.h"

#include "core/motion/rope.h"
#include "world/movable.h"
#include "world/rail.h"
#include "world/world.h"

void WorldCamera::started() {
    from = World::instance->from;
    to = World::instance->to;
    // Emptied as it is read, so that the next world does not open at this area again.
    auto area = std::exchange(*chosenArea, "");
    std::vector<Start> fitting;
    for (auto& one : starts)
        if (one.area == area && !area.empty()) fitting.push_back(one);
    // An empty or unknown area has picked nothing: chance then has all starts.
    if (fitting.empty()) fitting = starts;
    if (!fitting.empty()) setPosition(randomOf(fitting).at);
    if (!opening.empty())  // it flies faster than pictures are read
        for (Object* root : object().scene().roots) readAhead(root);
    ScrollCam::started();
}

void WorldCamera::zoom() {
    isNear = !isNear;
    zooming.stop();
    // Begins at the present size, so that a tap in mid-zoom turns back without a jump.
    zooming = number(camera()->size, isNear ? nearSize : farSize, 1, [this](float size) {
        camera()->size = size;
        lookAt(position());
    });
    if (zoomButton) zoomButton->get<Sprite>()->picture = isNear ? zoomOut : zoomIn;
}

void WorldCamera::darken(bool isDark) {
    if (!shade->object().isShown()) shade->colour.a = 0;
    shade->show();
    // An earlier fade to 0 must not run on, or its end would hide the shade in new rain.
    motion::stopAll(&shade->object());
    auto change = fade(shade, isDark ? 0.5f : 0, 1);
    if (!isDark) change.then([this] { shade->hide(); });
}

Vec2 WorldCamera::follow(const Object& carried, Vec2 step) const {
    // The view goes along with cars, but not with what only goes round.
    if (auto rail = carried.get<Rail>()) return {rail->follows() && !rail->isRound ? step.x : 0, 0};
    auto thing = carried.get<Movable>();
    // It stays there, wherever the view is.
    bool staysBehind = !thing && (carried.wholeGroup() == "UI" || carried.getAbove<Rope>());
    return staysBehind || (thing && !thing->isCarried()) ? Vec2{} : step;
}
