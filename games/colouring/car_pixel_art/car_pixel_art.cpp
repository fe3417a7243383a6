#include "games/colouring/car_pixel_art/car_pixel_art.h"

#include "core/drag/drag.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/game.h"
#include "engine/settings.h"

namespace car_pixel_art {

namespace {
constexpr std::string_view saveLevel = "save_level";
constexpr float loweredBy = 12;

/// Where the truck is just out of sight, before it comes or when it has left.
float outside(bool isBefore) {
    constexpr float bonnet = 9.3f, board = 2;  // from its place to its ends
    float edge = screenWidth() / screenHeight * 5;
    return isBefore ? -edge - bonnet : edge + board;
}
}  // namespace

void CarPixelArtGame::started() {
    beginGame();
    hintButton->hide();
    preparePaints();
    selectColour(0);
    levelCount = settings.get(saveLevel, 0);
    chooseLevel(levelPictures.size());
    run(startingSceneActivity());
}

void CarPixelArtGame::disabled() {
    if (!SoundManager::instance) return;
    for (auto& sound : {carSound, fallSound, daraAppear, daraDuster}) hush(sound);
}

void CarPixelArtGame::saveProgress() {
    levelCount = (levelId + 1) % totalNumberOfLevels;
    settings.set(saveLevel, levelCount);
}

/// The picture comes complete.
void CarPixelArtGame::setPixelColour() {
    PixelGame::setPixelColour();
    for (int i = 0; i < blockCount; i++) blockAt(i)->colour = allPixelInfo[static_cast<size_t>(i)];
    filledColourCount = blockCount;
}

// ---- The truck arrives, and half of its picture falls off

Routine CarPixelArtGame::startingSceneActivity() {
    constexpr float besidePaints = 7;
    image = levelPictures.at(static_cast<size_t>(levelId));
    setPixelColour();
    dust1->colour = dust2->colour = Colour();
    play(carSound, {.loops = true});
    pixelBoard->play("drives");
    carBoardArea->setPosition({outside(true), carBoardArea->position().y});
    run(daraDusts());
    co_await move(carBoardArea, Vec2{-3, carBoardArea->position().y}, 1.8f).ease(Ease::quadOut);
    hush(carSound);
    selectColour(0);
    car->play("vehicleidle");
    pixelBoard->play("idle");
    co_await seconds(1.2f);
    co_await blockFall();
    co_await until([this] { return daraCharacter->position().x > besidePaints; });
    play(moveSound);
    co_await moveLocal(paints, Vec2{0, 0}, 0.4f);
    isGameEnd = false;
    hintButton->show();
    if (!isHintSelected) onHintButtonTap();
    play(appearSound);
    if (!std::exchange(oneTimeShow, true)) help->hurry();
}

/// She only wanted to dust it.
Routine CarPixelArtGame::daraDusts() {
    float floor = daraCharacter->position().y;
    daraCharacter->setPosition({-20, floor});
    daraAnimator->play("dara_pixelart_walk");
    play(daraAppear, {.loops = true});
    co_await move(daraCharacter, Vec2{-5, floor}, 1.8f);
    hush(daraAppear);
    daraAnimator->play("dara_pixelart");
    play(daraDuster, {.loops = true});
    fade(dust1, 0, 1);
    fade(dust2, 0, 1);
    co_await seconds(1.2f);
    hush(daraDuster);
    daraAnimator->play("scared2");
    co_await seconds(0.7f);
    play(daraExit);
    daraAnimator->play("dara_pixelart_walk_angry");
    co_await move(daraCharacter, Vec2{20, floor}, 2.2f).ease(Ease::linear);
}

Routine CarPixelArtGame::blockFall() {
    play(fallSound, {.loops = true});
    for (int i = 0; i < blockCount; i++) {
        if (i % 10 < 5) continue;
        if (i % 2) co_await seconds(0.03f);
        drop(i);
    }
    hush(fallSound);
    co_await seconds(0.3f);
}

/// Each block has a note of its own; many at once would be a din.
void CarPixelArtGame::playBell(int index) {
    if (gameSeconds() < lastBell + 0.08) return;
    lastBell = gameSeconds();
    play(bells.at(static_cast<size_t>(index) % bells.size()), {.overlaps = true});
}

void CarPixelArtGame::drop(int index) {
    if (!isThere(index)) return;
    auto one = blockAt(index);
    auto falling = copyLooks(one, introBackup);
    falling->setPosition(one->position());
    playBell(index);
    turnBy(falling, randomFloat(-200, 200), 0.5f);
    move(falling, Vec2{one->position().x, -8}, 0.5f).ease(Ease::linear).then([falling] { falling->destroy(); });
    one->colour = Colour();
    filledColourCount--;
}

// ---- The child builds it again

void CarPixelArtGame::changeColourWork(int pixelIndex) {
    if (isGameEnd && isThere(pixelIndex)) {
        blockAt(pixelIndex)->get<Animator>()->play("wobble");
        playBell(pixelIndex);
    }
    PixelGame::changeColourWork(pixelIndex);
}

void CarPixelArtGame::painted(int index, bool isRight) {
    blockAt(index)->get<Animator>()->play(isRight ? "click" : "wobble");
    if (!isRight) Drag::onRefused(blockAt(index));
}

void CarPixelArtGame::complete() {
    play(completeSound);
    play(cheerSound);
    Drag::onAccepted(mainLayout);
    if (isHintSelected) onHintButtonTap();
    hintButton->hide();
    if (++currentGamePlayCount < levelsPerReward) return void(run(onGameComplete()));
    greet();
    closeCircle(0.5f, 2);
}

void CarPixelArtGame::greet() {
    car->play("vehiclehi");
    play(daraByeSound);
}

Routine CarPixelArtGame::onGameComplete() {
    co_await seconds(0.2f);
    co_await moveLocal(paints, Vec2{0, -loweredBy}, 0.4f);
    greet();
    co_await seconds(0.4f);
    pixelBoard->play("drives");
    play(carSound, {.loops = true});
    float road = carBoardArea->position().y;
    co_await move(carBoardArea, Vec2{outside(false), road}, 1.3f).ease(Ease::quadIn);
    hush(carSound);
    saveProgress();
    levelId = levelCount;
    run(startingSceneActivity());
}

}  // namespace car_pixel_art
