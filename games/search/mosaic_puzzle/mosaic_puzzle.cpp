#include "games/search/mosaic_puzzle/mosaic_puzzle.h"

#include "core/ads/ad_manager.h"
#include "core/analytics/firebase_manager.h"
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

void TouchCellTilePuzzle::want(const Picture& tile) {
    defaultSprite = tile;
    put({});
}

void TouchCellTilePuzzle::put(const Picture& tile) {
    isFilled = static_cast<bool>(tile);
    cellShadow->picture = isFilled ? tile : defaultSprite;
    constexpr float faint = 0.38f;
    cellShadow->colour.a = isFilled ? 1 : faint;
    if (isFilled) punchScale(cellShadow, {0.25f, 0.25f}, 0.3f);
}

void TouchCellTilePuzzle::clear() {
    isFilled = false;
    cellShadow->picture = {};
}

void TouchCellTilePuzzle::answer() { game().tapped(*this); }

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

void MossicPuzzleRotateColorWheel::started() { restNear(object().localTurn()); }

void MossicPuzzleRotateColorWheel::pressed() {
    RotateUICircle::pressed();
    startpos = touchingFinger().screen;
    hasTurned = false;
}

void MossicPuzzleRotateColorWheel::dragged() {
    constexpr float step = 12;  // pixels
    Vec2 finger = touchingFinger().screen;
    if (distance(finger, startpos) > step) {
        play(wheelRotateSound);
        startpos = finger;
        hasTurned = true;
    }
    if (hasTurned) RotateUICircle::dragged();
}

void MossicPuzzleRotateColorWheel::released() {
    constexpr float up = 90;
    if (isTouchLost() || hasTurned)
        restNear(object().localTurn());
    else
        restNear(object().localTurn() + up - fingerAngle());
}

void MossicPuzzleRotateColorWheel::chosen(int index) { game().OnColorSelect(index); }

// ---- Designs

void DesignRecorder::RecordDesign() {
    for (auto& cell : game().cells)
        if (cell->isFilled) cell->put({});
}

void DesignRecorder::ClearDesign() {
    for (auto& cell : game().cells) cell->clear();
}

// ---- The board

void GameTilesPuzzle::started() {
    enterGame();
    AdManager::instance->ShowBanner();
    SetPuzzle(settings.get(savedLevel, 0));
    OnTileSelect(0);
}

const TilePicture& GameTilesPuzzle::puzzle() const { return allprefabsEasy.at(level); }

void GameTilesPuzzle::SetPuzzle(int buttonID) {
    level = buttonID >= 0 && buttonID < static_cast<int>(allprefabsEasy.size()) ? buttonID : 0;
    replayBtn->hide();
    nextBtn->hide();
    cells = lay(board);
}

/// A small picture has larger tiles.
std::vector<Ref<TouchCellTilePuzzle>> GameTilesPuzzle::lay(Ref<Object> on) {
    auto& rows = puzzle().rows;
    columns = static_cast<int>(rows.at(0).size() + 1) / 3;
    int height = static_cast<int>(rows.size());
    float scale = std::min({mostColumns / static_cast<float>(columns), mostRows / static_cast<float>(height), 1.45f});
    std::vector<Ref<TouchCellTilePuzzle>> laid;
    for (int row = 0; row < height; row++)
        for (int column = 0; column < columns; column++) {
            Vec2 place{static_cast<float>(2 * column - columns + 1), static_cast<float>(height - 1 - 2 * row)};
            auto cell = copy(cellTemplate, on)->get<TouchCellTilePuzzle>();
            cell->object().setLocalPosition(place * (cellSize / 2 * scale));
            cell->object().setLocalScale(scale);
            cell->number = static_cast<int>(laid.size());
            std::string wanted = rows[row].substr(column * 3, 2);
            for (auto& colour : allColorBlock)
                if (!isBlankGrid && colour.sign == wanted.substr(0, 1)) cell->want(colour.mainTiles.at(wanted[1] - '1'));
            laid.push_back(cell);
        }
    return laid;
}

const Picture& GameTilesPuzzle::selectedSprite() const { return allColorBlock.at(selectedColor).mainTiles.at(selectedIndex); }

void GameTilesPuzzle::OnColorSelect(int id) {
    SoundManager::instance->PlayButtonSound(0);
    selectedColor = id;
    for (size_t i = 0; i < allButtons.size(); i++) allButtons[i]->picture = allColorBlock.at(id).mainTiles.at(i);
    punchScale(allButtons.at(selectedIndex), {0.15f, 0.15f}, 0.3f);
}

void GameTilesPuzzle::OnTileSelect(int index) {
    SoundManager::instance->PlayButtonSound(0);
    selectedIndex = index;
    selectedFrame->setPosition(allButtons.at(index)->position());
}

void GameTilesPuzzle::ring(const TouchCellTilePuzzle& cell) {
    play(placeRight.at(cell.number % columns % static_cast<int>(placeRight.size())), {.overlaps = true});
}

void GameTilesPuzzle::record(TouchCellTilePuzzle& cell, const Picture& tile) {
    cellsInOrder.push_back(cell.number);
    spritesInOrder.push_back(tile);
    if (tile)
        ring(cell);
    else
        play(tileClear);
}

void GameTilesPuzzle::tapped(TouchCellTilePuzzle& cell) {
    if (isComplete) return;
    const Picture& tile = selectedSprite();
    bool isThere = cell.isFilled && cell.cellShadow->picture == tile;
    if (!isBlankGrid && (!cell.defaultSprite || cell.defaultSprite != tile)) return bounce(cell);
    record(cell, isThere ? Picture{} : tile);
    if (isBlankGrid) cell.defaultSprite = tile;
    if (isThere && isBlankGrid)
        cell.clear();
    else
        cell.put(isThere ? Picture{} : tile);
    if (!isBlankGrid) CheckGameOver();
}

void GameTilesPuzzle::bounce(TouchCellTilePuzzle& cell) {
    play(placeWrong, {.overlaps = true});
    auto tile = copyAt(newTilePrefab, cell.position());
    tile->get<Sprite>()->picture = selectedSprite();
    tile->show();
}

void GameTilesPuzzle::CheckGameOver() {
    for (auto& cell : cells)
        if (cell->defaultSprite && !cell->isFilled) return;
    isComplete = true;
    play(gameWin);
    run(wave());
    copyAt(objectTemplate("core/effects/confetti"), Vec2{0, 5.4f});
    tools->hide();
    replayBtn->show();
    nextBtn->show();
    after(3, &GameTilesPuzzle::Replay);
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

void GameTilesPuzzle::ReloadLevel() { openScene("MossicPuzzle"); }

void GameTilesPuzzle::LoadNextPuzzle() {
    settings.set(savedLevel, (level + 1) % static_cast<int>(allprefabsEasy.size()));
    ReloadLevel();
}

HelpingHand::Move GameTilesPuzzle::nextMove() {
    if (isComplete) return {nextBtn};
    for (auto& cell : cells)
        if (cell->defaultSprite && !cell->isFilled && cell->defaultSprite == selectedSprite()) return {cell};
    for (auto& cell : cells)
        if (cell->defaultSprite && !cell->isFilled) {
            auto& tiles = allColorBlock.at(selectedColor).mainTiles;
            auto shape = std::ranges::find(tiles, cell->defaultSprite);
            if (shape != tiles.end()) return {allButtons.at(shape - tiles.begin())};
        }
    for (size_t i = 0; i < allColorBlock.size(); i++)
        for (auto& cell : cells)
            if (cell->defaultSprite && !cell->isFilled && std::ranges::count(allColorBlock[i].mainTiles, cell->defaultSprite))
                return {wheel->child(i)};
    return {};
}

// ---- The replay

void GameTilesPuzzle::Replay() {
    SoundManager::instance->PlayButtonSound(0);
    if (replayCanvas->isShown()) return;
    mainCanvas->hide();
    replayCanvas->show();
    replayCells = lay(replayBoard);
    for (auto& cell : replayCells) cell->get<Collider>()->setOn(false);
    PlayReplayWrapper();
}

void GameTilesPuzzle::ClearReplayField() {
    for (auto& cell : replayCells) cell->clear();
}

void GameTilesPuzzle::PlayReplayWrapper() {
    isPlaying = !isPlaying;
    playButton->picture = isPlaying ? stopSprite : playSprite;
    playing.stop();
    ClearReplayField();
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
    playButton->picture = playSprite;
}

/// A step faster takes a fifth of the first pause away.
void GameTilesPuzzle::setSpeed(float factor) {
    SoundManager::instance->PlayButtonSound(0);
    waitMultiplier = std::clamp(factor, 0.4f, 1.f);
    speedText->fill = ((1 - waitMultiplier) / 0.2f + 1) / 4;
}

void GameTilesPuzzle::FastForward() { setSpeed(waitMultiplier - 0.2f); }
void GameTilesPuzzle::SlowDown() { setSpeed(waitMultiplier + 0.2f); }

void GameTilesPuzzle::CloseReplayWrapper() {
    setSpeed(1);
    playing.stop();
    isPlaying = false;
    for (auto& cell : replayCells) cell->object().destroy();
    replayCells.clear();
    replayCanvas->hide();
    mainCanvas->show();
}

}  // namespace mosaic_puzzle
