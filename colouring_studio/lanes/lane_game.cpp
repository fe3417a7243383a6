#include "colouring_studio/lanes/lane_game.h"

#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"

namespace colouring_studio {

// ---- The player

void LanePlayer::started() { start = position(); }

void LanePlayer::frame() {
    if (!isTappedAnywhere() || isPointerOverInterface()) return;
    play(tap);
    Vec2 lane = start + Vec2{0, isBelow ? wayUp() : -wayDown()};
    move(this, lane, 0.5f).then([this, isLow = !isBelow] { isBelow = isLow; });
}

// ---- The game

constexpr float visitorInterval = 9, crossing = 10;  // in seconds

void LaneGame::begin(float playerSize) {
    removePlayersTwins(visitors);
    shuffle(visitors);
    std::vector<Ref<Object>> chosen(visitors.begin(), visitors.begin() + std::min<size_t>(visitorCount, visitors.size()));
    auto toTheStart = [this](Ref<Object> who) { who->setPosition(randomOf(visitorLanes)->position()); };
    auto outOfSight = [](Ref<Object> who) { who->setPosition({1000, 1000}); };
    pool = ObjectPool(chosen, toTheStart, outOfSight, passing);
    player = playerCharacter;
    player->setLocalScale(playerSize);
    sinceVisitor = visitorInterval;
    sinceThings = thingsInterval;
}

void LaneGame::updateGame() {
    if (timePlayed < duration) {
        timePlayed += frameLength;
        if (sinceVisitor >= visitorInterval) sendVisitor();
        sinceVisitor += frameLength;
        if (sinceThings >= thingsInterval) {
            sendThings();
            sinceThings = 0;
        }
        sinceThings += frameLength;
        moveThings();
    } else if (!std::exchange(isEnd, true)) {
        clearTheWay();
        goHome();
    }
    fillBar->fill = timePlayed / duration;
}

/// Nobody is in the way on the last flight.
void LaneGame::clearTheWay() {
    for (auto& [who, way] : out) {
        way.stop();
        move(who, {endOfLane->position().x, who->position().y}, 1).ease(Ease::quadIn);
    }
    out.clear();
}

void LaneGame::sendVisitor() {
    sinceVisitor = 0;
    auto who = pool.take();
    if (!who) return;
    who->getBelow<CharacterModel>()->play(gait);
    auto way = move(who, {endOfLane->position().x, who->position().y}, crossing).ease(Ease::linear).then([this, who] {
        std::erase_if(out, [&](auto& one) { return one.who == who; });
        pool.release(who);
    });
    out.push_back({who, way});
}

void LaneGame::end(Ref<LanePlayer> control) {
    onEndGameRequested();
    control->setOn(false);
    background->rest();
    nearBackground->rest();
}

void LaneGame::onPause() {
    resumeDelay.stop();
    for (auto& one : out) one.way.pause();
}

/// Whoever was about to be coloured waits a moment longer than the rest.
void LaneGame::onResume() {
    resumeDelay = after(momentToLook, [this] {
        for (auto& one : out) {
            one.way.goOn();
            one.who->getBelow<CharacterModel>()->play(gait);
        }
    });
}

}  // namespace colouring_studio
