#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/sprite.h"

namespace space_rocks {

/// A rock that the child carries into the hollow it fell out of.
class Rock : public Component {
public:
    COMPONENT(Rock, Component)
    Vec2 homePlace;  ///< where it was picked up
    Ref<Animator> shape;
    Vec2 mousePos;
    Ref<Collider> col;

    void started() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    void goBack();
};

/// A hollow in a planet. Its first child shows the rock that was put there.
class Hollow : public Component {
public:
    COMPONENT(Hollow, Component, ownItem)
    Ref<Rock> ownItem;
    Vec2 defaultScale;

    void created() override { defaultScale = object().localScale(); }
    void dropComplete();
};

/// A monster flies home past six groups of planets, each of which has lost four rocks.
class SpaceRocksGame : public MiniGameManager {
public:
    MANAGER(SpaceRocksGame, MiniGameManager, blackOverlay, winParticle, spaceship, fillBar, spaceshipColour, allMonster,
            allHomeMonsters, ufoBody, ufoGlass, shapePictures, formation1, formation2, formation3, formation4, formation5,
            formation6, planetFormation1, planetFormation2, planetFormation3, planetFormation4, planetFormation5,
            planetFormation6, planetPictures, shapeColourTemplates, planetTargetPos1, planetTargetPos2, planetTargetPos3,
            planetTargetPos4, planetTargetPos5, planetTargetPos6, planetMoveDuration, ufoSound, dragRight, dragWrong, appearSound,
            moveSound, winSound, wrongMoveSound, happySound)
    using Pieces = std::vector<Ref<Sprite>>;
    using Things = std::vector<Ref<Object>>;

    Ref<Object> blackOverlay, winParticle, spaceship;
    int placedCount = 0;  ///< rocks placed so far
    Ref<Sprite> fillBar;
    std::vector<Colour> spaceshipColour;  ///< for each monster
    Things allMonster, allHomeMonsters;   ///< the same monsters on board and at home
    Ref<Sprite> ufoBody, ufoGlass;
    std::vector<Picture> shapePictures;
    Pieces formation1, formation2, formation3, formation4, formation5, formation6;  ///< four rocks, then their hollows
    Things planetFormation1, planetFormation2, planetFormation3, planetFormation4, planetFormation5, planetFormation6;
    std::vector<Picture> planetPictures;
    std::vector<Ref<Sprite>> shapeColourTemplates;  ///< have the colours of the planets, in the same order
    Things planetTargetPos1, planetTargetPos2, planetTargetPos3, planetTargetPos4, planetTargetPos5, planetTargetPos6;
    std::vector<Vec2> startScale;
    float planetMoveDuration = 2.5f;
    int planetIndex = 0;
    AudioClip ufoSound, dragRight, dragWrong, appearSound, moveSound, winSound, wrongMoveSound;
    std::vector<AudioClip> happySound;
    float amount = 0;  ///< where the progress bar is going

    void created() override;
    void started() override;
    void frame() override;
    void playHappySound();
    void rockPlaced();
    /// What the monster on board makes of it.
    void pilotActs(const std::string& state);

protected:
    HelpingHand::Move nextMove() override;

private:
    const Pieces& formation(int stop) const;
    const Things& planets(int stop) const;
    const Things& planetTargets(int stop) const;

    void activateSpecificMonster();
    void updatePlanetSprite();
    void assignFormation();
    Routine spaceShipSound();
    void setScaleZero(const Pieces& pieces);
    Routine restoreScale(int stop);
    void objectExitMovement(int stop);
    void fillProgress();
    Tween travelTo(float x);
    Routine planetMove(int stop);
    Routine planetMoveLast();
    Routine delayOnWin();
    void follow(Ref<Object> planet);
    Things companions;  ///< the smallest planet of each stop comes along
    bool isHome = false;
    float flown = 0;  ///< seconds

    void comeHome();
    Ref<Figure> pilot;
    Ref<Object> pilotAtHome;
};

}  // namespace space_rocks
