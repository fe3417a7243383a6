#include "games/mazes/maze_path/maze_path.h"

#include "core/analytics/analytics_manager.h"
#include "core/drag/drag.h"
#include "core/game_manager/game_manager.h"
#include "engine/touch.h"
#include "games/mazes/way_through.h"

namespace maze_path {

// ---- The maze

void MazePicture::started() {
    sprite = get<Sprite>();
    texture = sprite->picture.texture();
    get<Box>()->size = sprite->box().size();
    get<Box>()->offset = sprite->box().middle();
    auto& game = *MazePathGame::instance;
    game.friendly->setPosition(finish());
    game.hintArrow->way = [this, &game] {
        return wayThrough(game.player->position(), finish(), [this](Vec2 place, float room) { return isFree(place, room); });
    };
}

void MazePicture::frame() {
    if (isPointerPressed()) callCreateLine = true;
    if (isPointerDown() && MazePathGame::instance->canDrawLine) checkAlpha();
}

/// All that the finger has passed since the last time, so that a fast one does not jump over a wall.
void MazePicture::checkAlpha() {
    constexpr float step = 0.1f;
    Vec2 finger = pointer().position();
    if (callCreateLine) lastTested = finger;
    do {
        lastTested = towards(lastTested, finger, step);
        for (auto& hit : collidersAt(lastTested))
            if (&hit->object() == &object()) updateTexture(lastTested);
    } while (lastTested != finger && MazePathGame::instance->canDrawLine);
}

void MazePicture::updateTexture(Vec2 place) {
    auto& game = *MazePathGame::instance;
    constexpr float reach = 1;
    Pixel pixel = pixelAt(place);
    // A ladybird that leans on a wall is touched over that wall.
    if (pixel.a > 0 && !isFinish(pixel) && callCreateLine && distance(place, game.player->position()) < reach) return;
    if (pixel.a == 0) {
        if (std::exchange(callCreateLine, false)) game.createLine();
        game.drawnLine->growTo(place, 0.5f);
        return;
    }
    if (isFinish(pixel)) game.isGameEnd = true;
    game.isFinishLineTouched = true;
    game.canDrawLine = false;
    callCreateLine = true;
}

Pixel MazePicture::pixelAt(Vec2 place) const {
    Rect bounds = get<Collider>()->bounds();
    Vec2 share = place - bounds.min;
    int x = static_cast<int>(share.x * static_cast<float>(texture.width()) / bounds.size().x);
    int y = static_cast<int>(share.y * static_cast<float>(texture.height()) / bounds.size().y);
    return texture.at(std::clamp(x, 0, texture.width() - 1), std::clamp(y, 0, texture.height() - 1));
}

bool MazePicture::isFinish(Pixel pixel) {
    constexpr int mostAlpha = 99;
    Pixel end = Pixel::of(MazePathGame::instance->endColour);
    return pixel.r == end.r && pixel.g == end.g && pixel.b == end.b && pixel.a > 0 && pixel.a <= mostAlpha;
}

bool MazePicture::isFree(Vec2 place, float room) const {
    for (int degrees = 0; degrees < 360; degrees += 45) {
        Pixel pixel = pixelAt(place + turned({room, 0}, static_cast<float>(degrees)));
        if (pixel.a > 0 && !isFinish(pixel)) return false;
    }
    return true;
}

Vec2 MazePicture::finish() const {
    constexpr float step = 0.1f;
    Rect bounds = get<Collider>()->bounds();
    Vec2 sum;
    int count = 0;
    for (float y = bounds.min.y; y < bounds.max.y; y += step)
        for (float x = bounds.min.x; x < bounds.max.x; x += step)
            if (isFinish(pixelAt({x, y}))) sum += {x, y}, count++;
    return sum / static_cast<float>(std::max(count, 1));
}

// ---- The ladybird

void Ladybird::pressed() {
    if (GameManager::instance->worldLock) return;
    MazePathGame::instance->canDrawLine = true;
    MazePathGame::instance->hintArrow->leave();
    Drag::onHeld(this);
}

void Ladybird::released() {
    if (GameManager::instance->worldLock || !MazePathGame::instance) return;
    MazePathGame::instance->canDrawLine = false;
    playerCollider->setOn(false);
    MazePathGame::instance->movePlayer();
}

// ---- The game

void MazePathGame::play(Sound sound, PlayOptions options) const { ::play(audioClips.at(sound), options); }

int& MazePathGame::savedLevel() { return GameManager::instance->gameData.currentLevelId; }

void MazePathGame::created() {
    chooseLevel(levelPictures.size());
    level->picture = levelPictures[levelId];
    ways->picture = levelWays.at(levelId);
}

void MazePathGame::started() {
    AnalyticsManager::instance->logEventSceneName();
    getSceneNumber();
    GameManager::instance->worldLock = true;
    SoundManager::instance->playMusic(music, true);
    play(begun);
    playerDefaultPlace = player->position();
    player->setPosition(playerDefaultPlace - Vec2{5, 0});
    player->playerCollider->setOn(false);
    run(leadFamily());
    after(7, &MazePathGame::activatePlayButton);
}

/// From now on the only hand is the one that points at the button.
void MazePathGame::activatePlayButton() {
    startPopUp->child("Story/Hand")->hide();
    playButton->show();
}

void MazePathGame::startGame() {
    SoundManager::instance->playButtonSound();
    startPopUp->hide();
    play(playPressed);
    player->body->play("walk");
    move(player, playerDefaultPlace, 1.5f).ease(Ease::linear).then([this] {
        player->body->play("idle");
        hintArrow->show();
        player->playerCollider->setOn(true);
        GameManager::instance->worldLock = false;
    });
}

/// With each maze the ladybirds have one more little one, who comes along behind.
Routine MazePathGame::leadFamily() {
    constexpr float step = 0.05f;
    constexpr size_t stepsApart = 14;
    for (int i = 0; i < levelsPlayed(); i++) family.push_back(copyAt(little, player->position()));
    std::vector<Vec2> trail{player->position()};
    for (;;) {
        bool isWalking = distance(player->position(), trail.back()) > step;
        while (distance(player->position(), trail.back()) > step)
            trail.push_back(towards(trail.back(), player->position(), step));
        for (size_t i = 0; i < family.size(); i++) {
            size_t behind = std::min(trail.size(), (i + 1) * stepsApart + 4), at = trail.size() - behind;
            Vec2 way = trail[std::min(at + 4, trail.size() - 1)] - trail[at];
            family[i]->setPosition(trail[at]);
            if (way != Vec2{}) family[i]->setTurn(way.angle());
            family[i]->getBelow<Animator>()->play(isWalking ? "walk" : "idle");
        }
        co_await nextFrame();
    }
}

// ---- The walk

void MazePathGame::movePlayer() {
    if (!drawnLine) return isGameEnd ? endWalk() : awaitFinger();  // she may stand beside her friend already
    play(walking, {.loops = true});
    player->body->play("walk");
    positions = drawnLine->points;
    look(player->position(), positions.front());
    walk(player).then([this] { endWalk(); });
}

void MazePathGame::eraseLine(int index) {
    auto reached = static_cast<size_t>(index);
    if (reached + 1 >= positions.size()) return;
    look(positions[reached], positions[reached + 1]);
    after(0.2f, &MazePathGame::eraseLineRenderer);
}

void MazePathGame::look(Vec2 from, Vec2 to) {
    if (from != to) turnTo(player, (to - from).angle(), 0.5f);
}

void MazePathGame::eraseLineRenderer() {
    PathGameManager::eraseLine(0);
    if (drawnLine && drawnLine->points.size() == 1) removeLine();
}

void MazePathGame::endWalk() {
    hush(audioClips.at(walking));
    player->body->play("idle");
    if (isGameEnd) {
        copyAt(particle, friendly->position());
        play(arrived);
        Drag::onAccepted(player);
        run(gameEndTransition());
        return;
    }
    if (std::exchange(isFinishLineTouched, false)) {
        play(atWall);
        Drag::onRefused(player);
        stepBack();
    }
    run(enablePlayerCollider());
}

/// Off the wall, with its head where it goes on.
void MazePathGame::stepBack() {
    constexpr float offWall = 0.5f, duration = 0.3f;
    auto way = hintArrow->way();
    auto clear = std::ranges::find_if(way, [&](Vec2 place) { return distance(place, way.front()) > offWall; });
    if (clear == way.end() || clear + 1 == way.end()) return;
    move(player, *clear, duration);
    turnTo(player, (clear[1] - clear[0]).angle(), duration);
}

Routine MazePathGame::enablePlayerCollider() {
    co_await seconds(0.3f);
    awaitFinger();
}

void MazePathGame::awaitFinger() {
    player->playerCollider->setOn(true);
    hintArrow->waitAt(player);
}

Routine MazePathGame::gameEndTransition() {
    player->body->play("happy");
    friendly->getBelow<Animator>()->play("happy");
    co_await seconds(1);
    play(endShown);
    endPopUp->show();
    co_await seconds(3);
    goOn(audioClips.at(buttonsSlide));
}

}  // namespace maze_path
