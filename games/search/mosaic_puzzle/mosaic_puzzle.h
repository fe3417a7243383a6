#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/scene_components/taps.h"
#include "core/selection_wheel/selection_wheel.h"
#include "engine/interface/button.h"

namespace mosaic_puzzle {

/// All tile shapes in one colour, in the order of the tile buttons.
struct TileColour {
    RECORD(TileColour, sign, mainTiles)
    std::string sign;  ///< what puzzles call it
    std::vector<Picture> mainTiles;
};

/// A picture of tiles, row by row. A cell is a colour's sign and the number of a shape, `r1`, or `--` where nothing belongs.
struct TilePicture {
    RECORD(TilePicture, rows)
    std::vector<std::string> rows;
};

/// One place of the board. As long as it is empty it shows faintly which tile it wants.
class BoardCell : public SceneTap {
public:
    COMPONENT(BoardCell, SceneTap, cellShadow, number)
    Ref<Sprite> cellShadow;
    int number = 0;
    Picture defaultPicture;  ///< the tile that it wants
    bool isFilled = false;

    void want(const Picture& tile);
    /// Shows a tile, or, without one, what it wants.
    void put(const Picture& tile);
    void clear();

protected:
    void answer() override;
};

/// A tile that does not fit is kicked up, spins and falls out of the picture.
class BouncedTile : public Component {
public:
    COMPONENT(BouncedTile, Component)
    void started() override;
    void frame() override;

private:
    Vec2 speed;
    float spin = 0;
};

/// The wheel of colours. A tap on a colour turns it up, too.
class ColourWheel : public ChoiceWheel {
public:
    COMPONENT(ColourWheel, ChoiceWheel, wheelRotateSound)
    AudioClip wheelRotateSound;

    void started() override;
    void pressed() override;
    void dragged() override;
    void released() override;

protected:
    void chosen(int index) override;

private:
    Vec2 startPlace;  ///< of the finger, when it was last heard
    bool hasTurned = false;
};

/// For designs of one's own: what was laid becomes a picture to lay again.
class DesignRecorder : public Component {
public:
    COMPONENT(DesignRecorder, Component)
    OPERATIONS(DesignRecorder, recordDesign, clearDesign, close)
    void recordDesign();
    void clearDesign();
    void close() { object().parent()->hide(); }
};

/// Pictures are laid tile by tile, and then watched as they grow once more.
class GameTilesPuzzle : public MiniGameManager {
public:
    MANAGER(GameTilesPuzzle, MiniGameManager, colourBlocks, buttons, selectedFrame, puzzles, cellTemplate, board, isBlankGrid,
            pictureButtons, designPanel, tileTemplate, replayButton, nextButton, tools, wheel, replayCanvas, replayBoard,
            mainCanvas, playButton, playPicture, stopPicture, speedText, party, placeRight, placeWrong, tileClear, gameWin)
    OPERATIONS(GameTilesPuzzle, onTileSelect, reloadLevel, beginDesign, loadNextPuzzle, replay, playReplayWrapper, fastForward,
               slowDown, closeReplayWrapper)
    std::vector<TileColour> colourBlocks;
    std::vector<Ref<Sprite>> buttons;  ///< the tile shapes
    Ref<Object> selectedFrame;         ///< around the chosen one
    std::vector<TilePicture> puzzles;
    Ref<Object> cellTemplate;
    Ref<Object> board;                        ///< holds the cells
    bool isBlankGrid = false;                 ///< any tile goes anywhere, for designs of one's own
    Ref<Object> pictureButtons, designPanel;  ///< what belongs to pictures alone, and to designs alone
    Ref<Object> tileTemplate;
    Ref<Object> replayButton, nextButton;
    Ref<Object> tools;  ///< tile buttons and wheel
    Ref<Object> wheel;
    AudioClip placeWrong, tileClear, gameWin;
    std::vector<AudioClip> placeRight;  ///< a note for each column

    // ---- The replay
    Ref<Object> replayCanvas, replayBoard, mainCanvas;
    Ref<Sprite> playButton;
    Picture playPicture, stopPicture;
    Ref<Sprite> speedText;             ///< four marks, one for each step of speed
    std::vector<Ref<Animator>> party;  ///< they dance along

    int selectedColour = 0, selectedIndex = 0;
    std::vector<Ref<BoardCell>> cells;
    std::vector<int> cellsInOrder;        ///< what the child has done: in which cell,
    std::vector<Picture> spritesInOrder;  ///< and with which tile; none where it was taken away
    float waitMultiplier = 1;
    bool isPlaying = false;

    void started() override;
    void onColourSelect(int id);
    void onTileSelect(int index);
    const Picture& selectedSprite() const;
    void setPuzzle(int buttonID);
    void tapped(BoardCell& cell);
    void reloadLevel();
    void beginDesign();
    void loadNextPuzzle();

    void replay();
    void playReplayWrapper();
    void fastForward();
    void slowDown();
    void closeReplayWrapper();

protected:
    HelpingHand::Move nextMove() override;

private:
    const TilePicture& puzzle() const;
    std::vector<Ref<BoardCell>> lay(Ref<Object> on);
    void record(BoardCell& cell, const Picture& tile);
    void bounce(BoardCell& cell);
    void checkGameOver();
    Routine wave();
    void ring(const BoardCell& cell);
    Routine playback();
    Routine danceAlong();
    void clearReplayField();
    void setSpeed(float factor);

    int level = 0, columns = 1;
    bool isComplete = false;
    std::vector<Ref<BoardCell>> replayCells;
    RoutineHandle playing;
};

}  // namespace mosaic_puzzle
