#pragma once
#include "core/hint_hand/helping_hand.h"
#include "engine/audio.h"
#include "engine/collider.h"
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
struct PieceShape {
    /// How far tabs reach out of the body, in pixels of the mask.
    struct Margins {
        int x = 0, y = 0, width = 0, height = 0;  ///< left, top, right, bottom
    };
    int top = 0, left = 0, bottom = 0, right = 0;  ///< 0 a straight side, 1 a tab, -1 a blank
    int maskWidth = 0, maskHeight = 0;
    std::vector<float> mask;  ///< the lowest row first
    Margins tabs;
    Texture texture;
    Vec2 pivot;  ///< the upper left corner of its body, as a share of the texture

    PieceShape(int top, int left, int bottom, int right, int body, const Tab& tab);
    void cutOut(const Texture& picture, int column, int row, int columns, int rows);
    Vec2 bodySize(float pixelsPerUnit) const;

private:
    int body;
};

/// Cuts a picture into pieces with tabs, and lays them out to be scattered.
class JigsawBoard : public Manager {
public:
    MANAGER(JigsawBoard, Manager, tabPicture, maskSize, pixelsPerUnit, table, hintGoal)
    Picture tabPicture;
    int columns = 2, rows = 2;
    int maskSize = 200;  ///< of a piece's body, in pixels
    int pixelsPerUnit = 100;
    int level = 0;                   ///< how hard it is
    std::vector<PieceShape> shapes;  ///< row by row from the top
    std::vector<Ref<Object>> pieces;
    Ref<Object> table;
    Ref<Object> laid;      ///< holds the pieces
    Ref<Object> hintGoal;  ///< where the hint carries a piece to

    void started() override;
    void begin(const Picture& picture);
    /// All that are still loose get places around the board.
    void scatter();
    /// A piece that still lies about, and where it belongs.
    HelpingHand::Move nextPiece() const;
    void clear();

private:
    void cutPieces(const Texture& picture);
    void addPiece(const PieceShape& shape, Vec2 place);
    std::vector<Vec2> placesAround(Vec2 piece, float withTabs) const;
};

/// A piece that the child carries to its place.
class LoosePiece : public Component {
public:
    COMPONENT(LoosePiece, Component)
    static constexpr float atRest = 0.78f;  ///< its size while it lies about
    Vec2 ownPlace;                          ///< where it belongs on the board
    bool isFixed = false;
    Ref<Object> shadow;
    Vec2 fromFinger;

    void pressed() override;
    void dragged() override;
    void released() override;

private:
    void snapIn();
};

/// A picture in the gallery.
class GalleryPicture : public Tappable {
public:
    COMPONENT(GalleryPicture, Tappable, cuts)
    Ref<Sprite> cuts;  ///< show how it will be cut
    int number = 0;

protected:
    void tapped() override;
};

/// The gallery, the puzzle on the table, and the next picture, without an end.
class PictureJigsawGame : public Manager {
public:
    MANAGER(PictureJigsawGame, Manager, pictures, hangingPicture, wall, gallery, choices, chosen, notChosen, cuts, playroom,
            nextPanel, nextPicture, wholePicture, hintButton, hintLooks, music, breakSound, takeSound, snapSound, completeSound,
            help)
    OPERATIONS(PictureJigsawGame, showLater, showFormer, beginNext, switchHint, setLevel, showGallery)
    std::vector<Picture> pictures;
    Ref<Object> gallery, hangingPicture;
    Ref<Object> wall;                  ///< holds the pictures of the gallery
    std::vector<Ref<Sprite>> choices;  ///< a button for each level
    Picture chosen, notChosen;         ///< how these look
    std::vector<Picture> cuts;         ///< how a picture will be cut, for each level
    Ref<Object> playroom, nextPanel;
    Ref<Sprite> nextPicture, wholePicture, hintButton;
    std::vector<Picture> hintLooks;  ///< while the hint is on, and off
    bool isHintOn = true;
    int number = 0;  ///< of the picture that is put together, or proposed
    int piecesLeft = 0;
    AudioClip music, breakSound, takeSound, snapSound, completeSound;
    Ref<HelpingHand> help;

    void started() override;
    void setLevel(int level);
    void begin(int picture);
    void pieceLaid();
    void showLater() { propose(number + 1); }
    void showFormer() { propose(number - 1); }
    void beginNext() { begin(number); }
    void switchHint();
    void showGallery();

private:
    void breakApart();
    void leavePuzzle();
    void comeAlive();
    void proposeNext();
    void propose(int picture);
    HelpingHand::Move nextMove() const;
    Ref<Object> livingPicture;
};

}  // namespace picture_jigsaw
