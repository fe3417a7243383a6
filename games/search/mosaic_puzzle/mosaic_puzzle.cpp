#include "games/search/mosaic_puzzle/mosaic_puzzle.h"

#include "core/button/pull_out.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/settings.h"
#include "engine/touch.h"

namespace mosaic_puzzle {

namespace {

MosaicGame& game() { return *MosaicGame::instance; }
constexpr std::string_view savedLevel = "levelNumberMossicPuzzel";
constexpr float cellSize = 1.6f;
constexpr int mostColumns = 7, mostRows = 5;

}  // namespace

// ---- A cell

void BoardCell::want(const Picture& what) {
    wanted = what;
    put({});
}

void BoardCell::put(const Picture& what) {
    isFilled = static_cast<bool>(what);
    tile->picture = isFilled ? what : wanted;
    constexpr float faint = 0.38f;
    tile->colour.a = isFilled ? 1 : faint;
    if (isFilled) punchScale(tile, {0.25f, 0.25f}, 0.3f);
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
    heardAt = touchingFinger().screen;
}

void ColourWheel::dragged() {
    constexpr float click = 12;  // pixels
    ChoiceWheel::dragged();
    if (distance(touchingFinger().screen, heardAt) <= click) return;
    play(turnSound);
    heardAt = touchingFinger().screen;
}

void ColourWheel::chosen(int index) { game().chooseColour(index); }

// ---- Designs

void DesignRecorder::recordDesign() {
    for (auto& cell : game().cells)
        if (cell->isFilled) cell->put({});
}

void DesignRecorder::clearDesign() {
    for (auto& cell : game().cells) cell->want({});
}

// ---- The board

void MosaicGame::started() {
    beginGame();
    level = settings.get(savedLevel, 0);
    if (level < 0 || level >= static_cast<int>(puzzles.size())) level = 0;
    showBoard();
}

const TilePicture& MosaicGame::puzzle() const {
    static const TilePicture blank{std::vector<std::string>(mostRows, "-- -- -- -- -- -- --")};
    return isBlankGrid ? blank : puzzles.at(level);
}

int MosaicGame::columns() const { return static_cast<int>(puzzle().rows.at(0).size() + 1) / 3; }

void MosaicGame::showBoard() {
    showTools();
    pictureButtons->setShown(!isBlankGrid);
    designPanel->setShown(isBlankGrid);
    for (auto& cell : cells) cell->object().destroy();
    cells = lay(board);
}

/// Beside a finished picture the ways to go on take their place.
void MosaicGame::showTools() {
    tools->setShown(!isFinished());
    replayButton->setShown(isFinished());
    nextButton->setShown(isFinished());
}

void MosaicGame::beginDesign() {
    stopCalls(&MosaicGame::replay);
    isBlankGrid = true;
    showBoard();
}

/// Back to the picture, as the child has left it.
void MosaicGame::endDesign() {
    isBlankGrid = false;
    showBoard();
    for (auto& one : laid) cells.at(one.cell)->put(one.tile);
}

/// A small picture has larger tiles.
std::vector<Ref<BoardCell>> MosaicGame::lay(Ref<Object> on) {
    auto& rows = puzzle().rows;
    int width = columns(), height = static_cast<int>(rows.size());
    constexpr float largest = 1.45f;
    float scale = std::min({mostColumns / static_cast<float>(width), mostRows / static_cast<float>(height), largest});
    std::vector<Ref<BoardCell>> all;
    for (int row = 0; row < height; row++)
        for (int column = 0; column < width; column++) {
            Vec2 place{static_cast<float>(2 * column - width + 1), static_cast<float>(height - 1 - 2 * row)};
            auto cell = copy(cellTemplate, on)->get<BoardCell>();
            cell->object().setLocalPosition(place * (cellSize / 2 * scale));
            cell->object().setLocalScale(scale);
            cell->number = static_cast<int>(all.size());
            std::string wanted = rows[row].substr(column * 3, 2);
            for (auto& colour : colours)
                if (colour.sign == wanted.substr(0, 1)) cell->want(colour.tiles.at(wanted[1] - '1'));
            all.push_back(cell);
        }
    return all;
}

const Picture& MosaicGame::chosenTile() const { return colours.at(chosenColour).tiles.at(chosenShape); }

void MosaicGame::chooseColour(int id) {
    playClick();
    chosenColour = id;
    for (size_t i = 0; i < buttons.size(); i++) buttons[i]->picture = colours.at(id).tiles.at(i);
    punchScale(buttons.at(chosenShape), {0.15f, 0.15f}, 0.3f);
}

/// A hand can also pull it onto the board.
void MosaicGame::chooseShape(int index) {
    playClick();
    chosenShape = index;
    chosenFrame->setPosition(buttons.at(index)->position());
    if (!PullOut::place) return;
    for (auto& one : collidersAt(*PullOut::place))
        if (auto cell = one->get<BoardCell>(); cell && !cell->holds(chosenTile())) tapped(*cell);
}

/// A tile that comes is heard, and so is one that goes.
void MosaicGame::put(BoardCell& cell, const Picture& tile) {
    cell.put(tile);
    if (tile)
        play(notes.at(cell.number % columns()), {.overlaps = true});
    else
        play(clearSound);
}

void MosaicGame::tapped(BoardCell& cell) {
    const Picture& tile = chosenTile();
    Picture now = cell.holds(tile) ? Picture{} : tile;
    if (isBlankGrid) {
        cell.wanted = now;
        return put(cell, now);
    }
    if (isComplete) return;
    if (cell.wanted != tile) return bounce(cell);
    put(cell, now);
    laid.push_back({cell.number, now});
    checkPicture();
}

void MosaicGame::bounce(BoardCell& cell) {
    play(wrongSound, {.overlaps = true});
    copy(bouncedTile, &cell.object())->get<Sprite>()->picture = chosenTile();
}

void MosaicGame::checkPicture() {
    for (auto& cell : cells)
        if (cell->wanted && !cell->isFilled) return;
    isComplete = true;
    play(winSound);
    run(wave(board));
    copyAt(objectTemplate("core/effects/confetti"), Vec2{0, 5.4f});
    showTools();
    passOverQuickTaps();
    after(3, &MosaicGame::replay);
}

/// The finished picture stirs from one side to the other.
Routine MosaicGame::wave(Ref<Object> on) {
    for (int round = 0; round < 2; round++)
        for (int column = 0; column < columns(); column++) {
            for (auto& cell : on->allBelow<BoardCell>())
                if (cell->isFilled && cell->number % columns() == column) punch(cell->tile, {0, 0.35f}, 0.5f);
            co_await seconds(0.1f);
        }
}

void MosaicGame::beginAgain() { openScene("MossicPuzzle"); }

void MosaicGame::showNext() {
    settings.set(savedLevel, (level + 1) % static_cast<int>(puzzles.size()));
    beginAgain();
}

/// Also through a design of one's own that is to be laid again.
HelpingHand::Move MosaicGame::nextMove() {
    if (isPlaying) return {};
    if (isFinished()) return {nextButton};
    for (auto& cell : cells)
        if (cell->isWaiting() && cell->wanted == chosenTile()) return {cell};
    for (auto& cell : cells)
        if (cell->isWaiting()) {
            auto& tiles = colours.at(chosenColour).tiles;
            auto shape = std::ranges::find(tiles, cell->wanted);
            if (shape != tiles.end()) return {buttons.at(shape - tiles.begin())};
        }
    for (size_t i = 0; i < colours.size(); i++)
        for (auto& cell : cells)
            if (cell->isWaiting() && std::ranges::count(colours[i].tiles, cell->wanted)) return {wheel->child(i)};
    return {};
}

// ---- The replay

void MosaicGame::replay() {
    stopCalls(&MosaicGame::replay);
    if (film->isShown()) return;
    workplace->hide();
    film->show();
    filmCells = lay(filmBoard);
    for (auto& cell : filmCells) cell->get<Collider>()->setOn(false);
    playOrStop();
}

void MosaicGame::clearFilm() {
    for (auto& cell : filmCells) cell->want({});
}

void MosaicGame::playOrStop() {
    playClick();
    isPlaying = !isPlaying;
    playButton->picture = isPlaying ? stopPicture : playPicture;
    dancer->play(isPlaying ? "dance" : "idle");
    playing.stop();
    clearFilm();
    if (isPlaying) playing = run(playback());
}

Routine MosaicGame::playback() {
    co_await seconds(0.5f);
    for (auto& one : laid) {
        put(*filmCells.at(one.cell), one.tile);
        co_await seconds(0.2f * pauseFactor);
    }
    isPlaying = false;
    playButton->picture = playPicture;
    dancer->play("happy");
    copyAt(objectTemplate("core/effects/hearts"), filmBoard->position() + Vec2{0, 1.5f});
    co_await wave(filmBoard);
}

/// A step faster takes a fifth of the first pause away.
void MosaicGame::setSpeed(float factor) {
    playClick();
    pauseFactor = std::clamp(factor, 0.4f, 1.f);
    speedMarks->fill = ((1 - pauseFactor) / 0.2f + 1) / 4;
}

void MosaicGame::fastForward() { setSpeed(pauseFactor - 0.2f); }
void MosaicGame::slowDown() { setSpeed(pauseFactor + 0.2f); }

void MosaicGame::closeFilm() {
    setSpeed(1);
    playing.stop();
    isPlaying = false;
    for (auto& cell : filmCells) cell->object().destroy();
    filmCells.clear();
    film->hide();
    workplace->show();
}

}  // namespace mosaic_puzzle
