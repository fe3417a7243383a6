#pragma once
#include "core/game_frame/touch_each.h"
#include "engine/interface/scroll_view.h"
#include "games/arcade/stone_run.h"

namespace pyramid_escape {

/// Dovar finds his way out of a pyramid, over drums that play a tune as he goes: three small ones like steps, and a large one
/// that throws him on, up to golden ones if it is pressed for long. So he wakes those who sleep in the wall, and they come along.
/// The lock of the gate wants the shape that flew with him.
class SceneManagerPyramidEscape : public StoneRun {
public:
    MANAGER(SceneManagerPyramidEscape, StoneRun, introPanel, gamePanel, dovarGhost, nymphPrefab, butterfly, guide, niche, coin,
            fountains, shapeCollectable, popUpSpriteList, lastPopUp, popupShapeList, scrollSnap, contentListImage, pushFrom,
            pushTo, blueGate, gateOpening, wayOut, pits, outside, drummers, largest, touchEach, replayPopUpAnimator, tune,
            introSound, ghostSound, doorOpen, matchSound, ohNoSound, dovarWalkSound, popUpSound, drumSound)
    OPERATIONS(SceneManagerPyramidEscape, replayGame)
    Ref<Object> introPanel, gamePanel;
    Ref<Object> dovarGhost;
    Ref<Object> nymphPrefab, butterfly;         ///< in its bubble, and free
    Ref<Object> guide;                          ///< shines behind the drum that he can reach
    Ref<Object> niche;                          ///< in the wall, where somebody sleeps
    Ref<Object> coin;                           ///< stays on his head when he has been in the gold
    std::vector<Ref<Object>> fountains;         ///< shoot up from the large drums with each beat, one for each hall
    std::vector<Ref<Object>> shapeCollectable;  ///< the first one after the shuffle is the shape of this run
    std::vector<Picture> popUpSpriteList;       ///< their pictures, in the same order
    Ref<Object> lastPopUp;
    std::vector<Ref<Sprite>> popupShapeList;  ///< all that show the shape to find
    Ref<ScrollView> scrollSnap;
    std::vector<Ref<Sprite>> contentListImage;  ///< its panels
    Ref<Object> pushFrom, pushTo;               ///< the hint's way over them
    Ref<Object> blueGate;
    Vec2 gateOpening{0, 4};  ///< how far the gate moves
    Ref<Object> wayOut;
    std::vector<Ref<Object>> pits;      ///< what lies between the drums, one for each hall
    Ref<Object> outside;                ///< before the pyramid
    std::vector<Ref<Object>> drummers;  ///< friends there, each on a drum
    Ref<Object> largest;                ///< his own drum
    Ref<TouchEach> touchEach;
    Ref<Animator> replayPopUpAnimator;
    std::vector<AudioClip> tune;  ///< a note for each stone
    AudioClip introSound, ghostSound, doorOpen, matchSound, ohNoSound, dovarWalkSound, popUpSound, drumSound;

    void started() override;
    void frame() override;
    void replayGame() { replay(); }
    /// A panel of the list has come to rest in its middle.
    void collectableShapeMatch(int current, int previous);

protected:
    int kindOf(int) override { return randomInt(0, static_cast<int>(obstaclePrefab.size())); }
    void furnish(DriftingStone& stone, int kind) override;
    bool hasUpperWay(int stone) const override { return stone / inGroup % 2 == 1 && !isLarge(stone); }
    void furnishUpper(DriftingStone& stone) override { put(nymphPrefab, stone); }
    void collected(StoneFind::Type what) override;
    void landedOn(DriftingStone& stone) override;
    void followerLandedOn(DriftingStone& stone) override;
    Routine loseHeart(Ref<Object> heart) override;
    void outOfHearts() override;
    void showHeart(Ref<Object> heart) override;
    Routine arrive() override;
    HelpingHand::Move nextMove() override;

    bool isSpring(const DriftingStone& stone) const override { return isLarge(stone.id); }
    void sprung(DriftingStone& stone) override;
    Leap leapTo(int stone) const override;
    Vec2 placeOf(int stone) const override;
    int joinsAt(int follower) const override { return inGroup * 2 * (follower + 1) + 1; }

private:
    static constexpr int inGroup = 4;
    Routine intro();
    void shuffleCollectable();
    void wakeGroup(const DriftingStone& next);
    void layPits();
    void layNiches();
    Routine leave();
    size_t hallOf(int stone) const { return static_cast<size_t>(stone) * pits.size() / static_cast<size_t>(numberOfObstacle); }
    static bool isLarge(int stone) { return stone % inGroup == inGroup - 1; }
    Routine concert();
    void beat(Ref<Object> drum, float leap);
    Routine thankHim();
    int beaten = 0;       ///< drums, before the pyramid
    int butterflies = 0;  ///< set free
    bool isRight(int panel) const { return contentListImage.at(panel)->picture == popUpSpriteList[0]; }
    bool isSearching = false;
};

}  // namespace pyramid_escape
