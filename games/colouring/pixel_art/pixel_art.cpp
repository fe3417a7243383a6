/*
 * Runs a colouring game in which blocks are painted until a picture is complete and moves. A menu
 * entry or an arrow leads to open(), which clears what is left of the last picture and lays out
 * the new one. The stroke handling in PixelGame reports each change of colour through painted()
 * and the last right block through complete(). Finished pictures are collected in a list that
 * showAll() draws on when the reward is due.
 */
#include "games/colouring/pixel_art/pixel_art.h"

#include "core/drag/drag.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/interface/button.h"
#include "engine/touch.h"

namespace pixel_art {

namespace {
constexpr int pixelsPerBlock = 20;

// Leaves a rim of one texel unpainted on each side, so a block covers 18 by 18 of its 20 by 20
// texels and neighbours stay apart. Column 2 fills x from 41 to 58.
void fill(Texture& texture, int column, int row, Colour colour) {
    for (int y = 1; y < pixelsPerBlock - 1; y++)
        for (int x = 1; x < pixelsPerBlock - 1; x++)
            texture.set(column * pixelsPerBlock + x, row * pixelsPerBlock + y, Pixel::of(colour));
}
}  // namespace

void PixelArtGame::started() {
    beginGame();
    preparePaints();
    chooseLevel(pictures.size());
    for (int i = 0; i < totalNumberOfLevels; i++) {
        auto entry = copy(menuEntry, menuEntries);
        auto& picture = *pictures[static_cast<size_t>(i)];
        entry->child(1)->get<Sprite>()->picture = Picture::from(drawn(coloursOf(picture), picture));
        entry->get<Button>()->onTap.add(this, [this, i] { selectLevel(i); });
    }
    // The base version, since the override would click without a finger having tapped.
    PixelGame::selectColour(0);
}

/// No block, no paint: the paper shows through.
Texture PixelArtGame::drawn(const std::vector<Colour>& colours, const PixelPicture& picture) const {
    int width = static_cast<int>(picture.rows[0].size()), height = static_cast<int>(picture.rows.size());
    Texture texture(width * pixelsPerBlock, height * pixelsPerBlock);
    // Whether a block exists is read from the picture itself and not from the colours passed in.
    // So layOut() can pass an all-white list and still get white blocks rather than an empty
    // texture.
    auto there = coloursOf(picture);
    for (int i = 0; i < width * height; i++)
        if (!(there[static_cast<size_t>(i)] == Colour())) fill(texture, i % width, i / width, colours[static_cast<size_t>(i)]);
    return texture;
}

// ---- Which picture

void PixelArtGame::selectLevel(int index) {
    playClick();
    menu->hide();
    passOverQuickTaps();  // bricks lie behind the cards
    open(index);
}

void PixelArtGame::open(int level) {
    levelId = level;
    image = pictures.at(static_cast<size_t>(level));
    clearPlate();
    layOut();
    help->hurry();
}

void PixelArtGame::shift(int by) {
    playClick();
    // Adding the total first keeps the remainder from going negative: with 5 levels, one back from
    // 0 is (0 - 1 + 5) % 5 = 4.
    open((levelId + by + totalNumberOfLevels) % totalNumberOfLevels);
}

void PixelArtGame::openMenu() {
    playClick();
    clearPlate();
    // Has to follow clearPlate(), which ends by setting this to false.
    isResting = true;
    menu->show();
}

// Common ground for a new picture and for the menu. It stops the endless routine in joy before the
// blocks go back to idle, and uses the base versions of selectColour() and toggleHints() to stay
// silent.
void PixelArtGame::clearPlate() {
    closeLevel();
    joy.stop();
    alive->play("idle");
    PixelGame::selectColour(0);
    if (areHintsShown) PixelGame::toggleHints();
    isResting = false;
}

// ---- Painting

void PixelArtGame::layOut() {
    PixelGame::layOut();
    target->picture = Picture::from(drawn(wanted, *image));
    // Default colours are white, so the copy starts as the bare shape of the picture.
    copyOnWall = drawn(std::vector<Colour>(wanted.size()), *image);
    wallPicture->picture = Picture::from(copyOnWall);
}

void PixelArtGame::selectColour(int buttonId) {
    playClick();
    PixelGame::selectColour(buttonId);
}

void PixelArtGame::toggleHints() {
    playClick();
    PixelGame::toggleHints();
}

void PixelArtGame::painted(int index, bool isRight) {
    fill(copyOnWall, index % columns(), index / columns(), selectedColour);
    PixelGame::painted(index, isRight);
}

void PixelArtGame::complete() {
    play(completeSound);
    play(cheerSound);
    if (areHintsShown) PixelGame::toggleHints();
    Drag::onAccepted(blocks);
    joy = run(comeAlive());
    // The picture just completed is not counted yet, hence the 1. showAll() also runs before it is
    // added to finished, so only earlier pictures come back to dance.
    if (levelsPlayed() + 1 == levelsPerReward) showAll();
    finished.push_back(Picture::from(drawn(wanted, *image)));
    goOn(appearSound);
}

/// What was painted before comes back to dance on both sides.
void PixelArtGame::showAll() {
    for (auto& tool : tools) {
        for (auto& collider : tool->allBelow<Collider>()) collider->setOn(false);
        scaleTo(tool, 0, 0.3f).ease(Ease::backIn);
    }
    for (size_t i = 0; i < std::min(finished.size(), places.size()); i++) {
        auto one = copyAt(dancer, places[i]->position() - Vec2{0, 8});
        one->setLocalScale(places[i]->scale());
        // Newest first: with two finished pictures, place 0 gets number 1 and place 1 gets number
        // 0.
        one->child("Picture")->get<Sprite>()->picture = finished[finished.size() - 1 - i];
        jump(one, places[i]->position(), 2, 1, 0.6f).after(0.3f * static_cast<float>(i));
    }
}

// Has no end of its own; clearPlate() stops it through joy.
Routine PixelArtGame::comeAlive() {
    alive->play(image->alive);
    while (true) {
        play(image->voice);
        co_await seconds(2.4f);
    }
}

HelpingHand::Move PixelArtGame::nextMove() {
    if (menu->isShown()) return {menuEntries->child(0)};
    return PixelGame::nextMove();
}

}  // namespace pixel_art
