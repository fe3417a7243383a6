#pragma once
#include "core/game_frame/touch_each.h"
#include "engine/interface/scroll_view.h"
#include "games/arcade/stone_run.h"

namespace pyramid_escape {

/// Asleep on the wall until he comes by.
class WallSecret : public Component {
public:
    COMPONENT(WallSecret, Component, asleep, awake, voice)
    Ref<Object> asleep, awake;
    AudioClip voice;
    void frame() override;
};

/// Dovar finds his way out of a pyramid, over drums that play a tune as he goes. The lock of the gate wants the shape that flew
/// along with him.
class SceneManagerPyramidEscape : public StoneRun {
public:
    MANAGER(SceneManagerPyramidEscape, StoneRun, introPanel, gamePanel, dovarGhost, nymphPrefab, butterfly, guide, fountains,
            shapeCollectable, popUpSpriteList, lastPopUp, popupShapeList, scrollSnap, contentListImage, pushFrom, pushTo,
            blueGate, gateOpening, wayOut, pits, outside, drummers, largest, touchEach, replayPopUpAnimator, tune, introSound,
            ghostSound, doorOpen, matchSound, ohNoSound, dovarWalkSound, popUpSound, drumSound)
    OPERATIONS(SceneManagerPyramidEscape, replayGame)
    Ref<Object> introPanel, gamePanel;
    Ref<Object> dovarGhost;
    Ref<Object> nymphPrefab, butterfly;         ///< in its bubble, and free
    Ref<Object> guide;                          ///< shines behind the drum that he can reach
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
    size_t hallOf(int stone) const { return static_cast<size_t>(stone) * pits.size() / static_cast<size_t>(numberOfObstacle); }
    /// A large drum, which throws him up.
    static bool isLarge(int stone) { return stone % 6 == 4; }
    Routine concert();
    void beat(Ref<Object> drum, float leap);
    Routine thankHim();
    void pressDown();
    void throwUp();
    Ref<DriftingStone> rolled;       ///< the large drum that wants to throw him up before he goes on
    float pressure = 0, thrown = 0;  ///< of the finger on it, and of all beats until now
    int beaten = 0;                  ///< drums, before the pyramid
    int butterflies = 0;             ///< set free
    bool isRight(int panel) const { return contentListImage.at(panel)->picture == popUpSpriteList[0]; }
    bool isSearching = false;
};

}  // namespace pyramid_escape
