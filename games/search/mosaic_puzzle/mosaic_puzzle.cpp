#include "games/search/mosaic_puzzle/mosaic_puzzle.h"

#include <array>

#include "core/ads/ad_manager.h"
#include "core/analytics/analytics_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/group.h"
#include "engine/settings.h"
#include "engine/touch.h"

namespace mosaic_puzzle {

namespace {

GameTilesPuzzle& game() { return *GameTilesPuzzle::instance; }
constexpr std::string_view savedLevel = "levelNumberMossicPuzzel";
constexpr float cellSize = 1.6f;
constexpr Vec2 restingPlace{0, 0.14f};  // of a face's pupils
constexpr int mostColumns = 7, mostRows = 5;

}  // namespace

// ---- A cell

void BoardCell::want(const Picture& tile) {
    defaultSprite = tile;
    put({});
}

void BoardCell::put(const Picture& tile) {
    isFilled = static_cast<bool>(tile);
    cellShadow->picture = isFilled ? tile : defaultSprite;
    constexpr float faint = 0.38f;
    cellShadow->colour.a = isFilled ? 1 : faint;
    if (isFilled) punchScale(cellShadow, {0.25f, 0.25f}, 0.3f);
    if (face) face->object().show();
}

void BoardCell::clear() {
    isFilled = false;
    cellShadow->picture = {};
    cellShadow->get<Animator>()->play("rests");
    if (face) face->object().hide();
}

void BoardCell::answer() { game().tapped(*this); }

void PictureFace::frame() {
    auto thing = game().wanted();
    if (!thing) return;
    constexpr float reach = 0.09f, share = 0.15f;
    Vec2 way = thing->position() - position();
    Vec2 aim = way * (reach / std::max(distance(thing->position(), position()), 0.5f)) + restingPlace;
    pupils->setLocalPosition(pupils->localPosition() + (aim - pupils->localPosition()) * share);
}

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
    startPos = touchingFinger().screen;
    hasTurned = false;
}

void ColourWheel::dragged() {
    constexpr float step = 12;  // pixels
    Vec2 finger = touchingFinger().screen;
    if (distance(finger, startPos) > step) {
        play(wheelRotateSound);
        startPos = finger;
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
    enterWithMusic();
    AdManager::instance->showBanner();
    setPuzzle(settings.get(savedLevel, 0));
    onTileSelect(0);
}

const TilePicture& GameTilesPuzzle::puzzle() const { return puzzles.at(level); }

void GameTilesPuzzle::setPuzzle(int buttonID) {
    level = buttonID >= 0 && buttonID < static_cast<int>(puzzles.size()) ? buttonID : 0;
    replayButton->hide();
    nextButton->hide();
    cells = lay(board);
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
            for (auto& colour : allColourBlock)
                if (!isBlankGrid && colour.sign == wanted.substr(0, 1)) cell->want(colour.mainTiles.at(wanted[1] - '1'));
            if (!isBlankGrid && cell->number == puzzle().face) cell->face = copy(faceTemplate, cell->cellShadow)->get<Animator>();
            laid.push_back(cell);
        }
    return laid;
}

const Picture& GameTilesPuzzle::selectedSprite() const { return allColourBlock.at(selectedColour).mainTiles.at(selectedIndex); }

void GameTilesPuzzle::onColourSelect(int id) {
    SoundManager::instance->playButtonSound(0);
    selectedColour = id;
    for (size_t i = 0; i < allButtons.size(); i++) allButtons[i]->picture = allColourBlock.at(id).mainTiles.at(i);
    punchScale(allButtons.at(selectedIndex), {0.15f, 0.15f}, 0.3f);
    callForTile();
}

void GameTilesPuzzle::onTileSelect(int index) {
    SoundManager::instance->playButtonSound(0);
    selectedIndex = index;
    selectedFrame->setPosition(allButtons.at(index)->position());
    callForTile();
}

void GameTilesPuzzle::callForTile() {
    for (auto& cell : cells)
        if (!cell->isFilled && cell->defaultSprite && cell->defaultSprite == selectedSprite())
            punchScale(cell->cellShadow, {0.2f, 0.2f}, 0.5f);
}

void GameTilesPuzzle::enliven(const std::vector<Ref<BoardCell>>& picture, const BoardCell& changed) {
    std::vector<Ref<BoardCell>> part;
    std::ranges::copy_if(picture, std::back_inserter(part),
                         [&](auto& cell) { return cell->defaultSprite == changed.defaultSprite; });
    bool isWhole = std::ranges::all_of(part, [](auto& cell) { return cell->isFilled; });
    std::string life = "rests";
    for (auto& colour : allColourBlock)
        for (size_t shape = 0; isWhole && shape < colour.mainTiles.size(); shape++)
            if (colour.mainTiles[shape] == changed.defaultSprite)
                life = std::array{"rocks", "bobs", "waggles", "beats"}.at(shape);
    constexpr float later = 0.2f;  // from column to column, like a wave
    for (auto& cell : part)
        cell->cellShadow->get<Animator>()->playFrom(life, later * static_cast<float>(columns - cell->number % columns));
    if (isWhole) play(puzzle().voice);
    for (auto& cell : picture)
        if (cell->face) cell->face->play(cell->face->state() == "sleeps" ? "wakes" : isWhole ? "enjoys" : "watches");
}

void GameTilesPuzzle::showFeeling(const std::vector<Ref<BoardCell>>& picture, const std::string& feeling) {
    for (auto& cell : picture)
        if (cell->face) cell->face->play(feeling);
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
    if (!isBlankGrid && (!cell.defaultSprite || cell.defaultSprite != tile)) return bounce(cell);
    record(cell, isThere ? Picture{} : tile);
    if (isBlankGrid) cell.defaultSprite = tile;
    if (isThere && isBlankGrid)
        cell.clear();
    else
        cell.put(isThere ? Picture{} : tile);
    if (isBlankGrid) return;
    enliven(cells, cell);
    checkGameOver();
}

void GameTilesPuzzle::bounce(BoardCell& cell) {
    play(placeWrong, {.overlaps = true});
    auto tile = copyAt(newTilePrefab, cell.position());
    tile->get<Sprite>()->picture = selectedSprite();
    tile->show();
    showFeeling(cells, "refuses");
}

void GameTilesPuzzle::checkGameOver() {
    for (auto& cell : cells)
        if (cell->defaultSprite && !cell->isFilled) return;
    isComplete = true;
    play(gameWin);
    showFeeling(cells, "laughs");
    showPlace(cells);
    run(wave());
    copyAt(objectTemplate("core/effects/confetti"), Vec2{0, 5.4f});
    tools->hide();
    replayButton->show();
    nextButton->show();
    after(3, &GameTilesPuzzle::replay);
}

Ref<Object> GameTilesPuzzle::showPlace(const std::vector<Ref<BoardCell>>& around) {
    for (auto& cell : around) cell->get<Sprite>()->setOn(false);
    Ref<Object> laidOn = around.at(0)->object().parent();
    auto place = copy(objectTemplate("postcards/" + puzzle().place), laidOn->parent());
    place->setIndex(laidOn->index());
    place->setLocalScale(1.04f);
    auto all = place->get<Group>();
    all->colour.a = 0;
    fade(all, 1, 0.6f);
    constexpr Vec2 room{0, 0.5f};  // for those who stand below and beside the picture
    scaleTo(laidOn, 0.56f, 0.6f);
    moveLocal(laidOn, room, 0.6f);
    return place;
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
    if (isComplete) return {nextButton};
    for (auto& cell : cells)
        if (cell->defaultSprite && !cell->isFilled && cell->defaultSprite == selectedSprite()) return {cell};
    for (auto& cell : cells)
        if (cell->defaultSprite && !cell->isFilled) {
            auto& tiles = allColourBlock.at(selectedColour).mainTiles;
            auto shape = std::ranges::find(tiles, cell->defaultSprite);
            if (shape != tiles.end()) return {allButtons.at(shape - tiles.begin())};
        }
    for (size_t i = 0; i < allColourBlock.size(); i++)
        for (auto& cell : cells)
            if (cell->defaultSprite && !cell->isFilled && std::ranges::count(allColourBlock[i].mainTiles, cell->defaultSprite))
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
    replayPlace = showPlace(replayCells);
    playReplayWrapper();
}

void GameTilesPuzzle::clearReplayField() {
    for (auto& cell : replayCells) cell->clear();
}

void GameTilesPuzzle::playReplayWrapper() {
    isPlaying = !isPlaying;
    replayBoard->get<Animator>()->play("rest");
    playButton->picture = isPlaying ? stopSprite : playSprite;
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
            enliven(replayCells, *cell);
        } else {
            cell->clear();
        }
        co_await seconds(0.2f * waitMultiplier);
    }
    for (auto& one : party) one->play("happy");
    isPlaying = false;
    playButton->picture = playSprite;
    co_await danceAlong();
}

/// What the child has made comes alive, until it plays again.
Routine GameTilesPuzzle::danceAlong() {
    showFeeling(replayCells, "laughs");
    copyAt(objectTemplate("core/effects/hearts"), replayBoard->position() + Vec2{0, 1.5f});
    replayBoard->get<Animator>()->play(puzzle().life);
    for (int beat = 0;; beat++) {
        for (auto& cell : replayCells) {
            bool isItsBeat = (cell->number % columns + cell->number / columns + beat) % 2 == 0;
            if (cell->isFilled && isItsBeat) punch(cell->cellShadow, {0, 0.3f}, 0.5f);
        }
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
    replayPlace->destroy();
    replayCanvas->hide();
    mainCanvas->show();
}

}  // namespace mosaic_puzzle
