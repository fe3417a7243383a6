/*
 * Turns lettered pictures into a grid of blocks and lets fingers paint them. coloursOf()
 * translates the letters, layOut() builds or reuses the blocks, and frame() follows each finger
 * and passes the blocks on its way to touchBlock(). There rightCount is kept in step with the
 * colours, and complete() is called when it reaches blockCount. isResting shuts out painting
 * between pictures.
 */
#include "games/colouring/pixel_game.h"

#include "core/drag/drag.h"
#include "core/hint_hand/unasked_help.h"
#include "core/sound_manager/sparing.h"
#include "engine/animator.h"
#include "engine/touch.h"

namespace {
// Stands both for a place without a block and for a block not painted yet, so a paint of this
// colour could not be told from an empty place.
constexpr Colour white;
}

void PixelBlock::touched() {
    if (auto game = findFirst<PixelGame>()) game->touchBlock(object().index());
}

// The paint lies inside a holder, and it is the holder's place among its siblings that gives the
// number of the colour.
void PixelPaint::pressed() {
    if (auto game = findFirst<PixelGame>()) game->selectColour(object().parent()->index());
}

std::string PixelGame::mistakeInScene() const {
    // coloursOf() uses a letter's position as an index into colourList, so the two must match one
    // to one.
    if (letters.size() != colourList.size()) return "as many letters as colours are needed";
    for (auto& picture : pictures)
        for (auto& row : picture->rows) {
            if (row.size() != pictures[0]->rows[0].size()) return picture->name() + " has rows of different lengths";
            if (row.find_first_not_of(letters + ".") != std::string::npos)
                return picture->name() + " has a letter without a colour";
        }
    return {};
}

// ---- Paints

void PixelGame::preparePaints() {
    help->get<UnaskedHelp>()->remove();  // the child paints in its own order
    hintBulb->picture = hintPictures.at(0);
    for (size_t i = 0; i < colourList.size(); i++) paintButtons->child(i)->child(0)->get<Sprite>()->colour = colourList[i];
}

void PixelGame::selectColour(int buttonId) {
    selectedColour = colourList.at(static_cast<size_t>(buttonId));
    auto paint = paintButtons->child(static_cast<size_t>(buttonId))->child(0);
    tick->setParent(paint, false);
    if (auto animator = paint->get<Animator>()) animator->playAnew("tap");
}

// ---- Blocks

std::vector<Colour> PixelGame::coloursOf(const PixelPicture& picture) const {
    std::vector<Colour> colours;
    // Rows are written from the top but numbered from the bottom. In a picture of 8 by 8, the
    // third letter of the first row becomes index 7 * 8 + 2 = 58.
    for (auto row = picture.rows.rbegin(); row != picture.rows.rend(); ++row)
        for (char letter : *row) colours.push_back(letter == '.' ? white : colourList.at(letters.find(letter)));
    return colours;
}

void PixelGame::layOut() {
    wanted = coloursOf(*image);
    blockCount = static_cast<int>(wanted.size());
    // Centres the grid on its parent: with 8 columns the middle is 3.5, so at a block size of 0.8
    // the first column lies at -2.8.
    Vec2 middle = Vec2{static_cast<float>(columns() - 1), static_cast<float>(image->rows.size() - 1)} / 2;
    for (int i = 0; i < blockCount; i++) {
        Vec2 cell{static_cast<float>(i % columns()), static_cast<float>(i / columns())};
        for (auto& [grid, original] : {std::pair{blocks, block}, std::pair{hints, hint}}) {
            // Copies are made only while the grid is short of them. Later pictures reuse the
            // blocks where they stand, which works because all pictures have one size.
            if (grid->children().size() <= static_cast<size_t>(i))
                copy(original, grid)->setLocalPosition((cell - middle) * blockSize);
            grid->child(static_cast<size_t>(i))->setShown(isThere(i));
        }
        hints->child(static_cast<size_t>(i))->get<Sprite>()->colour = wanted[static_cast<size_t>(i)];
        blockAt(i)->colour = white;
    }
    // Places without a block count as right from the start; otherwise the count could not reach
    // blockCount.
    rightCount = static_cast<int>(std::ranges::count(wanted, white));
}

void PixelGame::touchBlock(int pixelIndex) {
    if (isResting || !isThere(pixelIndex)) return;
    auto one = blockAt(pixelIndex);
    Colour target = wanted[static_cast<size_t>(pixelIndex)];
    if (!(one->colour == selectedColour)) {
        // The count goes up when the new colour is right and down when a right one is covered.
        // Changing one wrong colour for another leaves it as it is.
        bool isRight = selectedColour == target;
        if (isRight)
            rightCount++;
        else if (one->colour == target)
            rightCount--;
        isRight ? playApart("pixel", 0.1f) : playApart("wrong", 0.6f);
        one->colour = selectedColour;
        painted(pixelIndex, isRight);
    }
    if (rightCount == blockCount) {
        // Set before complete(), so that the rest of the stroke paints nothing more.
        isResting = true;
        complete();
    }
}

void PixelGame::painted(int index, bool isRight) {
    blockAt(index)->get<Animator>()->play(isRight ? "click" : "wobble");
    if (!isRight) Drag::onRefused(blockAt(index));
}

void PixelGame::toggleHints() {
    areHintsShown = !areHintsShown;
    hints->setShown(areHintsShown);
    hintBulb->picture = hintPictures.at(areHintsShown ? 1 : 0);
}

// ---- The finger

int PixelGame::indexAt(Vec2 place) const {
    if (!image) return -1;
    Vec2 size = blocks->scale() * blockSize;
    // Half a block off the centre of block 0 is the lower left corner of the grid. It is measured
    // anew on each call, so a grid that moves or is scaled is still met.
    Vec2 corner = blocks->child(0)->position() - size / 2;
    // Rounding down matters left of and below the grid: -0.3 becomes -1 and is refused, where a
    // plain cast would make it 0.
    Vec2 cell{std::floor((place.x - corner.x) / size.x), std::floor((place.y - corner.y) / size.y)};
    if (cell.x < 0 || cell.y < 0 || cell.x >= static_cast<float>(columns()) || cell.y >= static_cast<float>(image->rows.size()))
        return -1;
    return static_cast<int>(cell.y) * columns() + static_cast<int>(cell.x);
}

/// All blocks on a finger's way count, however quick it was. One that only taps means a single block.
void PixelGame::frame() {
    for (auto& finger : fingers()) {
        // One that has waited on the picture paints, too, when it goes on.
        bool begins = finger.isNew || !strokes.contains(finger.id);
        // The block below the finger is noted as already visited, as PixelBlock::pressed() sees to
        // the press itself.
        if (begins && !isResting) strokes[finger.id] = {finger.position(), indexAt(finger.position())};
        auto stroke = strokes.find(finger.id);
        if (stroke == strokes.end()) continue;
        Vec2 from = stroke->second.place, to = finger.hasStayed ? from : finger.position();
        // Below a finger that rests the picture may sway.
        int steps = from == to ? 0 : static_cast<int>(distance(from, to) / (blockSize / 8)) + 1;
        for (int i = 1; i <= steps && !isResting; i++) {
            int at = indexAt(mix(from, to, static_cast<float>(i) / static_cast<float>(steps)));
            if (at >= 0 && at != stroke->second.block) blocks->child(static_cast<size_t>(at))->get<PixelBlock>()->touched();
            // Also takes -1 outside the grid, so a finger that leaves a block and comes back
            // touches it again.
            stroke->second.block = at;
        }
        stroke->second.place = to;
        // Dropped at rest as well, so that a finger held down starts afresh later and does not
        // paint the way it went meanwhile.
        if (finger.isGone || isResting) strokes.erase(stroke);
    }
}

// Looks first for work with the paint in hand and suggests another paint only if that has none
// left. Testing for the end of the row before lacks() also keeps last + 1 within the grid.
HelpingHand::Move PixelGame::nextMove() {
    if (isResting) return {};
    auto lacks = [&](int i, Colour colour) {
        return isThere(i) && wanted[static_cast<size_t>(i)] == colour && !(blockAt(i)->colour == colour);
    };
    for (int i = 0; i < blockCount; i++)
        if (lacks(i, selectedColour)) {
            int last = i;
            while ((last + 1) % columns() != 0 && lacks(last + 1, selectedColour)) last++;
            return {blocks->child(static_cast<size_t>(i)), last > i ? blocks->child(static_cast<size_t>(last)) : Ref<Object>()};
        }
    for (size_t paint = 0; paint < colourList.size(); paint++)
        for (int i = 0; i < blockCount; i++)
            if (lacks(i, colourList[paint])) return {paintButtons->child(paint)->child(0)};
    return {};
}
