#pragma once
#include "core/hint_hand/helping_hand.h"
#include "engine/audio.h"
#include "engine/collider.h"
#include "engine/event.h"
#include "engine/interface/button.h"
#include "engine/sprite.h"

namespace picture_jigsaw {

/// The tab that all pieces are cut with, as its solidity: pointing up, and turned to the left.
struct Tab {
    explicit Tab(const Texture& texture);
    int width, height;
    std::vector<float> up, left;  ///< the lowest row first
};

/// One piece: its four sides, its shape and what it shows of the picture.
struct PuzzleElement {
    /// How far tabs reach out of the body, in pixels of the mask.
    struct Margins {
        int x = 0, y = 0, width = 0, height = 0;  ///< left, top, right, bottom
    };
    int top = 0, left = 0, bottom = 0, right = 0;  ///< 0 a straight side, 1 a tab, -1 a blank
    int maskWidth = 0, maskHeight = 0;
    std::vector<float> mask;  ///< the lowest row first
    Margins pixelOffset;
    Texture texture;
    Vec2 pivot;  ///< the upper left corner of its body, as a share of the texture

    PuzzleElement(int top, int left, int bottom, int right, int body, const Tab& tab);
    void cutOut(const Texture& picture, int column, int row, int columns, int rows);
    Vec2 bodySize(float pixelsPerUnit) const;

private:
    int body;
};

/// Cuts a picture into pieces with tabs, and lays them out to be scattered.
class JigsawPuzzleGenerator : public Manager {
public:
    MANAGER(JigsawPuzzleGenerator, Manager, subElement, elementBaseSize, pixelsPerUnit, parentPuzzle, hintGoal)
    OPERATIONS(JigsawPuzzleGenerator, setDifficultLevel)
    Picture subElement;
    int cols = 2, rows = 2;
    int elementBaseSize = 200;
    int pixelsPerUnit = 100;
    int difficultLevel = 0;
    Picture spriteToCut;
    Texture image;
    std::vector<PuzzleElement> puzzleGrid;  ///< row by row from the top
    std::vector<Ref<Object>> pieces;        ///< the pieces of the board
    Ref<Object> parentPuzzle, puzzleRect;
    Ref<Object> hintGoal;  ///< where the hint carries a piece to

    void beginPuzzle(int index);
    void initializePuzzleGeneration(const Picture& sprite);
    void createPuzzleFromImage(const Texture& texture);
    /// A piece that still lies about, and where it belongs.
    HelpingHand::Move nextPiece() const;
    void clearBoard();
    void setDifficultLevel(int level) { difficultLevel = level; }

private:
    void cutPieces();
    void createImages();
    void addPiece(const PuzzleElement& element, Vec2 place, const std::string& name);
    void scatter();
    std::vector<Vec2> placesAround(Vec2 piece) const;
};

/// A piece that the child carries to its place.
class LoosePiece : public Component {
public:
    COMPONENT(LoosePiece, Component)
    static constexpr float atRest = 0.78f;  ///< its size while it lies about
    Vec2 tileSetPlace;                      ///< where it belongs on the board
    float considerableDistance = 55;        ///< so near it snaps in, in hundredths of a unit
    bool isFixed = false;
    Ref<Object> pieceShadow;
    Vec2 diffPlace;
    float clampWidth = 0, clampHeight = 0;

    void started() override;
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    void snapIn();
};

/// A picture in the gallery.
class GalleryPicture : public Tappable {
public:
    COMPONENT(GalleryPicture, Tappable)
    Ref<Sprite> jigsawImage, frameImage;
    int index = 0;

    void setData(const Picture& picture, int id);
    void destroyed() override;

protected:
    void tapped() override { itemButton(); }

private:
    void itemButton();
    void frameChange(Picture sprite);
};

/// Shows on all pictures of the gallery how they will be cut.
class FrameChoice : public Component {
public:
    COMPONENT(FrameChoice, Component, frame)
    OPERATIONS(FrameChoice, choose)
    Picture frame;
    void choose();
};

/// The gallery, the puzzle on the table, and the next picture, without an end.
class PictureJigsawGame : public Manager {
public:
    MANAGER(PictureJigsawGame, Manager, jigsawPictures, menuTemplate, menuParent, menuView, jigsawShapePuzzle, selectedDifficulty,
            notSelectedDifficulty, defaultPicture, gameView, nextView, nextImage, referenceImage, easyOrHardButtonImage,
            hintPictures, music, breakSound, tap, drop, gameCompleteSound, help)
    OPERATIONS(PictureJigsawGame, nextButton, previousButton, nextGamePlayButton, easyOrHard, updateDifficultyLevelShape,
               showGallery)
    std::vector<Picture> jigsawPictures;
    Ref<Object> menuTemplate, menuParent, menuView;
    std::vector<Ref<Object>> jigsawShapePuzzle;  ///< named with the number of pieces
    Picture selectedDifficulty, notSelectedDifficulty, defaultPicture;
    Ref<Object> gameView, nextView;
    Ref<Sprite> nextImage, referenceImage, easyOrHardButtonImage;
    std::vector<Picture> hintPictures;  ///< while the hint is on, and off
    bool hintOn = true;
    int currentLevelIndex = 0;
    int stepCount = 0;  ///< pieces that still lie about
    AudioClip music, breakSound, tap, drop, gameCompleteSound;
    Ref<HelpingHand> help;
    Action missionCompleted;
    static inline Event<Picture> puzzleSizeChange;

    void started() override;
    void createPuzzle(const Picture& picture, int index);
    void checkMissionComplete();
    void nextButton() { propose(currentLevelIndex + 1); }
    void previousButton() { propose(currentLevelIndex - 1); }
    void nextGamePlayButton();
    void easyOrHard();
    void updateDifficultyLevelShape(int number);
    void updatePuzzleImage(const Picture& sprite) { puzzleSizeChange(sprite); }
    void showGallery();

private:
    void buildMenu();
    void missionComplete();
    void comeAlive();
    void changeNextImageSprite();
    void propose(int index);
    HelpingHand::Move nextMove() const;
    Ref<Object> livingPicture;
};

}  // namespace picture_jigsaw
