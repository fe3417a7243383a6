#include "games/search/mosaic_puzzle/mosaic_puzzle.h"

#include "core/ads/ad_manager.h"
#include "core/analytics/analytics_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/settings.h"
#include "engine/touch.h"

namespace mosaic_puzzle {

namespace {

GameTilesPuzzle& game() { return *GameTilesPuzzle::instance; }
constexpr std::string_view savedLevel = "levelNumberMossicPuzzel";
constexpr float cellSize = 1.6f;
constexpr int mostColumns = 7, mostRows = 5;

}  // namespace

// ---- A cell

void BoardCell::want(const Picture& tile) {
    defaultPicture = tile;
    put({});
}

void BoardCell::put(const Picture& tile) {
    isFilled = static_cast<bool>(tile);
    cellShadow->picture = isFilled ? tile : defaultPicture;
    constexpr float faint = 0.38f;
    cellShadow->colour.a = isFilled ? 1 : faint;
    if (isFilled) punchScale(cellShadow, {0.25f, 0.25f}, 0.3f);
}

void BoardCell::clear() {
    isFilled = false;
    cellShadow->picture = {};
}

void BoardCell::answer() { game().tapped(*this); }

void BouncedTile::started() {
    speed = {randomFloat(-2.5f, 2.5f), randomFloat(5, 8)};
    spin = randomFloat(200, 500);
}

void BouncedTile::frame() {
    constexpr float gravity = 20;
    speed.y -= gravity * frameSeconds();
    object().setPosition(position() + speed * frameSeconds());
    object().setLocalTurn(object().localTurn() + spin * frameSeconds());
    constexpr float unseen = -7;
    if (position().y < unseen) destroy();
}

// ---- The wheel

void ColourWheel::started() { restNear(object().localTurn()); }

void ColourWheel::pressed() {
    ChoiceWheel::pressed();
    startPlace = touchingFinger().screen;
    hasTurned = false;
}

void ColourWheel::dragged() {
    constexpr float step = 12;  // pixels
    Vec2 finger = touchingFinger().screen;
    if (distance(finger, startPlace) > step) {
        play(wheelRotateSound);
        startPlace = finger;
        hasTurned = true;
    }
    if (hasTurned) ChoiceWheel::dragged();
}

void ColourWheel::released() {
    constexpr float up = 90;
    if (isTouchLost() || hasTurned)
        restNear(object().localTurn());
    else
        restNear(object().localTurn() + up - fingerAngle());
}

void ColourWheel::chosen(int index) { game().onColourSelect(index); }

// ---- Designs

void DesignRecorder::recordDesign() {
    for (auto& cell : game().cells)
        if (cell->isFilled) cell->put({});
}

void DesignRecorder::clearDesign() {
    for (auto& cell : game().cells) cell->clear();
}

// ---- The board

void GameTilesPuzzle::started() {
    enterGame();
    SoundManager::instance->playMusic(music, true);
    AdManager::instance->showBanner();
    setPuzzle(settings.get(savedLevel, 0));
    onTileSelect(0);
}

const TilePicture& GameTilesPuzzle::puzzle() const {
    static const TilePicture blank{std::vector<std::string>(mostRows, "-- -- -- -- -- -- --")};
    return isBlankGrid ? blank : puzzles.at(level);
}

void GameTilesPuzzle::setPuzzle(int buttonID) {
    level = buttonID >= 0 && buttonID < static_cast<int>(puzzles.size()) ? buttonID : 0;
    replayButton->hide();
    nextButton->hide();
    pictureButtons->setShown(!isBlankGrid);
    designPanel->setShown(isBlankGrid);
    for (auto& cell : cells) cell->object().destroy();
    cells = lay(board);
}

void GameTilesPuzzle::beginDesign() {
    isBlankGrid = true;
    setPuzzle(level);
}

/// A small picture has larger tiles.
std::vector<Ref<BoardCell>> GameTilesPuzzle::lay(Ref<Object> on) {
    auto& rows = puzzle().rows;
    columns = static_cast<int>(rows.at(0).size() + 1) / 3;
    int height = static_cast<int>(rows.size());
    float scale = std::min({mostColumns / static_cast<float>(columns), mostRows / static_cast<float>(height), 1.45f});
    std::vector<Ref<BoardCell>> laid;
    for (int row = 0; row < height; row++)
        for (int column = 0; column < columns; column++) {
            Vec2 place{static_cast<float>(2 * column - columns + 1), static_cast<float>(height - 1 - 2 * row)};
            auto cell = copy(cellTemplate, on)->get<BoardCell>();
            cell->object().setLocalPosition(place * (cellSize / 2 * scale));
            cell->object().setLocalScale(scale);
            cell->number = static_cast<int>(laid.size());
            std::string wanted = rows[row].substr(column * 3, 2);
            for (auto& colour : colourBlocks)
                if (colour.sign == wanted.substr(0, 1)) cell->want(colour.mainTiles.at(wanted[1] - '1'));
            laid.push_back(cell);
        }
    return laid;
}

const Picture& GameTilesPuzzle::selectedSprite() const { return colourBlocks.at(selectedColour).mainTiles.at(selectedIndex); }

void GameTilesPuzzle::onColourSelect(int id) {
    SoundManager::instance->playButtonSound(0);
    selectedColour = id;
    for (size_t i = 0; i < buttons.size(); i++) buttons[i]->picture = colourBlocks.at(id).mainTiles.at(i);
    punchScale(buttons.at(selectedIndex), {0.15f, 0.15f}, 0.3f);
}

void GameTilesPuzzle::onTileSelect(int index) {
    SoundManager::instance->playButtonSound(0);
    selectedIndex = index;
    selectedFrame->setPosition(buttons.at(index)->position());
}

void GameTilesPuzzle::ring(const BoardCell& cell) {
    play(placeRight.at(cell.number % columns % static_cast<int>(placeRight.size())), {.overlaps = true});
}

void GameTilesPuzzle::record(BoardCell& cell, const Picture& tile) {
    cellsInOrder.push_back(cell.number);
    spritesInOrder.push_back(tile);
    if (tile)
        ring(cell);
    else
        play(tileClear);
}

void GameTilesPuzzle::tapped(BoardCell& cell) {
    if (isComplete) return;
    const Picture& tile = selectedSprite();
    bool isThere = cell.isFilled && cell.cellShadow->picture == tile;
    if (!isBlankGrid && (!cell.defaultPicture || cell.defaultPicture != tile)) return bounce(cell);
    record(cell, isThere ? Picture{} : tile);
    if (isBlankGrid) cell.defaultPicture = tile;
    if (isThere && isBlankGrid)
        cell.clear();
    else
        cell.put(isThere ? Picture{} : tile);
    if (!isBlankGrid) checkGameOver();
}

void GameTilesPuzzle::bounce(BoardCell& cell) {
    play(placeWrong, {.overlaps = true});
    auto tile = copyAt(tileTemplate, cell.position());
    tile->get<Sprite>()->picture = selectedSprite();
    tile->show();
}

void GameTilesPuzzle::checkGameOver() {
    for (auto& cell : cells)
        if (cell->defaultPicture && !cell->isFilled) return;
    isComplete = true;
    play(gameWin);
    run(wave());
    copyAt(objectTemplate("core/effects/confetti"), Vec2{0, 5.4f});
    tools->hide();
    replayButton->show();
    nextButton->show();
    after(3, &GameTilesPuzzle::replay);
}

/// The finished picture stirs from one side to the other.
Routine GameTilesPuzzle::wave() {
    for (int round = 0; round < 2; round++)
        for (int column = 0; column < columns; column++) {
            for (auto& cell : cells)
                if (cell->isFilled && cell->number % columns == column) punch(cell->cellShadow, {0, 0.35f}, 0.5f);
            co_await seconds(0.1f);
        }
}

void GameTilesPuzzle::reloadLevel() { openScene("MossicPuzzle"); }

void GameTilesPuzzle::loadNextPuzzle() {
    settings.set(savedLevel, (level + 1) % static_cast<int>(puzzles.size()));
    reloadLevel();
}

HelpingHand::Move GameTilesPuzzle::nextMove() {
    if (isBlankGrid) return {};
    if (isComplete) return {nextButton};
    for (auto& cell : cells)
        if (cell->defaultPicture && !cell->isFilled && cell->defaultPicture == selectedSprite()) return {cell};
    for (auto& cell : cells)
        if (cell->defaultPicture && !cell->isFilled) {
            auto& tiles = colourBlocks.at(selectedColour).mainTiles;
            auto shape = std::ranges::find(tiles, cell->defaultPicture);
            if (shape != tiles.end()) return {buttons.at(shape - tiles.begin())};
        }
    for (size_t i = 0; i < colourBlocks.size(); i++)
        for (auto& cell : cells)
            if (cell->defaultPicture && !cell->isFilled && std::ranges::count(colourBlocks[i].mainTiles, cell->defaultPicture))
                return {wheel->child(i)};
    return {};
}

// ---- The replay

void GameTilesPuzzle::replay() {
    SoundManager::instance->playButtonSound(0);
    if (replayCanvas->isShown()) return;
    mainCanvas->hide();
    replayCanvas->show();
    replayCells = lay(replayBoard);
    for (auto& cell : replayCells) cell->get<Collider>()->setOn(false);
    playReplayWrapper();
}

void GameTilesPuzzle::clearReplayField() {
    for (auto& cell : replayCells) cell->clear();
}

void GameTilesPuzzle::playReplayWrapper() {
    isPlaying = !isPlaying;
    turnTo(replayBoard, 0, 0.2f);
    playButton->picture = isPlaying ? stopPicture : playPicture;
    playing.stop();
    clearReplayField();
    if (isPlaying) playing = run(playback());
}

Routine GameTilesPuzzle::playback() {
    for (auto& one : party) one->play("dance");
    co_await seconds(0.5f);
    for (size_t i = 0; i < cellsInOrder.size(); i++) {
        auto cell = replayCells.at(cellsInOrder[i]);
        if (spritesInOrder[i]) {
            cell->put(spritesInOrder[i]);
            ring(*cell);
        } else {
            cell->clear();
        }
        co_await seconds(0.2f * waitMultiplier);
    }
    for (auto& one : party) one->play("happy");
    isPlaying = false;
    playButton->picture = playPicture;
    co_await danceAlong();
}

/// What the child has made comes alive, until it plays again.
Routine GameTilesPuzzle::danceAlong() {
    copyAt(objectTemplate("core/effects/hearts"), replayBoard->position() + Vec2{0, 1.5f});
    for (int beat = 0;; beat++) {
        for (auto& cell : replayCells) {
            bool isItsBeat = (cell->number % columns + cell->number / columns + beat) % 2 == 0;
            if (cell->isFilled && isItsBeat) punch(cell->cellShadow, {0, 0.3f}, 0.5f);
        }
        turnTo(replayBoard, beat % 2 ? 4.f : -4.f, 0.5f).ease(Ease::sineInOut);
        co_await seconds(0.5f);
    }
}

/// A step faster takes a fifth of the first pause away.
void GameTilesPuzzle::setSpeed(float factor) {
    SoundManager::instance->playButtonSound(0);
    waitMultiplier = std::clamp(factor, 0.4f, 1.f);
    speedText->fill = ((1 - waitMultiplier) / 0.2f + 1) / 4;
}

void GameTilesPuzzle::fastForward() { setSpeed(waitMultiplier - 0.2f); }
void GameTilesPuzzle::slowDown() { setSpeed(waitMultiplier + 0.2f); }

void GameTilesPuzzle::closeReplayWrapper() {
    setSpeed(1);
    playing.stop();
    isPlaying = false;
    for (auto& cell : replayCells) cell->object().destroy();
    replayCells.clear();
    replayCanvas->hide();
    mainCanvas->show();
}

}  // namespace mosaic_puzzle
