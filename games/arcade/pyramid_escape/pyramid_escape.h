#pragma once
#include "engine/interface/scroll_view.h"
#include "games/arcade/stone_run.h"

namespace pyramid_escape {

using PyramidEscapeObstacleMovement = DriftingStone;
using PyramidEscapeCollectable = StoneFind;

/// Dovar finds his way out of a pyramid, over drums that play a tune as he goes. The lock of the gate wants the shape that flew
/// along with him.
class SceneManagerPyramidEscape : public StoneRun {
public:
    MANAGER(SceneManagerPyramidEscape, StoneRun, intro_panel, game_panel, dovar_ghost, nymph_prefab, shape_collectable,
            popUp_spriteList, last_PopUp, popupShapeList, scroll_snap, contentListImg, pushFrom, pushTo, bluegate, gateOpening,
            wayOut, replypopUpAnimator, tune, intro_sound, ghostSound, doorOpen, matchSound, ohNoSound, dovarWalkSound,
            popUpSound)
    OPERATIONS(SceneManagerPyramidEscape, ReplayGame)
    Ref<Object> intro_panel, game_panel;
    Ref<Object> dovar_ghost;
    Ref<Object> nymph_prefab;
    std::vector<Ref<Object>> shape_collectable;  ///< the first one after the shuffle is the shape of this run
    std::vector<Picture> popUp_spriteList;       ///< their pictures, in the same order
    Ref<Object> last_PopUp;
    std::vector<Ref<Sprite>> popupShapeList;  ///< all that show the shape to find
    Ref<ScrollView> scroll_snap;
    std::vector<Ref<Sprite>> contentListImg;  ///< its panels
    Ref<Object> pushFrom, pushTo;             ///< the hint's way over them
    Ref<Object> bluegate;
    Vec2 gateOpening{0, 4};  ///< how far the gate moves
    Ref<Object> wayOut;
    Ref<Animator> replypopUpAnimator;
    std::vector<AudioClip> tune;  ///< a note for each stone
    AudioClip intro_sound, ghostSound, doorOpen, matchSound, ohNoSound, dovarWalkSound, popUpSound;

    void started() override;
    void ReplayGame() { replay(); }
    /// A panel of the list has come to rest in its middle.
    void ColletableShapeMatch(int curr, int prev);

protected:
    int kindOf(int) override { return randomInt(0, static_cast<int>(obstacleprefab.size())); }
    void furnish(DriftingStone& stone, int kind) override;
    void landedOn(DriftingStone& stone) override;
    Routine loseHeart(Ref<Object> heart) override;
    void outOfHearts() override;
    void showHeart(Ref<Object> heart) override;
    Routine arrive() override;
    HelpingHand::Move nextMove() override;

private:
    Routine intro();
    void SuffleCollectable();
    Routine leave();
    bool isRight(int panel) const { return contentListImg.at(panel)->picture == popUp_spriteList[0]; }
    bool isSearching = false;
};

}  // namespace pyramid_escape
