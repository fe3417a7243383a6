/*
 * Plays each round as a chain of routines: bringPicture drives a complete picture in, lets Dara
 * dust it and has dropHalf empty some blocks, and only then may touches paint. complete() either
 * starts fetchNext, which drives the truck out, stores the next level and runs bringPicture again,
 * or ends the visit with gameOver. isResting tells touchBlock that the show still goes on.
 * rightCount has to stay in step with the blocks that carry their wanted colour.
 */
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
float outside(bool isBefore, float size) {
    // With half the view at 10 and a size of 1, the truck starts from -19.3 and leaves for 12.
    constexpr float bonnet = 9.3f, board = 2;  // from its place to its ends
    float edge = viewWidth() / 2;
    return isBefore ? -edge - bonnet * size : edge + board * size;
}
}  // namespace

void CarPixelArtGame::started() {
    beginGame();
    hintButton->hide();
    preparePaints();
    selectColour(0);
    // savedLevel() hands out savedPicture, so the stored number has to be in it before chooseLevel
    // runs.
    savedPicture = settings.get(saveLevel, 0);
    chooseLevel(pictures.size());
    run(bringPicture());
}

void CarPixelArtGame::saveProgress() {
    // Wraps after the last picture: with 3 of them, level 2 stores 0.
    savedPicture = (levelId + 1) % totalNumberOfLevels;
    settings.set(saveLevel, savedPicture);
}

/// The picture comes complete.
void CarPixelArtGame::layOut() {
    PixelGame::layOut();
    for (int i = 0; i < blockCount; i++) blockAt(i)->colour = wanted[static_cast<size_t>(i)];
    // Has to agree with the blocks just painted, since drop() takes one off for each block it
    // empties.
    rightCount = blockCount;
}

// ---- The truck arrives, and half of its picture falls off

Routine CarPixelArtGame::bringPicture() {
    constexpr float besidePaints = 7;
    image = pictures.at(static_cast<size_t>(levelId));
    layOut();
    // daraDusts faded both in the round before, so each round gives them their colour back.
    dust1->colour = dust2->colour = Colour();
    play(carSound, {.loops = true});
    board->play("drives");
    transport->setPosition({outside(true, transport->scale().x), transport->position().y});
    co_await move(transport, Vec2{-3, transport->position().y}, 1.8f).ease(Ease::quadOut);
    hush(carSound);
    selectColour(0);
    truck->play("engine");
    board->play("idle");
    co_await daraDusts();
    // Not awaited, so that she walks off while the blocks fall.
    run(daraLeaves());
    co_await dropHalf();
    // From -5 she passes 7 after 12 of her 25 units, about 1.06 of the 2.2 seconds. If the blocks
    // took longer to fall, this goes on at once.
    co_await until([this] { return dara->position().x > besidePaints; });
    play(moveSound);
    co_await moveLocal(paints, Vec2{0, 0}, 0.4f);
    isResting = false;
    hintButton->show();
    if (!areHintsShown) toggleHints();
    play(appearSound);
    if (!std::exchange(wasHelped, true)) help->hurry();
}

Routine CarPixelArtGame::daraDusts() {
    constexpr float width = 2, speed = 9, place = -5;
    float floor = dara->position().y, outside = -(viewWidth() + width) / 2;
    dara->setPosition({outside, floor});
    dara->play("walk");
    play(stepSound, {.loops = true});
    // Distance divided by speed keeps her pace the same on every screen: from -10 to -5 takes 5 /
    // 9, about 0.56 seconds.
    co_await move(dara, Vec2{place, floor}, (place - outside) / speed).ease(Ease::linear);
    hush(stepSound);
    dara->play("dust");
    play(dusterSound, {.loops = true});
    fade(dust1, 0, 1);
    fade(dust2, 0, 1);
    co_await seconds(1.2f);
    hush(dusterSound);
}

/// She only wanted to dust it.
Routine CarPixelArtGame::daraLeaves() {
    dara->play("scared");
    co_await seconds(0.7f);
    play(grumble);
    dara->play("walk_angrily");
    co_await move(dara, Vec2{20, dara->position().y}, 2.2f).ease(Ease::linear);
}

Routine CarPixelArtGame::dropHalf() {
    play(fallSound, {.loops = true});
    for (int i = 0; i < blockCount; i++) {
        // Of every ten indices the last five fall. The pause comes before odd ones only, so 5 and
        // 6 go together, then 7 and 8, then 9.
        if (i % 10 < 5) continue;
        if (i % 2) co_await seconds(0.03f);
        drop(i);
    }
    hush(fallSound);
    co_await seconds(0.3f);
}

/// Each block has a note of its own; many at once would be a din.
void CarPixelArtGame::playBell(int index) {
    // In a fall the pairs follow each other faster than this, so many blocks drop silently.
    // lastBell starts at -1, which lets a bell ring even at second 0.
    if (gameSeconds() < lastBell + 0.08) return;
    lastBell = gameSeconds();
    play(bells.at(static_cast<size_t>(index) % bells.size()), {.overlaps = true});
}

void CarPixelArtGame::drop(int index) {
    if (!isThere(index)) return;
    auto one = blockAt(index);
    // The copy has to be made before the block loses its colour below, or it would fall without
    // one.
    auto falling = copyLooks(one, fallen);
    falling->setPosition(one->position());
    playBell(index);
    turnBy(falling, randomFloat(-200, 200), 0.5f);
    move(falling, Vec2{one->position().x, -8}, 0.5f).ease(Ease::linear).then([falling] { falling->destroy(); });
    one->colour = Colour();
    rightCount--;
}

// ---- The child builds it again

void CarPixelArtGame::touchBlock(int pixelIndex) {
    if (isResting && isThere(pixelIndex)) {
        blockAt(pixelIndex)->get<Animator>()->play("wobble");
        playBell(pixelIndex);
    }
    PixelGame::touchBlock(pixelIndex);
}

void CarPixelArtGame::complete() {
    play(completeSound);
    play(cheerSound);
    Drag::onAccepted(blocks);
    if (areHintsShown) toggleHints();
    hintButton->hide();
    // Counts this picture first: with a reward after 3, the first and second fetch another and the
    // third ends the visit.
    if (++finishedCount < levelsPerReward) return void(run(fetchNext()));
    greet();
    gameOver();
}

void CarPixelArtGame::greet() {
    truck->play("greet");
    play(goodbye);
}

Routine CarPixelArtGame::fetchNext() {
    co_await seconds(0.2f);
    co_await moveLocal(paints, Vec2{0, -loweredBy}, 0.4f);
    greet();
    co_await seconds(0.4f);
    board->play("drives");
    play(carSound, {.loops = true});
    float road = transport->position().y;
    co_await move(transport, Vec2{outside(false, transport->scale().x), road}, 1.3f).ease(Ease::quadIn);
    hush(carSound);
    // Reads levelId, so it has to come before levelId moves on: level 0 stores 1, and then 1 is
    // brought.
    saveProgress();
    levelId = savedPicture;
    run(bringPicture());
}

}  // namespace car_pixel_art
