#include "colouring_studio/studio_space/studio_space.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"

namespace colouring_studio {

namespace {
constexpr char star[] = "Star";
}

void PlayerRocket::contactBegan(Collider& other) {
    Ref<Object> caught = &other.object();
    if (caught->name != star) return;
    play(collect);
    copyAt(collectParticle, caught->position());
    onStarCollected(caught);
}

void SpaceRunGame::initialize() {
    constexpr float size = 0.4f;
    begin(size);
    playerRocket = playerCharacter->get<PlayerRocket>();
    playerRocket->onStarCollected.listen(this, &SpaceRunGame::removeStar);
    copy(hat, playerCharacter->model()->body());
    playerCharacter->model()->play("ride");
}

void SpaceRunGame::sendThings() {
    constexpr float crossing = 5;  // seconds
    auto made = copyAt(starTemplate, randomOf(thingLanes)->position(), passing);
    made->name = star;
    stars.push_back(made);
    move(made, {endOfLane->position().x, made->position().y}, crossing).ease(Ease::linear).then([this, made] {
        removeStar(made);
    });
}

void SpaceRunGame::removeStar(Ref<Object> gone) {
    motion::stopAll(gone);
    std::erase(stars, gone);
    gone->get<Collider>()->setOn(false);
    scaleTo(gone, 0, 0.15f).then([gone] { gone->destroy(); });
}

Routine SpaceRunGame::land() {
    end(playerRocket);
    Vec2 place = station->position();
    move(camera, {place.x, 0}, 4);
    play(landing, {.overlaps = true, .delay = 0.5f});
    co_await move(player, place + Vec2{0, 6}, 3);
    for (auto& one : friends) one->play("happy");
    co_await move(player, place + Vec2{0, 3}, 1);
    playerCharacter->model()->play("happy");
    co_await seconds(1);
    onGameWin();
}

void SpaceRunGame::onResume() {
    LaneGame::onResume();
    playerCharacter->model()->play("ride");
}

}  // namespace colouring_studio
