#include "colouring_studio/lanes/lane_game.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace colouring_studio {

// ---- The player

void LanePlayer::started() { start = position(); }

void LanePlayer::frame() {
    if (!isPointerPressed() || isPointerOverInterface()) return;
    play(tap);
    Vec2 lane = start + Vec2{0, isBelow ? wayUp() : -wayDown()};
    move(this, lane, 0.5f).then([this, isLow = !isBelow] { isBelow = isLow; });
}

// ---- The game

void LaneGame::begin(float playerSize) {
    removePlayerTypeFromQuickDrawCollection(drawableCharacter);
    shuffle(drawableCharacter);
    std::vector<Ref<Object>> chosen(drawableCharacter.begin(),
                                    drawableCharacter.begin() + std::min<size_t>(thingCount, drawableCharacter.size()));
    auto toTheStart = [this](Ref<Object> who) {
        auto from = visits().from;
        who->setPosition(randomOf(from)->position());
    };
    auto outOfSight = [](Ref<Object> who) { who->setPosition({1000, 1000}); };
    quickDrawObjectsPool = ObjectPool(chosen, toTheStart, outOfSight, npcElements);
    player = playerCharacter;
    player->setLocalScale(playerSize);
    currentSpawnTime = visits().interval;
    objectSpawnTime = thingsInterval();
}

void LaneGame::updateGame() {
    if (timePlayed < duration) {
        timePlayed += frameLength;
        if (currentSpawnTime >= visits().interval) sendVisitor();
        currentSpawnTime += frameLength;
        if (objectSpawnTime >= thingsInterval()) {
            sendThings();
            objectSpawnTime = 0;
        }
        objectSpawnTime += frameLength;
        moveThings();
    } else if (!std::exchange(isEnd, true)) {
        clearTheWay();
        goHome();
    }
    fillBar->fill = timePlayed / duration;
}

/// Nobody is in the way on the last flight.
void LaneGame::clearTheWay() {
    for (auto& [who, way] : characters) {
        way.stop();
        move(who, {endOfLane->position().x, who->position().y}, 1).ease(Ease::quadIn);
    }
    characters.clear();
}

void LaneGame::sendVisitor() {
    currentSpawnTime = 0;
    auto who = quickDrawObjectsPool.getFirstObject();
    if (!who) return;
    auto [from, seconds, interval, state] = visits();
    who->getBelow<CharacterModel>()->play(state);
    auto way = move(who, {endOfLane->position().x, who->position().y}, seconds).ease(Ease::linear).then([this, who] {
        std::erase_if(characters, [&](auto& one) { return one.who == who; });
        quickDrawObjectsPool.release(who);
    });
    characters.push_back({who, way});
}

void LaneGame::end(Ref<LanePlayer> control) {
    onEndGameRequested();
    control->setOn(false);
    background->rest();
    nearBackground->rest();
}

void LaneGame::onPause() {
    resumeDelay.stop();
    for (auto& one : characters) one.way.pause();
}

/// Whoever was about to be coloured waits a moment longer than the rest.
void LaneGame::onResume() {
    resumeDelay = after(GAME_START_DELAY_TIME, [this] {
        for (auto& one : characters) {
            one.way.goOn();
            one.who->getBelow<CharacterModel>()->play(visits().state);
        }
    });
}

}  // namespace colouring_studio
