#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/scene_components/taps.h"
#include "core/selection_wheel/selection_wheel.h"
#include "engine/interface/button.h"

namespace mosaic_puzzle {

/// All tile shapes in one colour, in the order of the tile buttons.
struct TileColour {
    RECORD(TileColour, sign, tiles)
    std::string sign;  ///< what puzzles call it
    std::vector<Picture> tiles;
};

/// A picture of tiles, row by row. A cell is a colour's sign and the number of a shape, `r1`, or `--` where nothing belongs.
struct TilePicture {
    RECORD(TilePicture, rows)
    std::vector<std::string> rows;
};

/// One place of the board. As long as it is empty it shows faintly which tile it wants.
class BoardCell : public SceneTap {
public:
    COMPONENT(BoardCell, SceneTap, tile)
    Ref<Sprite> tile;
    int number = 0;
    Picture wanted;  ///< the tile that it wants
    bool isFilled = false;

    void want(const Picture& what);
    /// Shows a tile, or, without one, what it wants.
    void put(const Picture& what);
    bool holds(const Picture& what) const { return isFilled && tile->picture == what; }
    /// It is empty and shows what it wants.
    bool isWaiting() const { return !isFilled && wanted; }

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
    COMPONENT(ColourWheel, ChoiceWheel, turnSound)
    AudioClip turnSound;

    void started() override;
    void pressed() override;
    void dragged() override;

protected:
    void chosen(int index) override;

private:
    Vec2 heardAt;  ///< where the finger was when the wheel last clicked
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
class MosaicGame : public MiniGameManager {
public:
    MANAGER(MosaicGame, MiniGameManager, colours, buttons, chosenFrame, puzzles, cellTemplate, board, isBlankGrid, pictureButtons,
            designPanel, bouncedTile, replayButton, nextButton, tools, wheel, film, filmBoard, workplace, playButton, playPicture,
            stopPicture, speedMarks, dancer, notes, wrongSound, clearSound, winSound)
    OPERATIONS(MosaicGame, chooseShape, beginAgain, beginDesign, endDesign, showNext, replay, playOrStop, fastForward, slowDown,
               closeFilm)
    std::vector<TileColour> colours;
    std::vector<Ref<Sprite>> buttons;  ///< the tile shapes
    Ref<Object> chosenFrame;           ///< around the chosen one
    std::vector<TilePicture> puzzles;
    Ref<Object> cellTemplate;
    Ref<Object> board;                        ///< holds the cells
    bool isBlankGrid = false;                 ///< any tile goes anywhere, for designs of one's own
    Ref<Object> pictureButtons, designPanel;  ///< what belongs to pictures alone, and to designs alone
    Ref<Object> bouncedTile;
    Ref<Object> replayButton, nextButton;
    Ref<Object> tools;  ///< tile buttons and wheel
    Ref<Object> wheel;
    AudioClip wrongSound, clearSound, winSound;
    std::vector<AudioClip> notes;  ///< a note for each column

    // ---- The replay
    Ref<Object> film, filmBoard, workplace;
    Ref<Sprite> playButton;
    Picture playPicture, stopPicture;
    Ref<Sprite> speedMarks;  ///< four marks, one for each step of speed
    Ref<Animator> dancer;    ///< dances as long as it plays

    int chosenColour = 0, chosenShape = 0;
    std::vector<Ref<BoardCell>> cells;
    struct Laid {
        int cell;
        Picture tile;  ///< none where it was taken away
    };
    std::vector<Laid> laid;  ///< what the child has done
    float pauseFactor = 1;
    bool isPlaying = false;

    void started() override;
    void chooseColour(int id);
    void chooseShape(int index);
    const Picture& chosenTile() const;
    void tapped(BoardCell& cell);
    void beginAgain();
    void beginDesign();
    void endDesign();
    void showNext();

    void replay();
    void playOrStop();
    void fastForward();
    void slowDown();
    void closeFilm();

protected:
    HelpingHand::Move nextMove() override;

private:
    const TilePicture& puzzle() const;
    int columns() const;
    bool isFinished() const { return isComplete && !isBlankGrid; }
    void showBoard();
    void showTools();
    std::vector<Ref<BoardCell>> lay(Ref<Object> on);
    void put(BoardCell& cell, const Picture& tile);
    void bounce(BoardCell& cell);
    void checkPicture();
    Routine wave(Ref<Object> on);
    Routine playback();
    void clearFilm();
    void setSpeed(float factor);

    int level = 0;
    bool isComplete = false;
    std::vector<Ref<BoardCell>> filmCells;
    RoutineHandle playing;
};

}  // namespace mosaic_puzzle
