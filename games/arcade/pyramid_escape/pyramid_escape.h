#pragma once
#include "engine/interface/scroll_view.h"
#include "games/arcade/stone_run.h"

namespace pyramid_escape {

/// Dovar finds his way out of a pyramid, over drums that play a tune as he goes. The lock of the gate wants the shape that flew
/// along with him.
class PyramidEscapeGame : public StoneRun {
public:
    MANAGER(PyramidEscapeGame, StoneRun, introPanel, gamePanel, dovarGhost, nymphTemplate, butterfly, shapeCollectable,
            popUpPictures, lastPopUp, popupShapes, scrollSnap, contentListImage, pushFrom, pushTo, blueGate, gateOpening, wayOut,
            replayPopUpAnimator, tune, introSound, ghostSound, doorOpen, matchSound, ohNoSound, dovarWalkSound, popUpSound)
    OPERATIONS(PyramidEscapeGame, replayGame)
    Ref<Object> introPanel, gamePanel;
    Ref<Object> dovarGhost;
    Ref<Object> nymphTemplate, butterfly;       ///< in its bubble, and free
    std::vector<Ref<Object>> shapeCollectable;  ///< the first one after the shuffle is the shape of this run
    std::vector<Picture> popUpPictures;         ///< their pictures, in the same order
    Ref<Object> lastPopUp;
    std::vector<Ref<Sprite>> popupShapes;  ///< all that show the shape to find
    Ref<ScrollView> scrollSnap;
    std::vector<Ref<Sprite>> contentListImage;  ///< its panels
    Ref<Object> pushFrom, pushTo;               ///< the hint's way over them
    Ref<Object> blueGate;
    Vec2 gateOpening{0, 4};  ///< how far the gate moves
    Ref<Object> wayOut;
    Ref<Animator> replayPopUpAnimator;
    std::vector<AudioClip> tune;  ///< a note for each stone
    AudioClip introSound, ghostSound, doorOpen, matchSound, ohNoSound, dovarWalkSound, popUpSound;

    void started() override;
    void replayGame() { replay(); }
    /// A panel of the list has come to rest in its middle.
    void collectableShapeMatch(int current, int previous);

protected:
    int kindOf(int) override { return randomInt(0, static_cast<int>(obstacleTemplates.size())); }
    void furnish(DriftingStone& stone, int kind) override;
    void collected(StoneFind::Type what) override;
    void landedOn(DriftingStone& stone) override;
    Routine loseHeart(Ref<Object> heart) override;
    void outOfHearts() override;
    void showHeart(Ref<Object> heart) override;
    Routine arrive() override;
    HelpingHand::Move nextMove() override;

private:
    Routine intro();
    void shuffleCollectable();
    Routine leave();
    Routine thankHim();
    int butterflies = 0;  ///< set free
    bool isRight(int panel) const { return contentListImage.at(panel)->picture == popUpPictures[0]; }
    bool isSearching = false;
};

}  // namespace pyramid_escape
