#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/sprite.h"

namespace space_rocks {

/// A rock that the child carries into the hollow it fell out of.
class DragSpaceRocks : public Component {
public:
    COMPONENT(DragSpaceRocks, Component)
    Vec2 defaultPosition;  ///< where it was picked up
    Ref<Animator> shapeAnim;
    Vec2 mousePos;
    Ref<Collider> col;

    void started() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    void DropFalse();
};

/// A hollow in a planet. Its first child shows the rock that was put there.
class DropSpaceRocks : public Component {
public:
    COMPONENT(DropSpaceRocks, Component, dragItemRef)
    Ref<DragSpaceRocks> dragItemRef;
    Vec2 defaultScale;

    void created() override { defaultScale = object().localScale(); }
    void DropComplete();
};

/// A monster flies home past six groups of planets, each of which has lost four rocks.
class SpaceRocksManager : public MiniGameManager {
public:
    MANAGER(SpaceRocksManager, MiniGameManager, blackOverlay, winPartical, spaceship, fillBar, spaceshipColor, allMonstar,
            allhomemonster, ufoBody, ufoGlass, shapeImage, formation1, formation2, formation3, formation4, formation5, formation6,
            planetFormation1, planetFormation2, planetFormation3, planetFormation4, planetFormation5, planetFormation6,
            planetSprite, shapeColorPrefabs, planetTargetPos1, planetTargetPos2, planetTargetPos3, planetTargetPos4,
            planetTargetPos5, planetTargetPos6, planetMoveDuration, ufosound, dragright, dragWrong, appearSound, moveSound,
            winSound, wrongMoveSound, happySound)
    using Pieces = std::vector<Ref<Sprite>>;
    using Things = std::vector<Ref<Object>>;

    Ref<Object> blackOverlay, winPartical, spaceship;
    int blastCount = 0;  ///< rocks placed so far
    Ref<Sprite> fillBar;
    std::vector<Colour> spaceshipColor;  ///< for each monster
    Things allMonstar, allhomemonster;   ///< the same monsters on board and at home
    Ref<Sprite> ufoBody, ufoGlass;
    std::vector<Picture> shapeImage;
    Pieces formation1, formation2, formation3, formation4, formation5, formation6;  ///< four rocks, then their hollows
    Things planetFormation1, planetFormation2, planetFormation3, planetFormation4, planetFormation5, planetFormation6;
    std::vector<Picture> planetSprite;
    std::vector<Ref<Sprite>> shapeColorPrefabs;  ///< have the colours of the planets, in the same order
    Things planetTargetPos1, planetTargetPos2, planetTargetPos3, planetTargetPos4, planetTargetPos5, planetTargetPos6;
    std::vector<Vec2> startScale;
    float planetMoveDuration = 4;
    int planetIndex = 0;
    AudioClip ufosound, dragright, dragWrong, appearSound, moveSound, winSound, wrongMoveSound;
    std::vector<AudioClip> happySound;
    float amount = 0;  ///< where the progress bar is going

    void created() override;
    void started() override;
    void PlayHappySound();
    void CheckWinStepByStep();
    /// What the monster on board makes of it.
    void pilotActs(const std::string& state);

protected:
    HelpingHand::Move nextMove() override;

private:
    const Pieces& formation(int stop) const;
    const Things& planets(int stop) const;
    const Things& planetTargets(int stop) const;

    void ActiveSpecificMonstar();
    void UpdatePlanetSprite();
    void AssignFormation();
    Routine SpaceShipSound();
    void SetScaleZero(const Pieces& pieces);
    Routine RestoreScale(int stop);
    void ObjectExitMovement(int stop);
    void FillProgress();
    Tween travelTo(float x);
    Routine PlanetMove(int stop);
    Routine PlanetMoveLast();
    Routine DelayOnWin();

    Ref<Figure> pilot;
};

}  // namespace space_rocks
