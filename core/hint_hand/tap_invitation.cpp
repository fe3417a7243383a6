#include "core/hint_hand/tap_invitation.h"

#include "engine/collider.h"
#include "engine/game.h"

void TapInvitation::endAll() {
    for (auto& one : findAll<TapInvitation>()) one->remove();
}

void TapInvitation::frame() {
    constexpr int betweenHops = 100;
    if (!get<Collider>()->isWorking()) return end();
    if (waited % betweenHops == 0) hop();
    if (waited > pointsAfter() && hand && !hand->object().isShown()) waited = 0;  // another one has had the hand
    if (++waited < pointsAfter() || !hand) return;
    bool isNew = waited == pointsAfter();
    if (isNew || hand->endPlace == spot) point();  // unless it shows something else by now
    if (isNew) hand->show();
}

void TapInvitation::end() {
    if (std::exchange(waited, 0) >= pointsAfter() && hand) hand->hide();
}

void TapInvitation::hop() { punchScale(this, object().localScale() * Vec2{-0.06f, 0.08f}, 0.7f); }

void TapInvitation::point() {
    spot = get<Collider>()->bounds().middle();
    hand->isLocalMove = false;
    hand->animationTime = 0.4f;
    hand->startPlace = spot + Vec2{0.5f, -0.7f};
    hand->endPlace = spot;
}
