#include "games/mazes/maze_path/maze_path.h"

#include "core/analytics/firebase_manager.h"
#include "core/drag/drag.h"
#include "core/game_manager/game_manager.h"
#include "engine/touch.h"

namespace maze_path {

// ---- The maze

void MazesPainttManager::started() {
    spriteRend = get<Sprite>();
    tex = spriteRend->picture.texture();
    get<Box>()->size = spriteRend->box().size();
    get<Box>()->offset = spriteRend->box().middle();
    MazesPathDrow::instance->friendly->setPosition(finish());
}

void MazesPainttManager::frame() {
    if (isPointerPressed()) callCreateLine = true;
    if (isPointerDown() && MazesPathDrow::instance->canDrowLine) CheakAlfa();
}

/// All that the finger has passed since the last time, so that a fast one does not jump over a wall.
void MazesPainttManager::CheakAlfa() {
    constexpr float step = 0.1f;
    Vec2 finger = pointer().position();
    if (callCreateLine) lastTested = finger;
    do {
        lastTested = towards(lastTested, finger, step);
        for (auto& hit : collidersAt(lastTested))
            if (&hit->object() == &object()) UpdateTexture(lastTested);
    } while (lastTested != finger && MazesPathDrow::instance->canDrowLine);
}

void MazesPainttManager::UpdateTexture(Vec2 place) {
    auto& game = *MazesPathDrow::instance;
    Pixel pixel = pixelAt(place);
    if (pixel.a == 0) {
        if (std::exchange(callCreateLine, false)) game.CreatLine();
        game.lineRenderer->growTo(place, 0.5f);
        return;
    }
    if (isFinish(pixel)) game.isGameEnd = true;
    game.iszfinishLineTouched = true;
    game.canDrowLine = false;
    callCreateLine = true;
}

Pixel MazesPainttManager::pixelAt(Vec2 place) const {
    Rect bounds = get<Collider>()->bounds();
    Vec2 share = place - bounds.min;
    int x = static_cast<int>(share.x * static_cast<float>(tex.width()) / bounds.size().x);
    int y = static_cast<int>(share.y * static_cast<float>(tex.height()) / bounds.size().y);
    return tex.at(std::clamp(x, 0, tex.width() - 1), std::clamp(y, 0, tex.height() - 1));
}

bool MazesPainttManager::isFinish(Pixel pixel) {
    constexpr int mostAlpha = 99;
    Pixel end = Pixel::of(MazesPathDrow::instance->endColor);
    return pixel.r == end.r && pixel.g == end.g && pixel.b == end.b && pixel.a > 0 && pixel.a <= mostAlpha;
}

Vec2 MazesPainttManager::finish() const {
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

void MazesPlayerOnTap::pressed() {
    if (GameManager::instance->disableClickOnScreen) return;
    MazesPathDrow::instance->canDrowLine = true;
    MazesPathDrow::instance->hintArrow->leave();
}

void MazesPlayerOnTap::released() {
    if (GameManager::instance->disableClickOnScreen || !MazesPathDrow::instance) return;
    MazesPathDrow::instance->canDrowLine = false;
    playerCollider->setOn(false);
    MazesPathDrow::instance->MovePlayer();
}

// ---- The game

void MazesPathDrow::play(Sound sound, PlayOptions options) const { ::play(audioClips.at(sound), options); }

int& MazesPathDrow::savedLevel() { return GameManager::instance->gameData.currentLevelId; }
int& MazesPathDrow::levelsPlayed() { return GameManager::instance->mazesPlayCount; }

void MazesPathDrow::created() {
    chooseLevel(levelImages.size());
    level->picture = levelImages[levelId];
    ways->picture = levelWays.at(levelId);
}

void MazesPathDrow::started() {
    FirebaseManager::instance->LogEventSceneName();
    GetSceneNumber();
    GameManager::instance->disableClickOnScreen = true;
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
    play(begun);
    playerDefaultPos = player->position();
    player->setPosition(playerDefaultPos - Vec2{5, 0});
    player->playerCollider->setOn(false);
    if (levelsPlayed() == 0) {
        after(7, &MazesPathDrow::ActivePlayButton);
        return;
    }
    startPopUp->hide();  // the story is known
    walkIn();
}

void MazesPathDrow::StartGame() {
    SoundManager::instance->PlayButtonSound();
    startPopUp->hide();
    walkIn();
}

void MazesPathDrow::walkIn() {
    play(playPressed);
    player->body->play("walk");
    move(player, playerDefaultPos, 1.5f).ease(Ease::linear).then([this] {
        player->body->play("idle");
        hintArrow->show();
        player->playerCollider->setOn(true);
        GameManager::instance->disableClickOnScreen = false;
    });
}

// ---- The walk

void MazesPathDrow::MovePlayer() {
    if (!lineRenderer) return awaitFinger();
    play(walking, {.loops = true});
    player->body->play("walk");
    positions = lineRenderer->points;
    look(player->position(), positions.front());
    walk(player).then([this] { endWalk(); });
}

void MazesPathDrow::EraseLine(int index) {
    auto reached = static_cast<size_t>(index);
    if (reached + 1 >= positions.size()) return;
    look(positions[reached], positions[reached + 1]);
    after(0.2f, &MazesPathDrow::EraseLinerenderer);
}

void MazesPathDrow::look(Vec2 from, Vec2 to) {
    if (from != to) turnTo(player, (to - from).angle(), 0.5f);
}

void MazesPathDrow::EraseLinerenderer() {
    PathGameManager::EraseLine(0);
    if (lineRenderer && lineRenderer->points.size() == 1) removeLine();
}

void MazesPathDrow::endWalk() {
    hush(audioClips.at(walking));
    player->body->play("idle");
    if (isGameEnd) {
        copyAt(particle, friendly->position());
        play(arrived);
        Drag::onAccepted(player);
        run(GameEndTransition());
        return;
    }
    if (std::exchange(iszfinishLineTouched, false)) {
        play(atWall);
        Drag::onRefused(player);
    }
    run(EnablePlayerCollider());
}

Routine MazesPathDrow::EnablePlayerCollider() {
    co_await seconds(0.3f);
    awaitFinger();
}

void MazesPathDrow::awaitFinger() {
    player->playerCollider->setOn(true);
    hintArrow->waitAt(player);
}

Routine MazesPathDrow::GameEndTransition() {
    player->body->play("happy");
    friendly->getBelow<Animator>()->play("happy");
    co_await seconds(1);
    play(endShown);
    endPopUp->show();
    co_await seconds(3);
    goOn(audioClips.at(buttonsSlide));
}

}  // namespace maze_path
