#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/sprite.h"

namespace space_rocks {

/// A rock with a face. It belongs into one outline, that of its size.
class DragSpaceRocks : public Component {
public:
    COMPONENT(DragSpaceRocks, Component)
    Vec2 defaultPosition;

    void pressed() override;
    void dragged() override;
    void released() override;

private:
    void SerLayer(int steps) { shiftOrder(this, steps); }
    void DropFalse();
    Ref<Animator> shapeAnim() const { return object().getBelow<Animator>(); }
    bool isHeld = false;
};

/// The hole that a rock left in its planet.
class DropSpaceRocks : public Component {
public:
    COMPONENT(DropSpaceRocks, Component, dragItemRef)
    Ref<DragSpaceRocks> dragItemRef;

    void DropComplete();
};

/// A monster flies home, and on its way mends six groups of planets.
class SpaceRocksManager : public MiniGameManager {
public:
    MANAGER(SpaceRocksManager, MiniGameManager, blackOverlay, winPartical, spaceship, fillBar, spaceshipColor, allMonstar,
            allhomemonster, ufoBody, ufoGlass, shapeImage, formations, planetSprite, shapeColorPrefabs, planetMoveDuration,
            ufosound, dragright, dragWrong, appearSound, moveSound, winSound, wrongMoveSound, happySound)
    Ref<Object> blackOverlay, winPartical, spaceship;
    int blastCount = 0;
    Ref<Sprite> fillBar;
    std::vector<Colour> spaceshipColor;
    std::vector<Ref<Object>> allMonstar, allhomemonster;
    Ref<Sprite> ufoBody, ufoGlass;
    std::vector<Picture> shapeImage;
    std::vector<Ref<Object>> formations;  ///< each holds `Rocks`, `Planets` with their outlines, and `Targets`
    std::vector<Picture> planetSprite;
    std::vector<Colour> shapeColorPrefabs;  ///< of the rocks, one for each kind of planet
    float planetMoveDuration = 4;
    AudioClip ufosound, dragright, dragWrong, appearSound, moveSound, winSound, wrongMoveSound;
    std::vector<AudioClip> happySound;

    void created() override;
    void started() override;
    void CheckWinStepByStep();
    void play(const AudioClip& sound, bool overlaps = false, float delay = 0) const;

private:
    void ActiveSpecificMonstar();
    void AssignFormation();
    std::vector<Ref<Sprite>> rocksOf(int formation) const;
    Routine SpaceShipSound();
    void SetScaleZero(int formation);
    Routine RestoreScale(int formation);
    void ObjectExitMovement(int formation);
    Routine PlanetMove(int formation);
    Routine PlanetMoveLast();
    Tween travel(int formation);
    void FillProgress();

    std::vector<Vec2> startScale;
    float amount = 0;
};

}  // namespace space_rocks
