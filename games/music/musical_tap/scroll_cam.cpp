/*
 * Moves the camera once to the left end, the right end and back to the middle, and then lets a
 * finger drag it. Until that tour has ended, frame() does nothing, so a drag needs a press that
 * comes after it.
 */
#include "games/music/musical_tap/scroll_cam.h"

#include "core/game_manager/game_manager.h"
#include "engine/touch.h"
#include "games/music/musical_tap/scene_manager_vuv_musical.h"

namespace musical_tap {

void ScrollCam::started() {
    // From half the place's width to the camera's reach: 16 with a view 20 wide leaves 6.
    scrollXextendValue -= zoomCamera->view().size().x / 2;
    run(ScrollBg());
}

Routine ScrollCam::ScrollBg() {
    Vec2 middle = zoomCamera->position(), aside{scrollXextendValue, 0};
    co_await move(zoomCamera, middle - aside, 1).ease(Ease::linear);
    co_await move(zoomCamera, middle + aside, 1).ease(Ease::linear);
    co_await move(zoomCamera, middle, 0.5f).ease(Ease::linear);
    canScroll = true;
}

void ScrollCam::frame() {
    if (!canScroll || GameManager::instance->disableClickOnScreen) return;
    Vec2 camera = zoomCamera->position();
    float finger = pointer().position().x - camera.x;
    if (!isPointerDown()) offsetToCamera.reset();
    if (isPointerPressed()) offsetToCamera = finger + camera.x;
    if (!offsetToCamera || SceneManagerVuvMusical::instance->tappedOnInstruments) return;
    // Keeps the grabbed place under the finger. Grabbed at 3, with the finger now 1 right of the
    // camera, the camera goes to 2. The limits lie evenly around x = 0.
    zoomCamera->setPosition({std::clamp(*offsetToCamera - finger, -scrollXextendValue, scrollXextendValue), camera.y});
}

}  // namespace musical_tap
