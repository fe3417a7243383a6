#include "town/space_centre/giant_screen.h"

#include "world/world.h"

namespace space_centre {

constexpr float fallTime = 3.2f, pause = 1.5f;

void MeteoriteGame::started() {
    falling.assign(meteorites.size(), -1);
    currentSpawnTime = pause;
    for (auto& one : meteorites) one->hide();
}

void MeteoriteGame::frame() {
    currentSpawnTime += frameSeconds();
    Vec2 hull = rocket->localPosition() + Vec2{0, 0.5f};
    bool isDue = currentSpawnTime >= pause;
    if (isDue) currentSpawnTime = 0;
    for (size_t i = 0; i < meteorites.size(); i++) {
        auto& stone = *meteorites[i];
        if (falling[i] < 0) {
            if (!std::exchange(isDue, false)) continue;
            stone.setLocalPosition({randomInt(0, 2) ? lane : -lane, top});
            stone.show();
            falling[i] = 0;
        }
        falling[i] += frameSeconds();
        float share = falling[i] / fallTime;
        stone.setLocalPosition({stone.localPosition().x, mix(top, endPosition, share)});
        stone.setLocalTurn(share * 300);
        if (stone.isShown() && distance(stone.localPosition(), hull) < 0.75f) {
            copyAt(particleEffect, stone.position(), this);
            if (World::loudness(position()) == 1) World::soundFrom("pop", position());  // it never ends: for those who see it
            punchScale(rocket, {0.2f, 0.2f}, 0.4f);
            stone.hide();  // until its fall is over
        }
        if (share >= 1) {
            stone.hide();
            falling[i] = -1;
        }
    }
}

void MeteoriteGame::steer(float x) { moveLocal(rocket, {x, rocket->localPosition().y}, 1); }

void LaneButton::answer() {
    if (lit->isShown()) return;
    lit->show();
    other->lit->hide();
    punchScale(&object(), {-0.12f, -0.12f}, 0.25f);
    World::soundFrom("click", position());
    onTap();
}

}  // namespace space_centre
